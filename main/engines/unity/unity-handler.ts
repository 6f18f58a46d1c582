/*
 * Builds the handler through which the app finds, inspects, mods and launches Unity games.
 * Installing, removing and wiping are handed on to other modules; inspection and launching are put
 * together here. The finders are passed in, so that tests can replace the searches in the stores'
 * libraries, while the handler at the end uses the real ones.
 */
import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LaunchResult } from '#shared/games/game-setup.ts';
import { fillParams } from '#shared/text-key.ts';
import type { EngineHandler, InstallInspection } from '../../mods/engine-handler.ts';
import { getEngineHost } from '../../mods/engine-host.ts';
import { epicLaunchUrl, findEpicAppByInstallPath, findEpicGameInstallPath } from '../../mods/find/epic.ts';
import { findSteamGameInstallPath } from '../../mods/find/steam.ts';
import { findXboxGameInstallPath, isXboxInstallPath } from '../../mods/find/xbox.ts';
import { getRuntimeOwner } from '../../mods/ledger/ledgers.ts';
import { openFolder } from '../open-folder.ts';
import { startXboxCopy } from '../start-xbox-copy.ts';
import { steamLaunchUrl } from '../steam-address.ts';
import type { UnityFinders } from './detect.ts';
import { detectUnityInstalls, hasProgram } from './detect.ts';
import { il2cppInteropStale } from './il2cpp-stamp.ts';
import { installMod, uninstall } from './install.ts';
import { wipeIl2cppGenerated } from './interop.ts';
import { BEPINEX_RUNTIME, hasBepInEx, hasMod, nativeUnityConfig, sharedRuntimeForGame } from './loader.ts';

/**
 * A game that loads mods by itself has no runtime to look for, so it is reported as present and
 * not ours. For the others, the interop check runs only when the mod is installed: without the
 * mod, even a folder that lacks a stamp is reported as not stale.
 */
async function inspect(folder: string, game: CatalogGame): Promise<InstallInspection> {
  const installed = await hasMod(folder, game);
  if (nativeUnityConfig(game)) return { installed, runtimePresent: true, runtimeManagedByUs: false };
  return {
    installed,
    runtimePresent: await hasBepInEx(folder),
    runtimeManagedByUs: getRuntimeOwner(folder, BEPINEX_RUNTIME)?.managedByUs ?? false,
    il2cppInteropStale: installed && (await il2cppInteropStale(folder)),
  };
}

/** The name of the game's program is seldom known. */
const validateInstallPath = (folder: string, { name }: CatalogGame): string | null =>
  hasProgram(folder) ? null : fillParams(GAME_FAILURES.pickFolderOfGame, { game: name });

const FINDERS = {
  findSteamGameInstallPath,
  findEpicGameInstallPath,
  findXboxGameInstallPath,
  isXboxInstallPath,
  findEpicAppByInstallPath,
};

/** Most Unity games are modded through BepInEx, which the mod's archive brings; a few load mods by themselves. */
export function createUnityHandler(find: UnityFinders & Partial<typeof FINDERS> = FINDERS): EngineHandler {
  // Finders that were passed in win over the defaults, and the two optional ones fall back to
  // them. A caller that gives just the three search functions still gets the real Xbox and Epic
  // checks at launch.
  const { isXboxInstallPath: isXbox, findEpicAppByInstallPath: findEpicApp } = { ...FINDERS, ...find };

  // The folder decides the store: Xbox first, then Epic, and Steam only when neither fits. A copy
  // from Epic is thus started through Epic even if the game has a Steam id. Success means that the
  // start was handed over, not that the game is running.
  async function launch(folder: string, game: CatalogGame): Promise<LaunchResult> {
    if (await isXbox(folder)) {
      await startXboxCopy(folder, game);
      return { success: true };
    }
    const epicApp = await findEpicApp(folder);
    if (!epicApp && !game.steamAppId) {
      throw new Error(fillParams(GAME_FAILURES.noSteamId, { game: game.name }));
    }
    // The empty string is never used: without an Epic app, a missing Steam id has already thrown
    // above.
    const address = epicApp ? epicLaunchUrl(epicApp) : steamLaunchUrl(game.steamAppId ?? '');
    await getEngineHost().openExternal(address);
    return { success: true };
  }

  return {
    sharedRuntimeFor: sharedRuntimeForGame,
    // Detection gets the finders as they were passed in, without the defaults merged in.
    detect: (game) => detectUnityInstalls(find, game),
    validateInstallPath,
    inspect,
    installMod,
    uninstall,
    wipeIl2cppGenerated,
    launch,
    openFolder,
  };
}

export const unityHandler = createUnityHandler();
