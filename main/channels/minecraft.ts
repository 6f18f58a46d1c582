import type { minecraftRows } from '#shared/channels/minecraft.ts';
import type { HandlersOf, Push } from '#shared/channels/table.ts';
import type { IpcResult } from '#shared/result.ts';
import { toFailure } from '#shared/result.ts';
import { redactMcResult } from '../minecraft/redact-result.ts';
import type { McServerManager } from '../minecraft/server-manager.ts';
import type { McSetupGame } from '../minecraft/setup-game.ts';
import { resolveMcGame } from '../minecraft/setup-game.ts';
import type { Catalogue } from '../service/catalogue.ts';

interface Operations {
  catalogue: Pick<Catalogue, 'getCatalogGame'>;
  servers: McServerManager;
  push: Push;
}

export function minecraftChannels({
  catalogue,
  servers,
  push,
}: Operations): HandlersOf<typeof minecraftRows> {
  servers.setSetupProgressListener((progress) => push('MC_SETUP_PROGRESS', progress));

  /** An error becomes a failure with this code. */
  async function withGame<T>(
    gameId: string,
    code: string,
    work: (game: McSetupGame) => Promise<IpcResult<T>>,
  ): Promise<IpcResult<T>> {
    try {
      const game = await resolveMcGame(catalogue, gameId);
      return game.ok ? await work(game.data) : game;
    } catch (error) {
      return toFailure(error, code);
    }
  }

  const installPlugin = async ({ gameId }: { gameId: string }) =>
    redactMcResult(await withGame(gameId, 'INSTALL_FAILED', (game) => servers.installPlugin(game)));

  return {
    MC_GET_SERVER_STATE: (gameId) => redactMcResult(servers.getServerState(gameId)),
    MC_GET_RUNNING_SERVER: (exceptGameId) => servers.getRunningServer(exceptGameId ?? null),
    MC_START_SERVER: async (gameId) => redactMcResult(await servers.startServer(gameId)),
    MC_STOP_SERVER: async (gameId) => redactMcResult(await servers.stopServer(gameId)),
    MC_RESTART_SERVER: async (gameId) => redactMcResult(await servers.restartServer(gameId)),
    MC_SWITCH_SERVER: async (gameId) => redactMcResult(await servers.switchToServer(gameId)),
    MC_SEND_CONSOLE: ({ gameId, command }) => servers.sendConsoleCommand(gameId, command),

    MC_GET_DEFAULT_LOCATION: (gameName) => servers.getDefaultLocationInfo(gameName),
    MC_PICK_SERVER_DIR: () => servers.pickServerDirectory(),
    MC_BROWSE_SERVER: async (gameId) => redactMcResult(await servers.browseForServer(gameId)),
    MC_SETUP_NEW_SERVER: async (server) => redactMcResult(await servers.setupNewServer(server)),
    MC_ACCEPT_EULA: async (gameId) => redactMcResult(await servers.acceptEula(gameId)),
    MC_UPDATE_CONFIG: async ({ gameId, ...change }) =>
      redactMcResult(await servers.updateServerConfig(gameId, change)),
    MC_REMOVE_SERVER: ({ gameId, deleteFiles }) => servers.removeServer(gameId, deleteFiles),
    MC_OPEN_SERVER_FOLDER: (gameId) => servers.openServerFolder(gameId),

    MC_DETECT_JAVA: () => servers.detectJava(),
    MC_INSTALL_JAVA: () => servers.installJava(),
    MC_INSTALL_PLUGIN: installPlugin,
    MC_REINSTALL_PLUGIN: installPlugin,

    MC_GET_SETUP_PLAN: (gameId) => withGame(gameId, 'PLAN_ERROR', (game) => servers.getSetupPlan(game)),
    MC_SETUP_V2: (setup) =>
      withGame(setup.gameId, 'SETUP_FAILED', (game) => servers.setupServerV2(setup, game)),
    MC_MIGRATE_V2: (gameId) => withGame(gameId, 'MIGRATE_FAILED', (game) => servers.migrateServerToV2(game)),
    MC_GET_SETUP_PROGRESS: (gameId) => servers.getSetupProgress(gameId),

    MC_BACKUP_WORLD: (gameId) => servers.backupWorldNow(gameId),
    MC_RESET_WORLD: (gameId) => servers.resetWorld(gameId),
    MC_REINSTALL_MAP: (gameId) => servers.reinstallMap(gameId),
    MC_DISMISS_MAP_UPDATE: async (gameId) => redactMcResult(await servers.dismissMapUpdate(gameId)),
  };
}
