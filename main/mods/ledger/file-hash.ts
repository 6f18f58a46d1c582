import { createHash } from 'node:crypto';
import { createReadStream, readFileSync, statSync } from 'node:fs';
import { stat } from 'node:fs/promises';
import { pipeline } from 'node:stream/promises';
import { createHashWorker } from './hash-worker.ts';

/** Files that a batch handles at the same time. */
export const HASH_CONCURRENCY = 8;

type Known = { mtimeMs: number; size: number; digest: string };

async function hashInPieces(path: string): Promise<string> {
  const hash = createHash('sha256');
  await pipeline(createReadStream(path), hash);
  return hash.digest('hex');
}

/** SHA-256 of files, cached while their size and time stay the same. Null for whatever can't be read. */
export function createFileHasher(requestWorkerHash = createHashWorker()) {
  const cache = new Map<string, Known>();
  const invalidations = new Map<string, number>();

  const known = (path: string, { mtimeMs, size }: Pick<Known, 'mtimeMs' | 'size'>): string | null => {
    const entry = cache.get(path);
    return entry && entry.mtimeMs === mtimeMs && entry.size === size ? entry.digest : null;
  };

  return {
    /** Synchronous, for callers that can't await. */
    hashFile(path: string): string | null {
      try {
        const { mtimeMs, size } = statSync(path);
        const present = known(path, { mtimeMs, size });
        if (present) return present;
        const digest = createHash('sha256').update(readFileSync(path)).digest('hex');
        cache.set(path, { mtimeMs, size, digest });
        return digest;
      } catch {
        return null;
      }
    },

    async hashFileAsync(path: string, { bypassCache = false } = {}): Promise<string | null> {
      const before = invalidations.get(path);
      try {
        const { mtimeMs, size } = await stat(path);
        const present = bypassCache ? null : known(path, { mtimeMs, size });
        if (present) return present;
        const digest = (await requestWorkerHash(path)) ?? (await hashInPieces(path));
        // The cache was invalidated meanwhile: the hash may be that of the former content.
        if (!bypassCache && invalidations.get(path) === before) cache.set(path, { mtimeMs, size, digest });
        return digest;
      } catch {
        return null;
      }
    },

    /** Call it after writing or moving a file: the new content may have the old size and time. */
    forgetFileHash(path: string): void {
      cache.delete(path);
      invalidations.set(path, (invalidations.get(path) ?? 0) + 1);
    },
  };
}

export const { hashFile, hashFileAsync, forgetFileHash } = createFileHasher();

/** Tells a mod's address apart from a later one. */
export const hashSourceUrl = (address: string): string => createHash('sha256').update(address).digest('hex');
