import type { McConfigChange, McNewServer, McSetupInput } from '#shared/channels/minecraft.ts';
import type { IpcResult } from '#shared/result.ts';
import { errorText, ok } from '#shared/result.ts';
import type { McContext, McDependencies } from './context.ts';
import { createGameNames } from './game-names.ts';
import { createServerGuard } from './guard.ts';
import { toPlainFailure } from './plain-failure.ts';
import { createServers } from './server/servers.ts';
import { browseForServer, pickServerDirectory, setupNewServer } from './setup/legacy-setup.ts';
import {
  acceptEula,
  findMovedServers,
  openServerFolder,
  removeServer,
  updatePlugin,
  updateServerConfig,
} from './setup/maintenance.ts';
import { getSetupPlan } from './setup/plan.ts';
import { createSetupRuns } from './setup/runs.ts';
import { migrateServerToV2, setupServerV2 } from './setup/setup-v2.ts';
import { backupWorldNow, dismissMapUpdate, reinstallMap, resetWorld } from './setup/world-operations.ts';
import type { McSetupGame } from './setup-game.ts';
import { getDefaultLocationInfo } from './sources/default-location.ts';
import { detectJava, installJava } from './sources/legacy-java.ts';
import { createServerStore } from './store.ts';

const DONE = { success: true } as const;

/** Returns the result as an `IpcResult`. An error without a code of its own gets this one. */
const answering =
  <A extends unknown[], T>(code: string, work: (...args: A) => T | Promise<T>) =>
  async (...args: A): Promise<IpcResult<T>> => {
    try {
      return ok(await work(...args));
    } catch (error) {
      return toPlainFailure(error, code);
    }
  };

/** The Minecraft servers that run on this machine. */
export function createServerManager(deps: McDependencies) {
  const { machine, log } = deps;
  const store = createServerStore(machine);
  const processes: McContext['processes'] = new Map();
  const guard = createServerGuard({ store, processes });
  const context: McContext = {
    ...deps,
    store,
    processes,
    refusals: new Map(),
    guard,
    nameOf: createGameNames(deps.catalogue),
  };
  const servers = createServers(context);
  const runs = createSetupRuns(machine.clock, log);

  const forGame = <T>(code: string, work: (context: McContext, gameId: string) => Promise<T>) =>
    answering(code, (gameId: string) => work(context, gameId));
  const withState = (work: (gameId: string) => unknown) =>
    answering('START_FAILED', async (gameId: string) => {
      await work(gameId);
      return servers.getServerState(gameId);
    });
  const startServer = withState(servers.startServer);

  return {
    getServerConfig: store.getServerConfig,
    getServerState: (gameId: string) => ok(servers.getServerState(gameId)),
    getRunningServer: async (exceptGameId: string | null) => ok(await servers.getRunningServer(exceptGameId)),
    startServer,
    stopServer: withState(servers.stopServer),
    restartServer: withState(servers.restartServer),
    switchToServer: withState((gameId) => servers.startServer(gameId, { replacesOther: true })),
    sendConsoleCommand: answering('STDIN_CLOSED', (gameId: string, command: string) => {
      servers.runningProcess(gameId).sendConsoleCommand(command);
      return DONE;
    }),
    sendRconCommand: answering(
      'RCON_NOT_CONNECTED',
      (gameId: string, command: string, isOver?: () => boolean) =>
        servers.runningProcess(gameId).sendRconCommand(command, isOver),
    ),

    /** Going live doesn't wait for the server, and leaves another game's running. */
    async startForLive(gameId: string): Promise<void> {
      if (!store.getServerConfig(gameId)?.autoStartOnLive) return;
      const started = await startServer(gameId);
      if (started.ok) return;
      log('warn', 'Minecraft: server not started at go-live', {
        gameId,
        code: started.code,
        message: started.message,
      });
    },
    /** For the start of the application. Never rejects. */
    findMovedServers: (): Promise<void> =>
      findMovedServers(context).catch((error) =>
        log('warn', 'Minecraft: moved servers not found', { error: errorText(error) }),
      ),
    async shutDown({ isSystemEnding }: { isSystemEnding: boolean }): Promise<void> {
      await servers.stopAllServersGracefully(isSystemEnding);
      await store.settled();
    },

    getDefaultLocationInfo: answering('LOCATION_ERROR', (name: string) =>
      getDefaultLocationInfo(machine, name),
    ),
    pickServerDirectory: answering('SETUP_FAILED', () => pickServerDirectory(context)),
    browseForServer: forGame('SETUP_FAILED', browseForServer),
    setupNewServer: answering('SETUP_FAILED', (server: McNewServer) => setupNewServer(context, server)),
    acceptEula: forGame('SAVE_FAILED', acceptEula),
    updateServerConfig: answering('SAVE_FAILED', (gameId: string, change: McConfigChange) =>
      updateServerConfig(context, gameId, change),
    ),
    removeServer: answering('DELETE_FAILED', (gameId: string, deleteFiles: boolean) =>
      removeServer(context, gameId, deleteFiles),
    ),
    openServerFolder: answering('OPEN_FAILED', (gameId: string) =>
      openServerFolder(context, gameId).then(() => DONE),
    ),

    detectJava: answering('DETECT_ERROR', () => detectJava(machine)),
    installJava: answering('INSTALL_FAILED', () => installJava(context)),
    installPlugin: answering('INSTALL_FAILED', (game: McSetupGame) => updatePlugin(context, game)),

    getSetupPlan: answering('PLAN_ERROR', (game: McSetupGame) => getSetupPlan(machine, game)),
    setupServerV2: answering('SETUP_FAILED', (input: McSetupInput, game: McSetupGame) =>
      setupServerV2(context, runs, input, game),
    ),
    migrateServerToV2: answering('MIGRATE_FAILED', (game: McSetupGame) =>
      migrateServerToV2(context, runs, game),
    ),
    getSetupProgress: (gameId: string) => ok(runs.getSetupProgress(gameId)),
    setSetupProgressListener: runs.setSetupProgressListener,

    backupWorldNow: forGame('WORLD_ACTION_FAILED', backupWorldNow),
    resetWorld: forGame('WORLD_ACTION_FAILED', resetWorld),
    reinstallMap: forGame('WORLD_ACTION_FAILED', reinstallMap),
    dismissMapUpdate: forGame('SAVE_FAILED', dismissMapUpdate),
  };
}

export type McServerManager = ReturnType<typeof createServerManager>;
