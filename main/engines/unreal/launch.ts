/*
 * Starts a copy by the first way that fits: the Xbox app's, then Epic's, then Steam's, and last
 * the program on disk. A store that claims the folder settles the matter, so its errors are thrown
 * and no later way is tried. Success has one shared result, and failures are exceptions with a
 * message for the user.
 */
import { join } from 'node:path';
import { pathExists } from '#node/paths.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LaunchResult } from '#shared/games/game-setup.ts';
import { fillParams } from '#shared/text-key.ts';
import { getEngineHost } from '../../mods/engine-host.ts';
import { epicLaunchUrl } from '../../mods/find/epic.ts';
import {
  EpicAntiCheatUnsupportedError,
  EpicLaunchUnsupportedError,
  XboxAntiCheatUnsupportedError,
  XboxLaunchUnsupportedError,
} from '../../mods/find/install-errors.ts';
import { epicStoreOverlay, xboxStoreOverlay } from '../../mods/install/store-copies.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';
import { startProgram } from '../start-program.ts';
import { startXboxCopy } from '../start-xbox-copy.ts';
import { steamLaunchUrl } from '../steam-address.ts';
import type { StoreFinders } from './config.ts';
import { cfgOf } from './config.ts';
import { programOf } from './ue4ss-files.ts';

const DONE: LaunchResult = { success: true };

async function open(address: string): Promise<LaunchResult> {
  await getEngineHost().openExternal(address);
  return DONE;
}

/** Starts the copy in the way of its store. */
export async function launch(find: StoreFinders, folder: string, game: CatalogGame): Promise<LaunchResult> {
  const config = cfgOf(game);
  // Taken from the base settings, before any overlay. It only matters for a store without an
  // overlay, where it picks the error that explains the refusal.
  const isProtected = config.antiCheat !== null;
  if (await find.isXboxInstallPath(folder)) {
    if (!xboxStoreOverlay(game)) {
      throw new (isProtected ? XboxAntiCheatUnsupportedError : XboxLaunchUnsupportedError)(game.name);
    }
    await startXboxCopy(folder, game);
    return DONE;
  }
  const epicApp = await find.findEpicAppByInstallPath(folder);
  if (epicApp) {
    const overlay = epicStoreOverlay(game);
    // An overlay lifts this refusal even if the base settings name an anti-cheat.
    if (!overlay && isProtected) throw new EpicAntiCheatUnsupportedError(game.name);
    if (overlay?.launch === 'launcher-only') throw new EpicLaunchUnsupportedError(game.name);
    return open(epicLaunchUrl(epicApp));
  }
  // Goes before launcherExe, which is therefore used only for games without a Steam id.
  if (game.steamAppId) return open(steamLaunchUrl(game.steamAppId));

  const { launcherExe, exeName } = config;
  // A launcher is looked for relative to the game's folder, while the game's own program is placed
  // by programOf.
  const program = launcherExe ? join(folder, launcherExe) : placeOf(folder, programOf(config));
  // Checked first so that the error can name the missing program; for a launcher it also gives the
  // full path.
  if (!(await pathExists(program))) {
    throw new Error(
      launcherExe
        ? fillParams(GAME_FAILURES.programNotAt, { program: launcherExe, path: program })
        : fillParams(GAME_FAILURES.noProgramNorSteamId, { program: exeName }),
    );
  }
  await startProgram(program);
  return DONE;
}
