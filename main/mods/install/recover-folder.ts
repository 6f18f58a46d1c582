import { samePath } from '#node/paths.ts';
import { errorText } from '#shared/result.ts';
import { getEngineHost, log } from '../engine-host.ts';
import { LedgerCorruptError, reportLater } from '../ledger/ledger-file.ts';
import {
  clearFootprint,
  completeInstall,
  getFootprint,
  listInstallingFootprints,
} from '../ledger/ledgers.ts';
import { reconcileOnStartup } from '../ledger/reconcile.ts';
import type { Footprint } from '../ledger/records.ts';
import type { ChangeJournal } from './change-journal.ts';
import { listUnfinishedRuns } from './change-journal.ts';
import { settleChanges, undoChanges } from './undo-changes.ts';

/** An install is complete as soon as the footprint lists what it wrote. */
function wasCompleted(installPath: string, { owner, files }: ChangeJournal): boolean {
  const footprint = getFootprint(installPath, owner);
  if (footprint?.status !== 'installed') return false;
  const known = new Map(footprint.files.map(({ rel, sha256 }) => [rel, sha256]));
  // A file may be written several times in a run; the footprint has its last content.
  const lastChanges = [...new Map(files.map((file) => [file.rel, file])).values()];
  return lastChanges.every(({ rel, sha256, untracked, removed }) => {
    if (removed) return !known.has(rel);
    return untracked || (sha256 !== undefined && known.get(rel) === sha256);
  });
}

/** Restores the footprint from before an install: without files there was none. */
export function restoreFootprint(
  installPath: string,
  owner: string,
  prior: Pick<Footprint, 'files' | 'runtime'> | null,
): void {
  if (prior?.files.length) completeInstall(installPath, owner, prior.files, prior.runtime);
  else clearFootprint(installPath, owner);
}

/**
 * Completes or rolls back what a killed or stopped operation left in a game's folder. Every operation that changes the
 * folder starts with this.
 */
export async function recoverFolder(installPath: string): Promise<void> {
  for (const run of await listUnfinishedRuns(installPath)) {
    const completed = wasCompleted(installPath, run.journal);
    log('info', 'Mod: settling an interrupted change of the game folder', { installPath, completed });
    await (completed ? settleChanges : undoChanges)(installPath, run);
  }
  for (const { folder, owner, footprint } of listInstallingFootprints()) {
    if (samePath(folder, installPath)) restoreFootprint(folder, owner, footprint);
  }
}

/** Runs before the window opens. Folders come first, so that the ledgers then match them. */
export async function settleInterruptedInstalls(): Promise<void> {
  try {
    for (const folder of new Set(listInstallingFootprints().map(({ folder }) => folder))) {
      await recoverFolder(folder).catch((error) => {
        if (error instanceof LedgerCorruptError) throw error;
        log('warn', 'Mod: an interrupted install could not be taken back yet', {
          folder,
          error: errorText(error),
        });
      });
    }
  } catch (error) {
    if (!(error instanceof LedgerCorruptError)) throw error;
    reportLater(getEngineHost().appDataDir(), error);
  }
  reconcileOnStartup();
}
