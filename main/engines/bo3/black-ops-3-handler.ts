/*
 * Puts together the engine handler for Black Ops III. Installing, removing and launching are done
 * by functions that need a machine, which is bound here; the tests pass one of their own. The
 * check of the game folder is shared: inspecting throws on a wrong folder, while detection and
 * validation turn the same error into a value.
 */
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { DetectedInstall } from '#shared/games/game-setup.ts';
import { errorText } from '#shared/result.ts';
import type { EngineHandler, InstallInspection } from '../../mods/engine-handler.ts';
import { openFolder } from '../open-folder.ts';
import { assertBlackOps3GameRoot, isMicrosoftStoreBlackOps3 } from './install/game-root.ts';
import { installMod } from './install/install-mod.ts';
import { hasRuntimeFiles, modRoot, readInstalledVersion } from './install/installed-runtime.ts';
import { uninstall } from './install/uninstall-mod.ts';
import { launch } from './launch.ts';
import type { BlackOps3Machine } from './machine.ts';
import { thisBlackOps3Machine } from './machine.ts';
import { cfgOf } from './profiles.ts';

/** Null when the folder is the game's. */
function objectionTo(folder: string, game: CatalogGame): string | null {
  // The check reports by throwing, and its message becomes the answer for the caller.
  try {
    assertBlackOps3GameRoot(folder, game);
    return null;
  } catch (error) {
    return errorText(error);
  }
}

async function inspect(folder: string, game: CatalogGame): Promise<InstallInspection> {
  // A wrong folder is an error here, not a game without the mod.
  assertBlackOps3GameRoot(folder, game);
  const root = modRoot(folder, game);
  const [installed, version] = await Promise.all([hasRuntimeFiles(root), readInstalledVersion(root)]);
  return {
    installed,
    runtimePresent: true,
    runtimeManagedByUs: false,
    installedVersion: version ?? undefined,
  };
}

/** The Steam edition only. The game loads mods itself, and takes events from a file in the mod's folder. */
export function createCallOfDutyZombiesHandler(
  machine: BlackOps3Machine = thisBlackOps3Machine,
): EngineHandler {
  async function detect(game: CatalogGame): Promise<DetectedInstall[]> {
    const { exeName } = cfgOf(game);
    const path = await machine.findSteamGameInstallPath(game.steamAppId ?? '');
    // A text means an objection, so a Steam folder that fails the check counts as not found and
    // raises no error.
    if (!path || objectionTo(path, game)) return [];
    const mod = (await hasRuntimeFiles(modRoot(path, game)))
      ? 'Kelvori mod installed'
      : 'Kelvori mod not installed';
    return [{ gameId: game.id, path, label: 'Steam', details: [exeName, mod] }];
  }

  return {
    detect,
    inspect,
    validateInstallPath: objectionTo,
    isUnsupportedStoreCopy: isMicrosoftStoreBlackOps3,
    installMod: (folder, game, signal) => installMod(machine, folder, game, signal),
    uninstall: (folder, game, signal) => uninstall(machine, folder, game, signal),
    launch: (folder, game) => launch(machine, folder, game),
    // Opens the mod's folder, not the game's.
    openFolder: (folder, game) => openFolder(modRoot(folder, game)),
  };
}

export const callOfDutyZombiesHandler = createCallOfDutyZombiesHandler();
