import type { minecraftRows } from '#shared/channels/minecraft.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { McServerConfig, McServerState } from '#shared/minecraft/server.ts';
import type { IpcResult } from '#shared/result.ts';
import { ok, toFailure } from '#shared/result.ts';
import type { Catalogue } from '../app/catalogue.ts';
import type { McServerManager, StoredServerConfig } from '../minecraft/server-manager.ts';
import type { McSetupGame } from '../minecraft/setup-game.ts';
import { resolveMcGame } from '../minecraft/setup-game.ts';

interface Operations {
  catalogue: Pick<Catalogue, 'getCatalogGame'>;
  servers: McServerManager;
}

const withoutPassword = ({ rconPassword: _, ...config }: StoredServerConfig): McServerConfig => config;

const publicConfig = async (
  answer: Promise<IpcResult<StoredServerConfig>>,
): Promise<IpcResult<McServerConfig>> => {
  const result = await answer;
  return result.ok ? ok(withoutPassword(result.data)) : result;
};

const publicState = async (
  answer: ReturnType<McServerManager['getServerState']>,
): Promise<IpcResult<McServerState>> => {
  const result = await answer;
  if (!result.ok) return result;
  const { config } = result.data;
  return ok({ ...result.data, config: config && withoutPassword(config) });
};

export function minecraftChannels({ catalogue, servers }: Operations): HandlersOf<typeof minecraftRows> {
  /** An error becomes an answer with this code. */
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

  return {
    MC_GET_SERVER_STATE: (gameId) => publicState(servers.getServerState(gameId)),
    MC_GET_RUNNING_SERVER: (exceptGameId) => servers.getRunningServer(exceptGameId ?? null),
    MC_START_SERVER: (gameId) => publicState(servers.startServer(gameId)),
    MC_STOP_SERVER: (gameId) => publicState(servers.stopServer(gameId)),
    MC_RESTART_SERVER: (gameId) => publicState(servers.restartServer(gameId)),
    MC_SWITCH_SERVER: (gameId) => publicState(servers.switchToServer(gameId)),
    MC_SEND_CONSOLE: ({ gameId, command }) => servers.sendConsoleCommand(gameId, command),

    MC_GET_DEFAULT_LOCATION: (gameName) =>
      servers.getDefaultLocation(gameName).catch((error) => toFailure(error, 'LOCATION_ERROR')),
    MC_PICK_SERVER_DIR: () => servers.pickServerDirectory(),
    MC_BROWSE_SERVER: (gameId) => publicConfig(servers.browseForServer(gameId)),
    MC_SETUP_NEW_SERVER: (server) => publicConfig(servers.setupNewServer(server)),
    MC_ACCEPT_EULA: (gameId) => publicConfig(servers.acceptEula(gameId)),
    MC_UPDATE_CONFIG: ({ gameId, ...change }) => publicConfig(servers.updateConfig(gameId, change)),
    MC_REMOVE_SERVER: ({ gameId, deleteFiles }) => servers.removeServer(gameId, deleteFiles),
    MC_OPEN_SERVER_FOLDER: (gameId) => servers.openServerFolder(gameId),

    MC_DETECT_JAVA: () => servers.detectJava().catch((error) => toFailure(error, 'DETECT_ERROR')),
    MC_INSTALL_JAVA: () => servers.installJava(),
    MC_INSTALL_PLUGIN: (plugin) => publicConfig(servers.installPlugin(plugin)),
    MC_REINSTALL_PLUGIN: (plugin) => publicConfig(servers.reinstallPlugin(plugin)),

    MC_GET_SETUP_PLAN: (gameId) => withGame(gameId, 'PLAN_ERROR', (game) => servers.getSetupPlan(game)),
    MC_SETUP_V2: (setup) => withGame(setup.gameId, 'SETUP_FAILED', (game) => servers.setUp(setup, game)),
    MC_MIGRATE_V2: (gameId) => withGame(gameId, 'MIGRATE_FAILED', (game) => servers.migrate(game)),
    MC_GET_SETUP_PROGRESS: (gameId) => servers.getSetupProgress(gameId),

    MC_BACKUP_WORLD: (gameId) => servers.backupWorld(gameId),
    MC_RESET_WORLD: (gameId) => servers.resetWorld(gameId),
    MC_REINSTALL_MAP: (gameId) => servers.reinstallMap(gameId),
    MC_DISMISS_MAP_UPDATE: (gameId) => publicConfig(servers.dismissMapUpdate(gameId)),
  };
}
