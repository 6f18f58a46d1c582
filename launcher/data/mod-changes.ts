/*
 * Runs the operations on a game's mod and tells other views when they end. Each hook goes through
 * useModChange, which sends the operation, rereads the game's setup status and then emits its end.
 * The mutation key holds the game and the kind, which lets useIsModChanging see an operation begun
 * elsewhere. The emitter is shared by all games, so useModChangeEnd filters by game id.
 */
import type { QueryKey } from '@tanstack/react-query';
import { useIsMutating } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';
import { createEmitter } from '#launcher/kit/observable.ts';
import { api } from './api.ts';
import type { Answer } from './ipc-error.ts';
import { markStale, refetched, useWrite } from './query.ts';
import { queryClient } from './query-client.ts';
import { setupKeys } from './query-keys.ts';
import { setupOpts } from './setup.ts';

type ModChange = 'runtime' | 'mod' | 'uninstall' | 'recovery' | 'clean-repair' | 'rebuild';

interface ModChangeEnd {
  gameId: string;
  kind: ModChange;
  /**
   * Null when the operation succeeded.
   */
  error: Error | null;
  /**
   * Taken from the status cached after the reread; null if there is none or it names no path.
   */
  installPath: string | null;
}

const ends = createEmitter<ModChangeEnd>();

/**
 * An operation on a game's mod; its caller shows the failure. It stays pending until the status has been read again,
 * also after a failure, because it may have been half applied.
 */
function useModChange<T>(
  gameId: string,
  kind: ModChange,
  change: (gameId: string) => Promise<Answer<T>>,
  ...stale: QueryKey[]
) {
  const { queryKey } = setupOpts.gameSetup(gameId);
  return useWrite(() => change(gameId), {
    mutationKey: setupKeys.game.change(gameId, kind),
    async onSettled(_, error) {
      // These are only marked stale and not waited for, unlike the setup status below.
      markStale(setupKeys.mod.injection(gameId), ...stale);
      await refetched(queryKey);
      // Has to follow the reread: listeners get the install path as the operation left it, and the
      // status they find in the cache is no longer the one from before.
      ends.emit({
        gameId,
        kind,
        error,
        installPath: queryClient.getQueryData(queryKey)?.installPath ?? null,
      });
    },
    meta: { showsOwnErrors: true },
  });
}

export const useGameInstallDependencies = (gameId: string) =>
  useModChange(gameId, 'runtime', (id) => api.installGameDependencies(id), setupKeys.game.depLatest(gameId));
export const useGameInstallMod = (gameId: string) =>
  useModChange(gameId, 'mod', (id) => api.installGameMod(id));
export const useGameUninstallMod = (gameId: string) =>
  useModChange(gameId, 'uninstall', (id) => api.uninstallGameMod(id));
export const useGameRecoverConflicts = (gameId: string) =>
  useModChange(gameId, 'recovery', (id) => api.recoverGameConflicts(id), setupKeys.game.depLatest(gameId));
export const useGameCleanRepairMod = (gameId: string) =>
  useModChange(gameId, 'clean-repair', (id) => api.cleanRepairGameMod(id));
export const useGameRebuildIl2cppInterop = (gameId: string) =>
  useModChange(gameId, 'rebuild', (id) => api.rebuildIl2cppInterop(id));

/** Whichever view began it. */
export const useIsModChanging = (gameId: string, kind: ModChange): boolean =>
  useIsMutating({ mutationKey: setupKeys.game.change(gameId, kind) }) > 0;

/** Calls `listener` when an operation on this game's mod ends, whichever view began it. */
export function useModChangeEnd(gameId: string, listener: (end: ModChangeEnd) => void): void {
  // The effect event calls the listener of the latest render, so a new function on each render
  // neither goes stale nor subscribes again. Only another gameId does.
  const onEnd = useEffectEvent(listener);
  useEffect(() => ends.on((end) => end.gameId === gameId && onEnd(end)), [gameId]);
}
