import type { z } from 'zod';
import type { mcConfigChangeSchema, mcNewServerSchema, mcSetupSchema } from '#shared/channels/minecraft.ts';
import type {
  McDefaultLocation,
  McJava,
  McServerConfig,
  McServerState,
  McSetupPlan,
  McSetupProgress,
} from '#shared/minecraft/server.ts';
import type { IpcResult } from '#shared/result.ts';
import { notAvailable } from '#shared/result.ts';
import type { McSetupGame } from './setup-game.ts';

type Answer<T> = Promise<IpcResult<T>>;
/** As it is kept: the password stays in this process. */
export type StoredServerConfig = McServerConfig & { rconPassword?: string };
export type StoredServerState = Omit<McServerState, 'config'> & { config: StoredServerConfig | null };
type Setup = z.output<typeof mcSetupSchema>;
type Plugin = { gameId: string; url: string; version: string };

/** The Minecraft servers that run on this machine. */
export interface McServerManager {
  getServerState(gameId: string): Answer<StoredServerState>;
  getRunningServer(exceptGameId: string | null): Answer<{ gameId: string; name: string } | null>;
  startServer(gameId: string): Answer<StoredServerState>;
  stopServer(gameId: string): Answer<StoredServerState>;
  restartServer(gameId: string): Answer<StoredServerState>;
  switchToServer(gameId: string): Answer<StoredServerState>;
  sendConsoleCommand(gameId: string, command: string): Answer<{ success: true }>;

  getDefaultLocationInfo(gameName: string): Answer<McDefaultLocation>;
  pickServerDirectory(): Answer<string>;
  browseForServer(gameId: string): Answer<StoredServerConfig>;
  setupNewServer(server: z.output<typeof mcNewServerSchema>): Answer<StoredServerConfig>;
  acceptEula(gameId: string): Answer<StoredServerConfig>;
  updateServerConfig(
    gameId: string,
    change: Omit<z.output<typeof mcConfigChangeSchema>, 'gameId'>,
  ): Answer<StoredServerConfig>;
  removeServer(gameId: string, deleteFiles: boolean): Answer<{ filesDeleted: number }>;
  openServerFolder(gameId: string): Answer<{ success: true }>;

  detectJava(): Answer<McJava>;
  installJava(): Answer<{ javaPath: string }>;
  installPlugin(plugin: Plugin): Answer<StoredServerConfig>;
  reinstallPlugin(plugin: Plugin): Answer<StoredServerConfig>;

  getSetupPlan(game: McSetupGame): Answer<McSetupPlan>;
  setupServerV2(setup: Setup, game: McSetupGame): Answer<McSetupProgress>;
  migrateServerToV2(game: McSetupGame): Answer<McSetupProgress>;
  getSetupProgress(gameId: string): Answer<McSetupProgress | null>;
  /** Hears every step of a setup that runs in the background; a later listener takes its place. */
  setSetupProgressListener(listener: (progress: McSetupProgress) => void): void;

  backupWorldNow(gameId: string): Answer<{ backupPath: string | null }>;
  resetWorld(gameId: string): Answer<{ backupPath: string | null }>;
  reinstallMap(gameId: string): Answer<{ backupPath: string | null }>;
  dismissMapUpdate(gameId: string): Answer<StoredServerConfig>;
}

/** For a version without Minecraft servers: each operation says so. */
export const missingServerManager = new Proxy({} as McServerManager, {
  get: () => async () => notAvailable(),
});
