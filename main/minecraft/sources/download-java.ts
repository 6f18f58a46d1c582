/*
 * Fetches the archive of a Java runtime for one major version and remembers which one it was.
 * downloadJavaRuntime tries the recorded archive in the cache, then goes through JAVA_SOURCES in
 * order until one delivers, and writes a record for the next time. Failures are gathered on the
 * way, and allFailed turns them into a single error.
 */
import { join } from 'node:path';
import { z } from 'zod';
import { readJson, writeJsonAtomic } from '#node/files.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import type { Failure } from '#shared/result.ts';
import { CodedError, toFailure } from '#shared/result.ts';
import type { TextKey } from '#shared/text-key.ts';
import { fillParams } from '#shared/text-key.ts';
import type { McMachine } from '../machine.ts';
import type { JavaRuntimeAsset } from './java-sources.ts';
import { JAVA_SOURCES, javaRuntimeAsset } from './java-sources.ts';
import type { DownloadWatcher } from './verified-download.ts';
import { cachePathOf, downloadToCache, isVerifiedFile, minecraftCacheDir } from './verified-download.ts';

export type JavaArchive = { path: string; asset: JavaRuntimeAsset };

/**
 * Keeps equally named archives of different vendors apart in the cache: "jre.zip" of a vendor "x"
 * becomes "x-jre.zip", while a name that already starts with "x-" stays.
 */
const javaCacheFileName = ({ vendor, name }: JavaRuntimeAsset): string =>
  vendor === 'temurin' || name.toLowerCase().startsWith(`${vendor}-`) ? name : `${vendor}-${name}`;

const javaCacheRecordPath = (machine: McMachine, major: number): string =>
  join(minecraftCacheDir(machine), `java-${major}-${machine.platform}-${machine.arch}.json`);

async function cachedJavaArchive(machine: McMachine, major: number): Promise<JavaArchive | null> {
  // A missing or malformed record throws, which the caller treats like an empty cache.
  const { asset } = z
    .object({ asset: javaRuntimeAsset })
    .parse(await readJson(javaCacheRecordPath(machine, major)));
  const path = cachePathOf(machine, javaCacheFileName(asset));
  // The record alone isn't enough: the file must still match its asset, else it is downloaded
  // again.
  return (await isVerifiedFile(path, asset)) ? { path, asset } : null;
}

function allFailed({ platform, arch }: McMachine, major: number, failures: readonly Failure[]): CodedError {
  const details = failures.map(({ message }) => message).join('; ');
  const error = (code: string, text: TextKey) =>
    new CodedError(code, fillParams(text, { version: major, system: `${platform}/${arch}`, details }));
  // A single altered download decides the error, even if the other sources merely had nothing.
  if (failures.some(({ code }) => code === 'CHECKSUM_MISMATCH')) {
    return error('CHECKSUM_MISMATCH', MINECRAFT_FAILURES.javaAltered);
  }
  // One NOT_FOUND beside one timeout counts as busy: only when all sources lack the version is it
  // reported as not published.
  return failures.every(({ code }) => code === 'NOT_FOUND')
    ? error('NOT_FOUND', MINECRAFT_FAILURES.javaNotPublished)
    : error('DOWNLOAD_BUSY', MINECRAFT_FAILURES.javaBusy);
}

/** From the cache, else from the first source that delivers. */
export async function downloadJavaRuntime(
  machine: McMachine,
  major: number,
  watcher: DownloadWatcher = {},
): Promise<JavaArchive> {
  const cached = await cachedJavaArchive(machine, major).catch(() => null);
  if (cached) {
    watcher.onProgress?.(cached.asset.size ?? 0, cached.asset.size ?? null);
    return cached;
  }
  const failures: Failure[] = [];
  for (const { label, resolve } of JAVA_SOURCES) {
    try {
      const asset = await resolve(machine, major);
      watcher.onProgress?.(0, asset.size ?? null);
      // Only the cache gets the adapted name. The record keeps the asset as resolved, and
      // cachedJavaArchive derives the same file name from it again.
      const path = await downloadToCache(machine, { ...asset, name: javaCacheFileName(asset) }, watcher);
      // Without this cache record the next setup just queries the source again.
      await writeJsonAtomic(javaCacheRecordPath(machine, major), { asset }).catch(() => {});
      return { path, asset };
    } catch (error) {
      const failure = toFailure(error, 'DOWNLOAD_FAILED');
      // The next source would need the same disk space, so trying it makes no sense.
      if (failure.code === 'DISK_FULL') throw error;
      failures.push({ ...failure, message: `${label}: ${failure.message}` });
    }
  }
  throw allFailed(machine, major, failures);
}
