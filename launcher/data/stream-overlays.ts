import { useMutation, useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { EMPTY_STREAM_OVERLAYS_LIVE } from '#shared/stream-overlays/live-snapshot.ts';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { writePush } from './push-bindings.ts';
import { stableQuery } from './query.ts';
import { queryClient } from './query-client.ts';
import { streamOverlayKeys } from './query-keys.ts';

export const useStreamOverlays = () =>
  useQuery(stableQuery(streamOverlayKeys.list, () => api.getStreamOverlays()));

/** What the overlays of the stream show now. */
export function useStreamOverlaysLive() {
  useEffect(() => api.onStreamOverlaysLive((snapshot) => writePush(streamOverlayKeys.live, snapshot)), []);
  const { data = EMPTY_STREAM_OVERLAYS_LIVE } = useQuery({
    queryKey: streamOverlayKeys.live,
    queryFn: async () => unwrapIpc(await api.getStreamOverlaysLive()),
    staleTime: Number.POSITIVE_INFINITY,
    // Pushes are missed while no page is subscribed.
    refetchOnMount: 'always',
    retry: false,
  });
  return data;
}

/** Sets the game whose goals the overlay pages show while offline. */
export function useStreamOverlaysOfflineGame(gameId: string | null, platform: LivePlatform): void {
  useEffect(() => void api.setStreamOverlaysOfflineGame({ gameId, platform }), [gameId, platform]);
}

interface CachedList {
  overlays: readonly { id: string }[];
}

export const useDeleteStreamOverlay = () =>
  useMutation({
    mutationFn: async (id: string) => unwrapIpc(await api.deleteStreamOverlay({ id })),
    onSuccess: (_, deletedId) =>
      queryClient.setQueryData<CachedList>(
        streamOverlayKeys.list,
        (list) => list && { ...list, overlays: list.overlays.filter(({ id }) => id !== deletedId) },
      ),
  });
