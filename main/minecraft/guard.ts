import { samePath } from '#node/paths.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import { CodedError } from '#shared/result.ts';
import type { ServerProcess } from './server/server-process.ts';
import type { ServerStore } from './store.ts';

/** The error message while the server's process is running. Null: the task is allowed then. */
const STOP_FIRST = {
  start: null,
  forget: null,
  setup: MINECRAFT_FAILURES.stopBeforeSetup,
  migrate: MINECRAFT_FAILURES.stopBeforeUpdate,
  plugin: MINECRAFT_FAILURES.stopFirst,
  world: MINECRAFT_FAILURES.stopFirst,
  delete: MINECRAFT_FAILURES.stopBeforeDeleting,
} as const;

export type ServerTask = keyof typeof STOP_FIRST;
type Claim = { task: ServerTask; folder?: string };

function refusal(held: ServerTask, wanted: ServerTask): CodedError {
  if (held === 'start') return new CodedError('SERVER_RUNNING', STOP_FIRST[wanted] ?? STOP_FIRST.world);
  if (held !== 'world') return new CodedError('SETUP_RUNNING', MINECRAFT_FAILURES.setupRunning);
  return new CodedError(
    'WORLD_BUSY',
    wanted === 'world' ? MINECRAFT_FAILURES.worldChanging : MINECRAFT_FAILURES.worldBusy,
  );
}

interface Dependencies {
  store: Pick<ServerStore, 'loadAllConfigs'>;
  processes: ReadonlyMap<string, Pick<ServerProcess, 'hasEnded' | 'serverDir'>>;
}

/** Lets one task at a time work on a game's server. */
export function createServerGuard({ store, processes }: Dependencies) {
  const claims = new Map<string, Claim>();

  /** A process that reports an error may still hold the world, so its status doesn't count. */
  const isServerActive = (gameId: string): boolean => processes.get(gameId)?.hasEnded === false;

  /** Checks and claims the game synchronously. Returns the function that releases it. */
  function claimServer(gameId: string, task: ServerTask, folder?: string): () => void {
    const held = claims.get(gameId);
    if (held) throw refusal(held.task, task);
    const stopFirst = STOP_FIRST[task];
    if (stopFirst && isServerActive(gameId)) throw new CodedError('SERVER_RUNNING', stopFirst);
    claims.set(gameId, { task, folder });
    return () => void claims.delete(gameId);
  }

  return {
    claimServer,
    isServerActive,
    taskOf: (gameId: string): ServerTask | null => claims.get(gameId)?.task ?? null,

    async withClaim<T>(
      gameId: string,
      task: ServerTask,
      work: () => Promise<T>,
      folder?: string,
    ): Promise<T> {
      const release = claimServer(gameId, task, folder);
      try {
        return await work();
      } finally {
        release();
      }
    },

    /** The other game whose server lies in this folder, is being set up there, or still runs there. */
    otherGameIn(folder: string, gameId: string): string | null {
      const uses = [
        ...[...store.loadAllConfigs()].map(([id, { serverDir }]) => ({ id, dir: serverDir })),
        ...[...claims].map(([id, claim]) => ({ id, dir: claim.folder })),
        ...[...processes]
          .filter(([id]) => isServerActive(id))
          .map(([id, run]) => ({ id, dir: run.serverDir })),
      ];
      return uses.find(({ id, dir }) => id !== gameId && dir && samePath(dir, folder))?.id ?? null;
    },
  };
}

export type ServerGuard = ReturnType<typeof createServerGuard>;
