import { mkdir, readdir, rm, rmdir } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { renameWhenFree } from '#node/files.ts';
import { pathExists, resolveInside } from '#node/paths.ts';
import { forgetFileHash, hashFileAsync } from '../ledger/file-hash.ts';
import { placeOf } from '../ledger/footprint-files.ts';
import { pruneEmptyDirs } from '../ledger/remove-owned-files.ts';
import type { ChangedFile, UnfinishedRun } from './change-journal.ts';
import { removeJournal } from './change-journal.ts';
import { NEW_FILE_SUFFIX } from './place-files.ts';
import { inPlainWords } from './write-failure.ts';

const fresh = (path: string): Promise<string | null> => hashFileAsync(path, { bypassCache: true });

/** Restores one file, unless somebody else has changed it since. */
async function undoFile(installPath: string, runFolder: string, file: ChangedFile): Promise<void> {
  const { rel, sha256 = null, removed } = file;
  const path = await resolveInside(installPath, rel);
  if (!path) return;
  await rm(path + NEW_FILE_SUFFIX, { force: true });
  const copy = placeOf(runFolder, rel);
  await rm(copy + NEW_FILE_SUFFIX, { force: true });
  if (!sha256 && !removed) return;

  const present = await fresh(path);
  if (await pathExists(copy)) {
    if ((sha256 && present === sha256) || !(await pathExists(path))) {
      await mkdir(dirname(path), { recursive: true });
      await renameWhenFree(copy, path);
      forgetFileHash(path);
    } else if (present === (await fresh(copy))) {
      // It was copied but not changed yet, or the game has created the folder again.
      await rm(copy, { recursive: true });
    }
  } else if (sha256 && present === sha256) {
    await rm(path);
    forgetFileHash(path);
  }
}

async function removeEmptyFolders(folder: string): Promise<void> {
  const entries = await readdir(folder, { withFileTypes: true }).catch(() => []);
  for (const entry of entries) if (entry.isDirectory()) await removeEmptyFolders(join(folder, entry.name));
  await rmdir(folder).catch(() => {});
}

/** Removes the run's folder, too, unless copies are kept in it. */
async function closeRun(installPath: string, runFolder: string): Promise<void> {
  await removeEmptyFolders(runFolder);
  await removeJournal(runFolder);
  await rmdir(runFolder).catch(() => {});
  await pruneEmptyDirs(installPath, dirname(runFolder));
}

/** Completes a successful run. */
export async function settleChanges(
  installPath: string,
  { backupFolder, journal }: UnfinishedRun,
): Promise<void> {
  const runFolder = join(installPath, backupFolder);
  for (const { rel, keepCopy, removed } of journal.files) {
    // The journal lies in the game's folder, where anybody may write.
    const copy = keepCopy ? null : await resolveInside(runFolder, rel);
    if (copy) await rm(copy, { force: true, recursive: true }).catch(inPlainWords(rel));
    if (removed) await pruneEmptyDirs(installPath, dirname(placeOf(installPath, rel)));
  }
  await closeRun(installPath, runFolder);
}

/** Rolls a run back. It can be repeated after a failure or an interruption: each step checks what is there. */
export async function undoChanges(
  installPath: string,
  { backupFolder, journal }: UnfinishedRun,
  checkMayWrite: () => void = () => {},
): Promise<void> {
  const runFolder = join(installPath, backupFolder);
  const failures: unknown[] = [];
  for (const file of journal.files.toReversed()) {
    checkMayWrite();
    // A file in use doesn't keep the others from being restored.
    await undoFile(installPath, runFolder, file)
      .catch(inPlainWords(file.rel))
      .catch((error) => failures.push(error));
  }
  if (failures.length) throw failures[0];
  for (const folder of journal.folders.toReversed()) {
    checkMayWrite();
    // A folder that holds something by now isn't ours alone any more.
    await rmdir(placeOf(installPath, folder)).catch(() => {});
  }
  checkMayWrite();
  await closeRun(installPath, runFolder);
}
