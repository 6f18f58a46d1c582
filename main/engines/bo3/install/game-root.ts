/*
 * Guards an install with two questions: whether the chosen folder holds the game, and whether the
 * game is closed. Both answer by throwing a message meant for the streamer and return nothing on
 * success.
 */
import { join, resolve } from 'node:path';
import { LOADER_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { fillParams } from '#shared/text-key.ts';
import { isProcessRunningUnder } from '../../../mods/diagnose/process-scan.ts';
import type { BlackOps3Machine } from '../machine.ts';
import { cfgOf } from '../profiles.ts';
import { assertSafeExistingPath, findCaseInsensitiveDescendant, lstatOrNull } from './safe-paths.ts';

const STORE_FOLDERS = ['windowsapps', 'modifiablewindowsapps', 'xboxgames'];

/**
 * Either sign is enough: a store folder's name as a whole part of the path, in any case, or a
 * MicrosoftGame.config in the folder or its "Content" subfolder.
 */
export function isMicrosoftStoreBlackOps3(folder: string): boolean {
  const parts = resolve(folder).toLowerCase().split(/[\\/]/);
  return (
    parts.some((part) => STORE_FOLDERS.includes(part)) ||
    [folder, join(folder, 'Content')].some((place) => lstatOrNull(join(place, 'MicrosoftGame.config')))
  );
}

/** Throws with a message for the streamer when the folder isn't the game's. */
export function assertBlackOps3GameRoot(folder: string, game: CatalogGame): void {
  const { exeName } = cfgOf(game);
  const status = lstatOrNull(resolve(folder));
  if (!status) throw new Error(LOADER_FAILURES.zombiesNoFolder);
  if (!status.isDirectory()) {
    throw new Error(LOADER_FAILURES.zombiesLinkedFolder);
  }
  const program = findCaseInsensitiveDescendant(folder, [exeName]);
  if (!program) {
    // The store is considered only once the program is missing, so that a store copy gets its own
    // explanation.
    throw new Error(
      isMicrosoftStoreBlackOps3(folder)
        ? LOADER_FAILURES.zombiesStoreCopy
        : fillParams(LOADER_FAILURES.zombiesOtherFolder, { program: exeName }),
    );
  }
  assertSafeExistingPath(folder, program, 'file');
}

export async function assertBlackOps3NotRunning(
  folder: string,
  {
    platform,
    listRunningProcesses,
    isWindowsProcessRunningByName,
  }: Pick<BlackOps3Machine, 'platform' | 'listRunningProcesses' | 'isWindowsProcessRunningByName'>,
): Promise<void> {
  const processes = await listRunningProcesses({ fresh: true });
  // Only Windows without a process list goes on to the search by name; elsewhere the missing list
  // is passed on as it is.
  if (processes || platform !== 'win32') {
    if (isProcessRunningUnder(folder, processes)) throw new Error(LOADER_FAILURES.zombiesCloseFirst);
    return;
  }
  // A name says nothing about the folder, so a copy running from elsewhere blocks the install too.
  const isRunning = await isWindowsProcessRunningByName('BlackOps3.exe');
  if (isRunning) throw new Error(LOADER_FAILURES.zombiesCloseFirst);
  // Null means that the question stayed open, which is treated as a reason to stop.
  if (isRunning === null) {
    throw new Error(LOADER_FAILURES.zombiesMaybeOpen);
  }
}
