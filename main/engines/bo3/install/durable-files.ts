import { open } from 'node:fs/promises';
import { hashFileAsync } from '../../../mods/ledger/file-hash.ts';

async function flush(path: string, flags: 'r' | 'r+'): Promise<void> {
  const file = await open(path, flags);
  try {
    await file.sync();
  } finally {
    await file.close();
  }
}

/** Resolves when the content would survive a power loss. */
export const syncFileAsync = (path: string): Promise<void> => flush(path, 'r+');

/** The same for renames within a folder, on systems that can do that. */
export const syncDirectory = (path: string): Promise<void> => flush(path, 'r').catch(() => {});

/** Hashes the file itself, bypassing the cache. */
export async function sha256FileAsync(path: string): Promise<string> {
  const digest = await hashFileAsync(path, { bypassCache: true });
  if (digest) return digest;
  throw new Error(`BO3 installer could not read ${path}.`);
}
