import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import type { RemovalResult } from '#shared/game-setup.ts';
import { clearFootprint, clearInstall, completeInstall, getFootprint } from '../ledger/ledgers.ts';
import type { FootprintFile } from '../ledger/records.ts';
import { removeOwnedFilesAsync } from '../ledger/remove-owned-files.ts';
import { restoreFormerContent } from './former-content.ts';
import { recoverFolder } from './recover-folder.ts';
import { tidyUpLimit } from './tidy-up-limit.ts';

export interface FootprintRemoval {
  installPath: string;
  gameId: string;
  /** Whether the mod is still there, although no record names its files. */
  isPresent: () => Promise<boolean>;
  /** What has to go before the mod's files do, such as its entry in the game's settings. */
  beforeFiles?: (files: readonly FootprintFile[]) => Promise<void>;
  signal: AbortSignal;
  clock?: Clock;
}

/** Removes a mod's files. What couldn't be removed stays in the records, so that the next try knows it. */
export async function uninstallFootprint(removal: FootprintRemoval): Promise<RemovalResult> {
  const { installPath, gameId, isPresent, beforeFiles, signal, clock = realClock } = removal;
  const checkMayTidyUp = tidyUpLimit(signal, clock);
  await recoverFolder(installPath);
  signal.throwIfAborted();
  const footprint = getFootprint(installPath, gameId);
  if (!footprint && (await isPresent())) {
    throw new Error("There is no record of this mod's files. Install the mod once more, then remove it.");
  }

  const files = footprint?.files ?? [];
  await beforeFiles?.(files);
  const result = await removeOwnedFilesAsync(installPath, { files }, signal);
  const failed = [...result.failed, ...(await restoreFormerContent(installPath, files, signal))];
  checkMayTidyUp();
  const left = files.filter(({ rel }) => failed.includes(rel));
  if (left.length) completeInstall(installPath, gameId, left, footprint?.runtime);
  else {
    clearFootprint(installPath, gameId);
    clearInstall(gameId);
  }
  signal.throwIfAborted();
  return { removed: result.removed, failed };
}
