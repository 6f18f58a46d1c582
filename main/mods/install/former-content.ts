import { dirname } from 'node:path';
import { renameWhenFree } from '#node/files.ts';
import { pathExists, resolveInside } from '#node/paths.ts';
import { forgetFileHash, hashFileAsync } from '../ledger/file-hash.ts';
import type { FootprintFile } from '../ledger/records.ts';
import { pruneEmptyDirs } from '../ledger/remove-owned-files.ts';

/** The paths of one of the streamer's own files and of its backup; null when they have changed the file since. */
export async function findFormerContent(
  installPath: string,
  { rel, sha256, preexisted, backup }: FootprintFile,
): Promise<{ path: string; copy: string } | null> {
  if (!preexisted || !backup) return null;
  const [path, copy] = await Promise.all([rel, backup].map((place) => resolveInside(installPath, place)));
  if (!path || !copy || !(await pathExists(copy))) return null;
  return (await hashFileAsync(path)) === sha256 ? { path, copy } : null;
}

/** Restores the streamer's files when a mod is removed. Returns where that failed. */
export async function restoreFormerContent(
  installPath: string,
  files: readonly FootprintFile[],
  signal: AbortSignal,
): Promise<string[]> {
  const failed: string[] = [];
  for (const file of files) {
    const former = await findFormerContent(installPath, file);
    if (!former) continue;
    const { path, copy } = former;
    try {
      signal.throwIfAborted();
      await renameWhenFree(copy, path);
      forgetFileHash(path);
      await pruneEmptyDirs(installPath, dirname(copy));
    } catch {
      failed.push(file.rel);
    }
  }
  return failed;
}
