import type { Runtime } from '#runtime/runtime.ts';
import type { Log } from '#shared/log.ts';
import type { McServerIssue } from '#shared/minecraft/server.ts';
import type { Catalogue } from '../service/catalogue.ts';
import type { ServerGuard } from './guard.ts';
import type { McMachine } from './machine.ts';
import type { ServerProcess } from './server/server-process.ts';
import type { ServerStore } from './store.ts';

export interface McDependencies {
  machine: McMachine;
  desktop: Pick<Runtime, 'chooseFiles' | 'openPath'>;
  catalogue: Pick<Catalogue, 'getCatalogGame'>;
  /** Whether this account has the current kind of setup. */
  isV2Enabled(): boolean;
  /** The server's folder is the game's install folder; null when the server is gone. */
  recordInstall(gameId: string, serverDir: string | null): void;
  log: Log;
}

/** What all operations on servers share. */
export interface McContext extends McDependencies {
  store: ServerStore;
  guard: ServerGuard;
  /** Each game's latest process. One that has ended stays, with its reason, until the next start. */
  processes: Map<string, ServerProcess>;
  /** Why a game's latest start was refused. */
  refusals: Map<string, McServerIssue>;
  nameOf(gameId: string): Promise<string>;
}
