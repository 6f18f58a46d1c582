/*
 * Swaps a downloaded release into the game's mod folder as one transaction. The release is
 * unpacked elsewhere, copied to a stage folder and verified; then the old mod is renamed to the
 * backup and the stage to the active folder. A marker on the disk is rewritten after each step, so
 * that recovery can tell how far an install came. The ledger is completed only after the new files
 * were verified in place. An error before the last phase leads to recovery, one after it only to a
 * deferred cleanup.
 */
import { randomUUID } from 'node:crypto';
import { copyFile, mkdir } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { renameWhenFree, SCANNED_WAITS_MS } from '#node/files.ts';
import { samePath } from '#node/paths.ts';
import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import { LOADER_FAILURES } from '#shared/failures/games.ts';
import { fillParams } from '#shared/text-key.ts';
import { tidyUpLimit } from '../../../mods/install/tidy-up-limit.ts';
import { inPlainWords } from '../../../mods/install/write-failure.ts';
import { forgetFileHash } from '../../../mods/ledger/file-hash.ts';
import { beginInstall, completeInstall, setInstall } from '../../../mods/ledger/ledgers.ts';
import type { Footprint, InstallRecord } from '../../../mods/ledger/records.ts';
import { sha256FileAsync, syncDirectory, syncFileAsync } from './durable-files.ts';
import { snapshotOwnedRuntime } from './owned-snapshot.ts';
import { toFootprintFile } from './prior-footprint.ts';
import { finalizeCommittedTransaction, recoverPendingTransaction } from './recover-transaction.ts';
import {
  assertSafeExistingPath,
  ensureSafeDirectory,
  findCaseInsensitiveDescendant,
  lstatOrNull,
} from './safe-paths.ts';
import type { TransactionMarker, TransactionPhase } from './transaction-marker.ts';
import { writeTransactionMarker } from './transaction-marker.ts';
import type { ModPlace, TransactionPaths } from './transaction-paths.ts';
import { getTransactionPaths } from './transaction-paths.ts';
import type { TransactionFileRecord } from './transaction-tree.ts';
import { assertTransactionTree } from './transaction-tree.ts';
import { withUnpackedRelease } from './unpack-release.ts';

export interface ArchiveInstall {
  place: ModPlace;
  url: string;
  sourceHash: string;
  expectedVersion: string;
  /**
   * Null when no record of installed files exists; a mod folder that is found anyway must then
   * equal the release.
   */
  priorFootprint: Footprint | null;
  priorInstall: InstallRecord | null;
  /** Throws to cancel the install: the game may have been started during the download. */
  checkBeforeChange(): Promise<void>;
  signal: AbortSignal;
  clock?: Clock;
}

type Files = readonly TransactionFileRecord[];

/** The installed mod that is replaced; null when there is none. Throws for a folder that isn't ours. */
async function findOwnedMod(
  { place, priorFootprint }: ArchiveInstall,
  { active }: TransactionPaths,
  newFiles: Files,
): Promise<Footprint | null> {
  const { folder, modRoot } = place;
  // Searched without regard to case, so a folder in other letters is noticed rather than
  // overlooked. Whether it is the managed one is decided by samePath.
  const found = findCaseInsensitiveDescendant(folder, modRoot.split('/'));
  if (!found) return null;
  if (!priorFootprint) {
    // The records may have been lost. A folder that equals the release in every file was installed from it.
    const isRelease = await assertTransactionTree(found, newFiles, { requireHashes: true }).then(
      () => samePath(found, active),
      () => false,
    );
    // The folder is adopted as if it had been recorded, with the release's files as its footprint,
    // and then goes through the normal replacement.
    if (isRelease) {
      return { status: 'installed', files: newFiles.map((file) => toFootprintFile(modRoot, file)) };
    }
    throw new Error(fillParams(LOADER_FAILURES.zombiesForeignFolder, { folder: found }));
  }
  if (samePath(found, active)) return priorFootprint;
  throw new Error('The existing BO3 mod folder does not match the managed install path.');
}

/**
 * The stage and backup names are reused by each install, so leftovers of an earlier one must not
 * be mixed with or overwritten by this one.
 */
function assertNothingPending({ stage, backup, marker, markerTemp }: TransactionPaths): void {
  if ([stage, backup, marker].some(lstatOrNull)) {
    throw new Error(
      'A BO3 install transaction is already pending; recovery must complete before another install.',
    );
  }
  if (lstatOrNull(markerTemp)) {
    throw new Error(
      `A BO3 transaction marker was preserved at ${markerTemp}; recovery could not prove ownership.`,
    );
  }
}

/** Copies the release to the game's disk, and verifies the copy. */
async function fillStage(source: string, stage: string, files: Files, signal: AbortSignal): Promise<void> {
  // Not recursive on purpose of the check: mkdir fails if the stage already exists, so the copy
  // starts in an empty folder.
  await mkdir(stage);
  for (const { rel, sha256 } of files) {
    signal.throwIfAborted();
    const target = join(stage, rel);
    await mkdir(dirname(target), { recursive: true });
    await copyFile(join(source, rel), target).catch(inPlainWords(rel));
    await syncFileAsync(target);
    // The hash is taken from the copy on the game's disk, past the cache, so a faulty copy is
    // found while the old mod is still in place.
    if ((await sha256FileAsync(target)) !== sha256) {
      throw new Error(`BO3 same-volume stage verification failed for ${rel}.`);
    }
  }
  await syncDirectory(stage);
}

