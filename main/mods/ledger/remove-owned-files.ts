import { readdir, rmdir, stat, unlink } from 'node:fs/promises';
import { dirname, resolve } from 'node:path';
import { isBelow } from '#node/paths.ts';
import { keyedQueue, mapLimited } from '#shared/async.ts';
import type { RemovalResult } from '#shared/games/game-setup.ts';
import { HASH_CONCURRENCY, hashFileAsync } from './file-hash.ts';
import type { Footprint, FootprintFile } from './records.ts';

/** Files that were already gone are in none of the lists. */
export type OwnedFilesRemoval = RemovalResult & {
  /** Not ours, or no longer. */
  skipped: string[];
};

type Outcome = 'removed' | 'skipped' | 'failed' | 'absent';

const isAbsent = (error: unknown): boolean => (error as NodeJS.ErrnoException).code === 'ENOENT';

async function removeOwnedFile(path: string, { sha256, preexisted }: FootprintFile): Promise<Outcome> {
  try {
    const before = await stat(path);
    if (preexisted || (await hashFileAsync(path)) !== sha256) return 'skipped';
    const now = await stat(path);
    // It was written while its hash was being checked.
    if (now.size !== before.size || now.mtimeMs !== before.mtimeMs) return 'skipped';
    await unlink(path);
    return 'removed';
  } catch (error) {
    return isAbsent(error) ? 'absent' : 'failed';
  }
}

/** Removes empty folders upward, never the root itself. */
export async function pruneEmptyDirs(root: string, start: string): Promise<void> {
  for (let folder = resolve(start); isBelow(root, folder); folder = dirname(folder)) {
    try {
      if ((await readdir(folder)).length) return;
      await rmdir(folder);
    } catch {
      return;
    }
  }
}

/** Deletes the files that are still unchanged. After an abort the remaining ones count as failed. */
export async function removeOwnedFilesAsync(
  installPath: string,
  { files }: Pick<Footprint, 'files'>,
  signal?: AbortSignal,
): Promise<OwnedFilesRemoval> {
  const inTurn = keyedQueue();
  const folders = new Set<string>();
  const outcomes = await mapLimited(files, HASH_CONCURRENCY, async (file) => {
    const path = resolve(installPath, file.rel);
    if (!isBelow(installPath, path)) return 'skipped';
    if (signal?.aborted) return file.preexisted ? 'skipped' : 'failed';
    const outcome = await inTurn(path, () => removeOwnedFile(path, file));
    // An interrupted removal has left the folders of what it deleted.
    if (outcome === 'removed' || outcome === 'absent') folders.add(dirname(path));
    return outcome;
  });
  for (const folder of folders) await pruneEmptyDirs(installPath, folder);

  const relsWith = (wanted: Outcome) =>
    files.filter((_, index) => outcomes[index] === wanted).map(({ rel }) => rel);
  return { removed: relsWith('removed'), skipped: relsWith('skipped'), failed: relsWith('failed') };
}
