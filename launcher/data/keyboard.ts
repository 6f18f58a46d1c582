import { useQuery } from '@tanstack/react-query';
import type { KeyboardQueueStatus } from '#shared/games/keyboard.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { markMappingsStale } from './mapping-changes.ts';
import { writePush } from './push-bindings.ts';
import { markStale, useWrite } from './query.ts';
import { gameKeys, keyboardKeys } from './query-keys.ts';
import { usePush } from './use-push.ts';

/** Why the last key press didn't reach this game; null after the next successful one. */
export function useKeyPressError(gameId: string): KeyboardQueueStatus['lastError'] {
  usePush('onKeyboardQueueStatus', (status) => writePush(keyboardKeys.queueStatus, status));
  const { data: status } = useQuery({
    queryKey: keyboardKeys.queueStatus,
    queryFn: async () => unwrapIpc(await api.getKeyboardQueueStatus()),
    // Pushes are missed while no view listens, so a cached status would be out of date.
    gcTime: 0,
  });
  return status?.lastError?.gameId === gameId ? status.lastError : null;
}

export const useSetKeyboardGap = (gameId: string) =>
  useWrite((gapMs: number) => api.setKeyboardUserGapMs(gameId, gapMs), {
    onSuccess: () => markStale(gameKeys.userGames),
  });

// The result is shown beside the button.
const meta = { showsOwnErrors: true };

/** Creates a gift event for each of the game's suggested keys. */
export const useCloneKeyboardDefaults = (gameId: string) =>
  useWrite((platform: LivePlatform) => api.cloneKeyboardDefaults(gameId, platform), {
    // Also after a failure: only the answer may have been lost.
    onSettled: () => markMappingsStale(gameId),
    meta,
  });

export const useTestKeys = (gameId: string) =>
  useWrite(
    (chord: { keys: string[]; durationMs: number }) =>
      api.testKeyboardCommand({ gameId, ...chord, delayMs: 0 }),
    { meta },
  );
