import { AsyncLocalStorage } from 'node:async_hooks';
import type { Cookie } from '#runtime/runtime.ts';
import type { Log } from '#shared/log.ts';
import type { McServerConfig } from '#shared/minecraft/server.ts';
import type { ApiResult } from '#shared/result.ts';
import type { HostedGames } from '../hosted-games/hosted-games.ts';

export type FolderDialog = { title: string; defaultPath?: string; properties: ['openDirectory'] };
export type PartitionCookie = Cookie & { url: string };

/** What the mod engines need of the application. They have no other access to the desktop and the service. */
export interface EngineHost {
  appDataDir(): string;
  tempDir(): string;
  resourcesDir(): string;
  /** Development sources and addresses are used only while this is true. */
  isDev: boolean;
  /** Downloads may copy from local file addresses. */
  allowFileUrls?: boolean;
  fetch(url: string, init?: RequestInit): Promise<Response>;
  openExternal(url: string): Promise<void>;
  /** Shows a folder in the system's file manager. Resolves to an error message, or to "". */
  openPath?(path: string): Promise<string>;
  /** The system's folder picker. */
  showOpenDialog(options: FolderDialog): Promise<{ canceled: boolean; filePaths: string[] }>;
  log: Log;
  /** A fresh download address for the game's mod; fails with a message for the streamer. */
  signModDownloadUrl(gameId: string): Promise<string>;
  /** Puts a cookie into the web storage of a hosted game. */
  setPartitionCookie?(partition: string, cookie: PartitionCookie): Promise<void>;
  apiPost?(route: string, body: unknown): Promise<ApiResult>;
  /** The windows of web games. */
  hostedGames?: HostedGames;
  /** A Minecraft game's server on this machine. */
  getServerConfig?(
    gameId: string,
  ): Pick<McServerConfig, 'serverJar' | 'pluginInstalled' | 'paperJarManaged'> | null;
}

let registered: EngineHost | null = null;
const bound = new AsyncLocalStorage<EngineHost>();

export const setEngineHost = (host: EngineHost): void => {
  registered = host;
};

const tryGetEngineHost = (): EngineHost | null => bound.getStore() ?? registered;

export function getEngineHost(): EngineHost {
  const host = tryGetEngineHost();
  if (host) return host;
  throw new Error(
    '@kvr/mod-engines: no EngineHost registered — call setEngineHost() or runWithEngineHost() first',
  );
}

/** Replaces the registered host inside `work` and everything that it awaits. */
export const runWithEngineHost = <T>(host: EngineHost, work: () => T): T => bound.run(host, work);

/** Silent while there is no host, so that discovery can log at any time. */
export const log: Log = (level, message, meta) => tryGetEngineHost()?.log(level, message, meta);
