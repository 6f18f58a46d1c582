import { rm } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { resolveInside } from '#node/paths.ts';
import { hashFileAsync } from '../../mods/ledger/file-hash.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';
import { pruneEmptyDirs } from '../../mods/ledger/remove-owned-files.ts';
import { PINNED_DIGESTS } from '../sources/pinned-digests.ts';
import { PAPER_JAR_NAME } from '../sources/pinned-files.ts';
import type { StoredServerConfig } from '../store.ts';
import { isFile } from './disk.ts';

/** Relative to the server's folder, with "/", and with the hash of what was written. */
export type RecordedFile = { rel: string; sha256: string };

/** Whether the file lies in a folder with a `level.dat`, at whatever depth. */
async function isInWorld(serverDir: string, rel: string): Promise<boolean> {
  const folders = rel.split('/').slice(0, -1);
  for (let depth = 1; depth <= folders.length; depth++) {
    if (await isFile(join(serverDir, ...folders.slice(0, depth), 'level.dat'))) return true;
  }
  return false;
}

/** The recorded files that are still as they were written. One without a recorded hash counts as unchanged. */
export async function unchangedFiles(
  serverDir: string,
  rels: readonly string[] = [],
  hashes: Readonly<Record<string, string>> = {},
): Promise<RecordedFile[]> {
  const files: RecordedFile[] = [];
  for (const rel of rels) {
    const path = await resolveInside(serverDir, rel);
    const sha256 = path && (await hashFileAsync(path, { bypassCache: true }));
    if (sha256 && (!Object.hasOwn(hashes, rel) || hashes[rel] === sha256)) files.push({ rel, sha256 });
  }
  return files;
}

/** A world that came with a download has become the streamer's: none of its files is ever removed. */
export async function outsideWorlds<T extends { rel: string }>(serverDir: string, files: readonly T[]) {
  const outside: T[] = [];
  for (const file of files) if (!(await isInWorld(serverDir, file.rel))) outside.push(file);
  return outside;
}

/** Deletes the files that nobody has changed, and returns how many. */
export async function removeRecordedFiles(...recorded: Parameters<typeof unchangedFiles>): Promise<number> {
  const [serverDir] = recorded;
  const files = await outsideWorlds(serverDir, await unchangedFiles(...recorded));
  for (const { rel } of files) {
    const path = placeOf(serverDir, rel);
    await rm(path, { force: true });
    for (const root of ['plugins', 'config']) await pruneEmptyDirs(join(serverDir, root), dirname(path));
  }
  return files.length;
}

/** For a removal of the server's JAR. Older records lack its hash, but there was only one build then. */
export function jarHashOf({ serverJar, serverJarHash }: StoredServerConfig): Record<string, string> {
  const sha256 = serverJarHash || (serverJar === PAPER_JAR_NAME && PINNED_DIGESTS.paperJar);
  return sha256 ? { [serverJar]: sha256 } : {};
}

export const hashesOf = (files: readonly RecordedFile[]): Record<string, string> =>
  Object.fromEntries(files.map(({ rel, sha256 }) => [rel, sha256]));
