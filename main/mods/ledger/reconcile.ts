import { samePath } from '#node/paths.ts';
import { getEngineHost } from '../engine-host.ts';
import { LedgerCorruptError, reportLater } from './ledger-file.ts';
import { ledgersIn } from './ledgers.ts';

/**
 * Cleans up the ledgers after a killed install: either the last complete install is valid again, or the game counts as
 * not installed. Returns the owners of the records.
 */
export function reconcileOnStartup(folder: string = getEngineHost().appDataDir()): string[] {
  const ledgers = ledgersIn(() => folder);
  try {
    const unfinished = ledgers.listInstallingFootprints();
    for (const { folder: installPath, owner, footprint } of unfinished) {
      const record = ledgers.getInstall(owner);
      const isHere = record !== null && samePath(record.path, installPath);
      if (footprint.files.length && isHere) {
        ledgers.completeInstall(installPath, owner, footprint.files, footprint.runtime);
        continue;
      }
      ledgers.clearFootprint(installPath, owner);
      // A record of another folder, or of a folder that was only chosen, has nothing to do with this install.
      if (isHere && record.sourceHash) ledgers.clearInstall(owner);
    }
    return unfinished.map(({ owner }) => owner);
  } catch (error) {
    if (!(error instanceof LedgerCorruptError)) throw error;
    reportLater(folder, error);
    console.error('[install-state] startup reconcile skipped:', error.message);
    return [];
  }
}
