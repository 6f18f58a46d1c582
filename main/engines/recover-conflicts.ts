/*
 * Moves conflicting files out of a game's folder, one conflict after the other, and then lets the
 * caller's repair fill the gap. A file that can't be moved doesn't stop the rest: it is collected,
 * and makes the result partial, as a failed repair does.
 */
import type { ConflictRecoveryResult, ModConflict } from '#shared/games/game-setup.ts';
import { log } from '../mods/engine-host.ts';
import { newBackupFolder, quarantineConflict } from '../mods/install/conflict-backups.ts';
import { forgetFileHash } from '../mods/ledger/file-hash.ts';
import { placeOf } from '../mods/ledger/footprint-files.ts';

export interface ConflictRecovery {
  folder: string;
  gameId: string;
  conflicts: readonly ModConflict[];
  /** Installs a supported replacement for what was moved; resolves to whether that failed. */
  repair?: (moved: readonly string[]) => Promise<boolean>;
  signal: AbortSignal;
}

/** Moves foreign files into a backup folder beside the game. Nothing is deleted. */
export async function recoverFromConflicts(recovery: ConflictRecovery): Promise<ConflictRecoveryResult> {
  const { folder, gameId, conflicts, repair, signal } = recovery;
  const quarantined: string[] = [];
  // A set, so that a path which fails for two conflicts is reported once.
  const failed = new Set<string>();
  let repairFailed = false;
  if (!conflicts.length)
    return { status: 'complete', quarantined, failed: [], backupPath: null, repairFailed };

  const backupFolder = newBackupFolder(folder, Date.now());
  for (const conflict of conflicts) {
    // Cancelling takes effect between two conflicts. What has been moved by then stays in the
    // backup folder.
    signal.throwIfAborted();
    const result = quarantineConflict(folder, backupFolder, conflict);
    quarantined.push(...result.quarantined);
    for (const path of result.failed) failed.add(path);
  }
  // Comes before the repair, which may put new files at the same paths.
  for (const rel of quarantined) forgetFileHash(placeOf(folder, rel));
  if (repair) repairFailed = await repair(quarantined);

  const isPartial = failed.size > 0 || repairFailed;
  // Null when nothing was moved, even if a folder name had been chosen.
  const backupPath = quarantined.length ? backupFolder : null;
  log(isPartial ? 'warn' : 'info', 'Mod conflicts: targeted recovery completed', {
    gameId,
    codes: conflicts.map(({ code }) => code),
    quarantined,
    failed: [...failed],
    repairFailed,
    backupPath,
  });
  const status = isPartial ? 'partial' : 'complete';
  return { status, quarantined, failed: [...failed], backupPath, repairFailed };
}
