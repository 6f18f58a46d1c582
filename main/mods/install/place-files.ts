import { createHash } from 'node:crypto';
import { createReadStream, createWriteStream } from 'node:fs';
import { mkdir } from 'node:fs/promises';
import { dirname } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { renameWhenFree, SCANNED_WAITS_MS } from '#node/files.ts';
import { pathExists } from '#node/paths.ts';
import { placeOf } from '../ledger/footprint-files.ts';

/** Appended to the name of the file that it will replace. */
export const NEW_FILE_SUFFIX = '.kvr-new';

export type FileContent = AsyncIterable<Uint8Array> | Iterable<Uint8Array>;

/** Opens the file only when somebody reads it, and hears when that fails. */
export async function* contentOfFile(path: string): AsyncGenerator<Uint8Array> {
  yield* createReadStream(path);
}

/** Returns the new content's hash. */
export async function writeBeside(path: string, content: FileContent, signal: AbortSignal): Promise<string> {
  const hash = createHash('sha256');
  async function* hashed() {
    for await (const chunk of content) {
      hash.update(chunk);
      yield chunk;
    }
  }
  await mkdir(dirname(path), { recursive: true });
  await pipeline(hashed, createWriteStream(path + NEW_FILE_SUFFIX, { flush: true }), { signal });
  return hash.digest('hex');
}

/** The copy is written whole or not at all, so it can be restored after a kill. */
export async function copyAside(path: string, copy: string, signal: AbortSignal): Promise<void> {
  await writeBeside(copy, contentOfFile(path), signal);
  await renameWhenFree(copy + NEW_FILE_SUFFIX, copy, SCANNED_WAITS_MS);
}

/** Parents before their children. */
export async function missingFolders(installPath: string, rels: readonly string[]): Promise<string[]> {
  const folders = new Set(
    rels.flatMap((rel) => {
      const parts = rel.split('/').slice(0, -1);
      return parts.map((_, index) => parts.slice(0, index + 1).join('/'));
    }),
  );
  const missing: string[] = [];
  for (const folder of [...folders].sort()) {
    if (!(await pathExists(placeOf(installPath, folder)))) missing.push(folder);
  }
  return missing;
}
