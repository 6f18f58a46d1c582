import { join, resolve } from 'node:path';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { isProcessRunningUnder } from '../../../mods/diagnose/process-scan.ts';
import type { BlackOps3Machine } from '../machine.ts';
import { cfgOf } from '../profiles.ts';
import { assertSafeExistingPath, findCaseInsensitiveDescendant, lstatOrNull } from './safe-paths.ts';

const STORE_FOLDERS = ['windowsapps', 'modifiablewindowsapps', 'xboxgames'];
const STORE_COPY_MESSAGE =
  'This is the Xbox app or Microsoft Store copy of Black Ops III. Only the Steam version works with Kelvori, so install it from Steam and pick that folder.';
const notBlackOps3Message = (exeName: string) =>
  `This folder isn't Call of Duty: Black Ops III (${exeName} wasn't found). Pick the game's folder in your Steam library, usually steamapps\\common\\Call of Duty Black Ops III.`;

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
  if (!status) throw new Error('The selected Black Ops III game folder does not exist.');
  if (!status.isDirectory()) {
    throw new Error('The selected Black Ops III game folder must be a normal directory, not a link or file.');
  }
  const program = findCaseInsensitiveDescendant(folder, [exeName]);
  if (!program) {
    throw new Error(isMicrosoftStoreBlackOps3(folder) ? STORE_COPY_MESSAGE : notBlackOps3Message(exeName));
  }
  assertSafeExistingPath(folder, program, 'file');
}

const CLOSE_GAME = 'Close Call of Duty: Black Ops III before installing or removing this mod.';

export async function assertBlackOps3NotRunning(
  folder: string,
  {
    platform,
    listRunningProcesses,
    isWindowsProcessRunningByName,
  }: Pick<BlackOps3Machine, 'platform' | 'listRunningProcesses' | 'isWindowsProcessRunningByName'>,
): Promise<void> {
  const processes = await listRunningProcesses({ fresh: true });
  if (processes || platform !== 'win32') {
    if (isProcessRunningUnder(folder, processes)) throw new Error(CLOSE_GAME);
    return;
  }
  const isRunning = await isWindowsProcessRunningByName('BlackOps3.exe');
  if (isRunning) throw new Error(CLOSE_GAME);
  if (isRunning === null) {
    throw new Error('Kelvori could not verify that Black Ops III is closed. Close the game and try again.');
  }
}
