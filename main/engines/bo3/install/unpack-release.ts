/*
 * Turns a download address into a checked folder of files with their hashes, and lends it to a
 * callback. The archive's entries are validated as a whole before the first is written, the
 * content is checked after the last, and only then are the files hashed. Download, unpacked files
 * and the callback share one temporary folder, which is deleted on success and failure alike.
 */
import { createWriteStream } from 'node:fs';
import { mkdir, mkdtemp, rm, stat } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { isBelow } from '#node/paths.ts';
import { mapLimited } from '#shared/async.ts';
import { getEngineHost } from '../../../mods/engine-host.ts';
import { downloadFileWithNet } from '../../../mods/install/mod-download.ts';
import { inPlainWords } from '../../../mods/install/write-failure.ts';
import { HASH_CONCURRENCY } from '../../../mods/ledger/file-hash.ts';
import { validateArchiveEntries, validateBlackOps3RuntimePaths } from './archive-entries.ts';
import { sha256FileAsync } from './durable-files.ts';
import { withRawArchive } from './read-archive.ts';
import { validateBlackOps3StagedRuntime } from './release-content.ts';
import type { TransactionFileRecord } from './transaction-tree.ts';

export interface Release {
  url: string;
  modRoot: string;
  /**
   * Has to match the text of the release's version marker exactly: "1.2" and "1.2.0" differ.
   */
  expectedVersion: string;
  signal: AbortSignal;
}

/** Unpacks and checks a release in a temporary folder, which exists only during `work`. */
export async function withUnpackedRelease<T>(
  { url, modRoot, expectedVersion, signal }: Release,
  work: (folder: string, files: readonly TransactionFileRecord[]) => Promise<T>,
): Promise<T> {
  const temporary = await mkdtemp(join(getEngineHost().tempDir(), 'kvr-cod-zombies-'));
  try {
    const archive = join(temporary, 'mod.zip');
    const folder = join(temporary, 'payload');
    await downloadFileWithNet(url, archive, { signal });
    const layout = await withRawArchive(archive, async (entries) => {
      const planned = validateArchiveEntries(entries, modRoot);
      const found = validateBlackOps3RuntimePaths(planned, modRoot);
      for (const { payload, isFolder, read } of planned) {
        // Folder entries create nothing themselves. The parents of each file are made below, so an
        // empty folder in the archive leaves no trace.
        if (isFolder) continue;
        const target = join(folder, ...payload);
        // Checked for the final joined path, before the first folder or file is created for it.
        if (!isBelow(folder, target)) throw new Error('BO3 staging path escaped its root.');
        await mkdir(dirname(target), { recursive: true });
        await pipeline(read(), createWriteStream(target), { signal }).catch(inPlainWords(payload.join('/')));
      }
      return found;
    });
    await validateBlackOps3StagedRuntime(folder, layout, expectedVersion);
    // Hashed only after the content check, so the records describe files that have passed it.
    const files = await mapLimited(layout, HASH_CONCURRENCY, async (rel) => {
      const path = join(folder, rel);
      return { rel, sha256: await sha256FileAsync(path), size: (await stat(path)).size };
    });
    // The await is needed: with a bare return, the finally block would delete the folder while the
    // callback is still using it.
    return await work(folder, files);
  } finally {
    // A failed cleanup is ignored, as it would otherwise replace the result or hide the real
    // error.
    await rm(temporary, { recursive: true, force: true }).catch(() => {});
  }
}