/** An antivirus may take a file away right after it came into its place. */
async function checkAllThere(active: string, files: Files): Promise<void> {
  // The paths are the same as before the swap but the files are new, so hashes remembered for them
  // no longer apply.
  for (const { rel } of files) forgetFileHash(join(active, rel));
  await assertTransactionTree(active, files, { requireHashes: true }).catch((cause) => {
    throw new Error(LOADER_FAILURES.zombiesNotVerified, { cause });
  });
}

/**
 * Installs or replaces the mod as a whole. A crash at any moment leaves the old or the new one complete, and a marker
 * with which the rest can be settled.
 */
export async function installArchive(order: ArchiveInstall): Promise<{ filesWritten: number }> {
  const { place, url, expectedVersion, signal, clock = realClock } = order;
  const { folder, gameId, modRoot } = place;
  const paths = getTransactionPaths(place);
  const { active, parent, stage, backup } = paths;
  const checkMayWrite = tidyUpLimit(signal, clock);

  // Cancelling is possible before a rename but not during it. Syncing the parent folder afterwards
  // makes the rename itself durable where the system supports that, before the marker names the
  // next phase.
  const swap = async (from: string, to: string) => {
    signal.throwIfAborted();
    await renameWhenFree(from, to, SCANNED_WAITS_MS).catch(inPlainWords(modRoot));
    await syncDirectory(parent);
  };

  return withUnpackedRelease({ url, modRoot, expectedVersion, signal }, async (source, newFiles) => {
    // The download is over and nothing in the game's folder has changed yet, so a refusal here
    // needs no recovery.
    await order.checkBeforeChange();
    assertSafeExistingPath(folder, parent, 'folder');
    const owned = await findOwnedMod(order, paths, newFiles);
    assertNothingPending(paths);
    // Taken before the first change, since the list goes into the marker and is what the old
    // folder is checked against before and after its move.
    const oldFiles = owned ? await snapshotOwnedRuntime(active, modRoot, owned, newFiles) : [];
    const marker: TransactionMarker = {
      schema: 1,
      transactionId: randomUUID(),
      gameId,
      allowedRoot: modRoot,
      sourceHash: order.sourceHash,
      expectedVersion,
      phase: 'preparing',
      hadActive: owned !== null,
      createdAt: new Date(clock.now()).toISOString(),
      priorFootprint: owned,
      priorInstall: order.priorInstall,
      newFiles,
      oldFiles,
    };
    // Writes the same marker again with only the phase changed, so the transaction's id and both
    // lists of files stay the same throughout. A cancelled install stops here before the phase is
    // recorded.
    const reach = async (phase: TransactionPhase) => {
      signal.throwIfAborted();
      await writeTransactionMarker(place, paths, { ...marker, phase });
    };

    ensureSafeDirectory(folder, parent);
    try {
      // The marker must be on the disk before the stage is created; otherwise a crash would leave
      // a stage that nothing explains.
      await reach('preparing');
      beginInstall(folder, gameId, undefined, owned?.files);
      await fillStage(source, stage, newFiles, signal);
      await reach('staged');
      if (owned) {
        // Files missing from the old mod don't stop its replacement, but a file with other content
        // does.
        const asFound = { allowMissingFiles: true, requireHashes: true };
        await assertTransactionTree(active, oldFiles, asFound);
        await swap(active, backup);
        // Checked again after the rename, because a file could have been changed between the first
        // check and the move.
        await assertTransactionTree(backup, oldFiles, asFound);
      }
      // Also recorded when there was no old mod and nothing was moved; hadActive in the marker
      // tells the two cases apart.
      await reach('backup-swapped');
      // Until this rename is done the active folder doesn't exist, and a replaced mod lies
      // complete in the backup.
      await swap(stage, active);
      await reach('active-swapped');
      await checkAllThere(active, newFiles);
      // The last chance to cancel: no await follows until the final marker is being written, so
      // the ledger updates aren't split by an abort.
      signal.throwIfAborted();
      const files = newFiles.map((file) => toFootprintFile(modRoot, file));
      completeInstall(folder, gameId, files);
      setInstall(gameId, { path: folder, sourceHash: order.sourceHash });
      await reach('ledger-complete');
    } catch (error) {
      // Settles the disk before the error is passed on, for a cancelled install as well as a
      // failed one.
      await recoverPendingTransaction(place, checkMayWrite);
      throw error;
    }
    // The new mod is in place and recorded by now, so a failed cleanup is logged and the install
    // still counts as done. Whatever remains has to be settled before the next install, which
    // assertNothingPending would otherwise refuse.
    await finalizeCommittedTransaction(place, paths, marker, checkMayWrite).catch((error) =>
      console.error('[call-of-duty-zombies] committed transaction cleanup deferred:', error),
    );
    return { filesWritten: newFiles.length };
  });
}
