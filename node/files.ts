import { randomBytes } from 'node:crypto';
import { renameSync, writeFileSync } from 'node:fs';
import { mkdir, open, readdir, readFile, rename, rm } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { realClock, wait } from '#shared/clock.ts';

const temporaryOf = (path: string): string => `${path}.${randomBytes(4).toString('hex')}.tmp`;
const TEMPORARY = /\.[0-9a-f]{8}\.tmp$/;

const HELD_CODES = ['EPERM', 'EACCES', 'EBUSY'];
/** Another program has the file open, or Windows guards it. */
export const isHeld = (error: unknown): boolean =>
  HELD_CODES.includes((error as NodeJS.ErrnoException).code ?? '');
const HELD_WAITS_MS = [10, 50, 250];
/** For programs and archives that have just arrived: a virus scanner may hold them for seconds. */
export const SCANNED_WAITS_MS: readonly number[] = [50, 250, 700, 1000, 2000];

/** Tries again while another program holds the file. */
async function whenFree<T>(work: () => Promise<T>, waitsMs: readonly number[] = HELD_WAITS_MS): Promise<T> {
  for (const waitMs of waitsMs) {
    try {
      return await work();
    } catch (error) {
      if (!isHeld(error)) throw error;
    }
    await wait(realClock, waitMs);
  }
  return work();
}

/** Windows refuses to replace a file that somebody reads, and virus scanners read whatever has just been written. */
export const renameWhenFree = (from: string, to: string, waitsMs?: readonly number[]): Promise<void> =>
  whenFree(() => rename(from, to), waitsMs);

/** For callers that nothing may come between. Everything else stands still meanwhile, so the waits are short. */
export function renameSyncWhenFree(from: string, to: string): void {
  for (const waitMs of HELD_WAITS_MS) {
    try {
      return renameSync(from, to);
    } catch (error) {
      if (!isHeld(error)) throw error;
    }
    const end = performance.now() + waitMs;
    while (performance.now() < end);
  }
  renameSync(from, to);
}

/**
 * Readers find the old file or the new one, never half of one, even when the process is killed in between.
 */
export async function writeFileAtomic(
  path: string,
  content: string | Uint8Array,
  { mode = 0o644 }: { mode?: number } = {},
): Promise<void> {
  await mkdir(dirname(path), { recursive: true });
  const temporary = temporaryOf(path);
  try {
    const file = await open(temporary, 'wx', mode);
    try {
      await file.writeFile(content);
      await file.sync();
    } finally {
      await file.close();
    }
    await renameWhenFree(temporary, path);
  } catch (error) {
    await rm(temporary, { force: true });
    throw error;
  }
}

export const writeJsonAtomic = (path: string, value: unknown, options?: { mode?: number }): Promise<void> =>
  writeFileAtomic(path, `${JSON.stringify(value, null, 2)}\n`, options);

/** For a process that ends right after: nothing else gets a turn. The folder has to be there. */
export function writeFileAtomicSync(path: string, content: string | Uint8Array): void {
  const temporary = temporaryOf(path);
  writeFileSync(temporary, content, { flush: true });
  renameSyncWhenFree(temporary, path);
}

/** A process that was killed while it wrote has left a temporary file behind. */
export async function removeUnfinishedWrites(folder: string): Promise<void> {
  const names = await readdir(folder).catch(() => []);
  const left = names.filter((name) => TEMPORARY.test(name));
  await Promise.all(left.map((name) => rm(join(folder, name), { force: true }).catch(() => {})));
}

/** `undefined` when there is no such file. A file that isn't JSON is an error: the caller decides what it is worth. */
export async function readJson(path: string): Promise<unknown> {
  try {
    return JSON.parse(await whenFree(() => readFile(path, 'utf8')));
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return undefined;
    throw error;
  }
}
