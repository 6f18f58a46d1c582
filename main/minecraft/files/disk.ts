import { readdir, readFile, rm, stat } from 'node:fs/promises';
import { renameWhenFree, SCANNED_WAITS_MS } from '#node/files.ts';

export const isMissing = (error: unknown): boolean =>
  error instanceof Error && 'code' in error && error.code === 'ENOENT';

const statusOf = (path: string) => stat(path).catch(() => null);
export const isFile = async (path: string): Promise<boolean> => (await statusOf(path))?.isFile() ?? false;
export const isDirectory = async (path: string): Promise<boolean> =>
  (await statusOf(path))?.isDirectory() ?? false;

/** Nothing for a folder that can't be listed. */
export const namesIn = (folder: string): Promise<string[]> => readdir(folder).catch(() => []);

/** Null only for a missing file: one that can't be read must not be written over as if it were empty. */
export const readIfPresent = (path: string): Promise<Buffer | null> =>
  readFile(path).catch((error) => (isMissing(error) ? null : Promise.reject(error)));

export const moveFolder = (from: string, to: string): Promise<void> =>
  renameWhenFree(from, to, SCANNED_WAITS_MS);

/** All of the moves, or none. */
export async function moveAll(moves: readonly { from: string; to: string }[]): Promise<void> {
  const done: (typeof moves)[number][] = [];
  try {
    for (const move of moves) {
      await moveFolder(move.from, move.to);
      done.unshift(move);
    }
  } catch (error) {
    for (const { from, to } of done) await moveFolder(to, from);
    throw error;
  }
}

export const removeFolder = (path: string) => rm(path, { recursive: true, force: true });

export async function filterAsync<T>(items: readonly T[], test: (item: T) => Promise<boolean>): Promise<T[]> {
  const passed = await Promise.all(items.map(test));
  return items.filter((_, index) => passed[index]);
}
