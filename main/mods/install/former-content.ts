import { createReadStream } from 'node:fs';
import { rename } from 'node:fs/promises';
import { pathExists, resolveInside } from '#node/paths.ts';
import { forgetFileHash, hashFileAsync } from '../ledger/file-hash.ts';
import type { FootprintFile } from '../ledger/records.ts';
import type { FileContent } from './place-files.ts';
import { NEW_FILE_SUFFIX, writeBeside } from './place-files.ts';

/** What one of the streamer's own files held before the mod; null when there is no copy, or they changed it since. */
export async function formerContent(
  installPath: string,
  { rel, sha256, preexisted, backup }: FootprintFile,
): Promise<FileContent | null> {
  if (!preexisted || !backup) return null;
  const [path, copy] = await Promise.all([rel, backup].map((place) => resolveInside(installPath, place)));
  if (!path || !copy || !(await pathExists(copy))) return null;
  return (await hashFileAsync(path)) === sha256 ? createReadStream(copy) : null;
}

/** A mod that goes gives the streamer's files back as they were. The copies stay. Answers where that failed. */
export async function restoreFormerContent(
  installPath: string,
  files: readonly FootprintFile[],
  signal: AbortSignal,
): Promise<string[]> {
  const failed: string[] = [];
  for (const file of files) {
    const content = await formerContent(installPath, file);
    const path = await resolveInside(installPath, file.rel);
    if (!content || !path) continue;
    try {
      await writeBeside(path, content, signal);
      await rename(path + NEW_FILE_SUFFIX, path);
      forgetFileHash(path);
    } catch {
      failed.push(file.rel);
    }
  }
  return failed;
}
