import type { gameSetupRows } from '#shared/channels/game-setup.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import { ok } from '#shared/result.ts';
import { invalidateDetectCache } from '../mods/find/resolve-install.ts';
import type { GameOperations } from '../mods/operations/game-operations.ts';

export const gameSetupChannels = ({
  games,
}: {
  games: GameOperations;
}): HandlersOf<typeof gameSetupRows> => ({
  GAME_DETECT_INSTALLS: games.detectInstalls,
  GAME_CHECK_SETUP: games.checkSetup,
  GAME_RESCAN_INSTALLS(gameId) {
    invalidateDetectCache(gameId);
    return ok({ success: true });
  },
  GAME_INSTALL_DEPENDENCIES: games.installDependencies,
  GAME_INSTALL_MOD: games.installMod,
  GAME_UNINSTALL_MOD: games.uninstallMod,
  GAME_RECOVER_CONFLICTS: games.recoverConflicts,
  GAME_CLEAN_REPAIR_MOD: games.cleanRepairMod,
  GAME_REBUILD_IL2CPP_INTEROP: games.rebuildIl2cppInterop,
  GAME_LAUNCH: games.launchGame,
  GAME_OPEN_FOLDER: games.openFolder,
  GAME_SET_INSTALL_DIR: games.setInstallDir,
  GAME_FETCH_DEPENDENCY_LATEST: games.fetchDependencyLatest,
});
