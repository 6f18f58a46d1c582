import type { Clock } from '#shared/clock.ts';
import { errorText } from '#shared/result.ts';
import { log } from '../engine-host.ts';
import { beginInstall } from '../ledger/ledgers.ts';
import type { Footprint } from '../ledger/records.ts';
import { filesByName } from '../ledger/records.ts';
import type { FolderChanges } from './folder-changes.ts';
import { createFolderChanges } from './folder-changes.ts';
import { restoreFootprint } from './recover-folder.ts';

interface RecordedChanges {
  installPath: string;
  /** The owner of the footprint that lists the files. */
  owner: string;
  /** The shared loader that the files belong to. */
  runtime: string | undefined;
  prior: Footprint | null;
  /** Restores the other ledgers that the work has written. */
  restoreRecords: () => void;
  signal: AbortSignal;
  clock: Clock;
}

/**
 * Changes a game's folder and the ledgers together, all or nothing: the work records what it did, and after a failure
 * both are as they were. The caller has settled what an earlier operation left in the folder.
 */
export async function withRecordedChanges<T>(
  { installPath, owner, runtime, prior, restoreRecords, signal, clock }: RecordedChanges,
  work: (changes: FolderChanges) => Promise<T>,
): Promise<T> {
  const priorFiles = filesByName(prior);
  signal.throwIfAborted();
  beginInstall(installPath, owner, runtime, prior?.files);
  const changes = createFolderChanges({
    installPath,
    owner,
    knownContent(rel, sha256) {
      const file = priorFiles.get(rel.toLowerCase());
      // The streamer's own file may have been the same as the last version's.
      const isTheirs = file?.preexisted && !file.backup;
      return file?.sha256 === sha256 && !isTheirs ? file : undefined;
    },
    signal,
    clock,
  });
  let result: T;
  try {
    result = await work(changes);
  } catch (error) {
    try {
      await changes.undo();
      restoreFootprint(installPath, owner, prior);
      restoreRecords();
    } catch (undoError) {
      // The next operation on this folder, or the next start, continues the rollback.
      log('warn', 'Mod: a failed install could not be taken back completely', {
        owner,
        error: errorText(undoError),
      });
    }
    throw error;
  }
  // The files are recorded; the next operation on this folder completes the clean-up.
  await changes.settle().catch((error) => {
    log('warn', 'Mod: copies of replaced files are left over', { owner, error: errorText(error) });
  });
  return result;
}
