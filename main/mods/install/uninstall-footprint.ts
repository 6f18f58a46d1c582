import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { RemovalResult } from '#shared/games/game-setup.ts';
import { clearFootprint, clearInstall, completeInstall, getFootprint } from '../ledger/ledgers.ts';
import type { FootprintFile } from '../ledger/records.ts';
import { ownedFiles } from '../ledger/records.ts';
import { removeOwnedFilesAsync } from '../ledger/remove-owned-files.ts';
import { restoreFormerContent } from './former-content.ts';
import { handOverSharedFiles } from './other-mods.ts';
import { recoverFolder } from './recover-folder.ts';
import { tidyUpLimit } from './tidy-up-limit.ts';

export interface FootprintRemoval {
  installPath: string;
  gameId: string;
  /** Whether the mod is still there, although no record names its files. */
  isPresent: () => Promise<boolean>;
  /** Removes what has to go before the mod's files, such as its entry in the game's settings. */
  beforeFiles?: (files: readonly FootprintFile[]) => Promise<void>;
  /** The loader that came with the mod. It stays while other mods need it. */
  loader?: { owns: (rel: string) => boolean; isNeeded: () => Promise<boolean> };
  signal: AbortSignal;
  clock?: Clock;
}

/** Removes a mod's files. What couldn't be removed stays in the records for the next try. */
export async function uninstallFootprint(removal: FootprintRemoval): Promise<RemovalResult> {
  const { installPath, gameId, isPresent, beforeFiles, loader, signal, clock = realClock } = removal;
  const checkMayTidyUp = tidyUpLimit(signal, clock);
  await recoverFolder(installPath);
  signal.throwIfAborted();
  await handOverSharedFiles(installPath, gameId);
  const footprint = getFootprint(installPath, gameId);
  if (!footprint && (await isPresent())) {
    throw new Error(GAME_FAILURES.noRecord);
  }

  const files = footprint?.files ?? [];
  await beforeFiles?.(files);
  const ofLoader = files.filter(({ rel }) => loader?.owns(rel));
  const ofMod = files.filter((file) => !ofLoader.includes(file));
  const result = await removeOwnedFilesAsync(installPath, { files: ofMod }, signal);
  const staying = ofLoader.length && (await loader?.isNeeded()) ? ownedFiles({ files: ofLoader }) : [];
  if (!staying.length) {
    const more = await removeOwnedFilesAsync(installPath, { files: ofLoader }, signal);
    result.removed.push(...more.removed);
    result.failed.push(...more.failed);
  }
  const failed = [...result.failed, ...(await restoreFormerContent(installPath, files, signal))];

  checkMayTidyUp();
  const left = files.filter((file) => failed.includes(file.rel) || staying.includes(file));
  if (left.length) completeInstall(installPath, gameId, left, footprint?.runtime);
  else clearFootprint(installPath, gameId);
  if (!failed.length) clearInstall(gameId);
  signal.throwIfAborted();
  return { removed: result.removed, failed };
}
