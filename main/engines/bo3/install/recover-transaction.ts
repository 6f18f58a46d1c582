/*
 * Settles an interrupted install by its marker. In the phase 'ledger-complete' it is finished: the
 * new files are checked and the leftovers removed. In any other phase it is rolled back: the new
 * folder moves to stage, the backup returns to its place, and the ledgers get their former
 * records. The marker is removed after the folders and ledgers are settled, so a run that is cut
 * short can be repeated from what lies on disk. checkMayWrite is called between steps and stops
 * the work by throwing.
 */
import { rm } from 'node:fs/promises';
import { renameWhenFree } from '#node/files.ts';
import { clearFootprint, clearInstall, completeInstall, setInstall } from '../../../mods/ledger/ledgers.ts';
import { pruneEmptyDirs } from '../../../mods/ledger/remove-owned-files.ts';
import { syncDirectory } from './durable-files.ts';
import { parseTransactionMarkerFile } from './parse-marker.ts';
import { lstatOrNull } from './safe-paths.ts';
import type { TransactionMarker } from './transaction-marker.ts';
import { isUnfinishedFirstMarker, removeMarkerFiles, removeOwnedMarkerTemp } from './transaction-marker.ts';
import type { ModPlace, TransactionPaths } from './transaction-paths.ts';
import { getTransactionPaths } from './transaction-paths.ts';
import { assertTransactionTree, removeTransactionTree } from './transaction-tree.ts';

/** Throws once a stopped operation has run out of time for its clean-up. */
export type CheckMayWrite = () => void;

/** Removes what a committed install no longer needs. */
export async function finalizeCommittedTransaction(
  place: ModPlace,
  paths: TransactionPaths,
  marker: TransactionMarker,
  checkMayWrite: CheckMayWrite,
  { allowMissing = false }: { allowMissing?: boolean } = {},
): Promise<void> {
  const { newFiles, oldFiles } = marker;
  // Comes before the deletions: the backup holds the former mod, so it may go only once the new
  // files have been checked.
  await assertTransactionTree(paths.active, newFiles, {
    allowMissingRoot: allowMissing,
    allowMissingFiles: allowMissing,
    requireHashes: true,
  });
  await removeTransactionTree(paths.stage, newFiles, { checkMayWrite });
  await removeTransactionTree(paths.backup, oldFiles, { requireHashes: true, checkMayWrite });
  checkMayWrite();
  await removeMarkerFiles(place, paths, marker);
  await syncDirectory(place.folder);
}

function restorePriorLedger({ folder, gameId }: ModPlace, marker: TransactionMarker): void {
  const { priorFootprint, priorInstall } = marker;
  if (priorFootprint) completeInstall(folder, gameId, priorFootprint.files, priorFootprint.runtime);
  else clearFootprint(folder, gameId);
  if (priorInstall) setInstall(gameId, priorInstall);
  else clearInstall(gameId);
}

/** Rolls folder and ledgers back. The game finds one whole mod or none, however often this is interrupted. */
async function rollbackIncompleteTransaction(
  place: ModPlace,
  paths: TransactionPaths,
  marker: TransactionMarker,
  checkMayWrite: CheckMayWrite,
): Promise<void> {
  const { hadActive, newFiles, oldFiles } = marker;
  const { active, parent, stage, backup } = paths;
  // Each rename is followed by a sync of the parent folder, so that one move is on disk before the
  // next begins.
  const swap = async (from: string, to: string) => {
    checkMayWrite();
    await renameWhenFree(from, to);
    await syncDirectory(parent);
  };
  // A backup means that the former mod was moved away, so a folder in active is the new one.
  // Without a backup, hadActive tells whether active still holds the former mod.
  const isMovedAway = lstatOrNull(backup) !== null;
  if (isMovedAway) {
    await assertTransactionTree(backup, oldFiles, { allowMissingFiles: true, requireHashes: true });
  }
  // The former mod is still in place, or already back after an earlier rollback, and needs no
  // move.
  if (hadActive && !isMovedAway) {
    const options = { allowMissingRoot: true, allowMissingFiles: true, requireHashes: true };
    await assertTransactionTree(active, oldFiles, options);
  } else if (lstatOrNull(active)) {
    await assertTransactionTree(active, newFiles, { allowMissingFiles: true, requireHashes: true });
    // Frees the name for the rename below. The new folder is moved away before it is deleted, so
    // that it doesn't stand half empty where the game looks.
    await removeTransactionTree(stage, newFiles, { checkMayWrite });
    await swap(active, stage);
  }
  // If the process ends after this rename, the next run finds no backup and takes the branch for a
  // former mod in place.
  if (isMovedAway) await swap(backup, active);
  // Removes the new files, whether they were still staged or have just been moved here.
  await removeTransactionTree(stage, newFiles, { checkMayWrite });
  checkMayWrite();
  restorePriorLedger(place, marker);
  await removeMarkerFiles(place, paths, marker);
  await pruneEmptyDirs(place.folder, parent);
}

/** Null when nothing is pending. */
async function loadPendingTransaction(
  place: ModPlace,
): Promise<{ paths: TransactionPaths; marker: TransactionMarker } | null> {
  const paths = getTransactionPaths(place);
  if (await isUnfinishedFirstMarker(paths)) await rm(paths.markerTemp);
  // A marker was written but not yet renamed. It is parsed under its temporary name first, so a
  // foreign one is refused without being moved.
  if (!lstatOrNull(paths.marker) && lstatOrNull(paths.markerTemp)) {
    await parseTransactionMarkerFile(paths.markerTemp, place);
    await renameWhenFree(paths.markerTemp, paths.marker);
    await syncDirectory(paths.parent);
  }
  if (!lstatOrNull(paths.marker)) {
    if (!lstatOrNull(paths.stage) && !lstatOrNull(paths.backup)) return null;
    throw new Error(
      `An unowned BO3 transaction folder exists beside ${paths.active}; it was preserved instead of being deleted.`,
    );
  }
  const marker = await parseTransactionMarkerFile(paths.marker, place);
  // When both names exist, the final marker counts, and the temporary one is checked against it
  // for removal.
  await removeOwnedMarkerTemp(place, paths, marker);
  return { paths, marker };
}

/** Completes or rolls back an interrupted install. */
export async function recoverPendingTransaction(
  place: ModPlace,
  checkMayWrite: CheckMayWrite,
): Promise<void> {
  const pending = await loadPendingTransaction(place);
  if (!pending) return;
  const { paths, marker } = pending;
  if (marker.phase === 'ledger-complete') {
    // The mod may have lost files since its ledger was completed, and that doesn't hold up the
    // clean-up; changed files still do.
    await finalizeCommittedTransaction(place, paths, marker, checkMayWrite, { allowMissing: true });
  } else {
    await rollbackIncompleteTransaction(place, paths, marker, checkMayWrite);
  }
}
