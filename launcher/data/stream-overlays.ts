import { queryOptions, useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { api } from './api.ts';
import { IpcError, isUnauthorized, unwrapIpc } from './ipc-error.ts';
import { streamOverlayKeys } from './query-keys.ts';

const STREAM_OVERLAYS_NEEDS_RESTART = 'NEEDS_RESTART';

/** The interface was updated, but the running bridge is still the old one. */
export const needsRestart = (error: unknown): boolean =>
  error instanceof IpcError && error.code === STREAM_OVERLAYS_NEEDS_RESTART;

export const streamOverlayList = queryOptions({
  queryKey: streamOverlayKeys.list,
  async queryFn() {
    if (typeof api.getStreamOverlays !== 'function')
      throw new IpcError(STREAM_OVERLAYS_NEEDS_RESTART, 'Restart Kelvori to finish updating.');
    return unwrapIpc(await api.getStreamOverlays());
  },
  staleTime: 60_000,
  retry: (failures, error) => failures < 2 && !needsRestart(error) && !isUnauthorized(error),
});

export const useStreamOverlays = () => useQuery(streamOverlayList);

/** Sets the game whose goals the overlay pages show while offline. */
export function useStreamOverlaysOfflineGame(gameId: string | null, platform: LivePlatform): void {
  useEffect(() => void api.setStreamOverlaysOfflineGame({ gameId, platform }), [gameId, platform]);
}
