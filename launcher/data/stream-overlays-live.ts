import { queryOptions, useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import type { StreamOverlaysLiveSnapshot } from '#shared/stream-overlays/live-snapshot.ts';
import { EMPTY_STREAM_OVERLAYS_LIVE } from '#shared/stream-overlays/live-snapshot.ts';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { writePush } from './push-bindings.ts';
import { streamOverlayKeys } from './query-keys.ts';

const liveSnapshot = queryOptions({
  queryKey: streamOverlayKeys.live,
  queryFn: async () => unwrapIpc(await api.getStreamOverlaysLive()),
  staleTime: Number.POSITIVE_INFINITY,
  // Pushes are missed while no page is subscribed.
  gcTime: 0,
  retry: false,
});

/** Keeps the snapshot current while the caller is mounted, without rendering the caller for it. */
export function useFollowStreamOverlays(): void {
  useEffect(() => api.onStreamOverlaysLive((snapshot) => writePush(streamOverlayKeys.live, snapshot)), []);
  useQuery({ ...liveSnapshot, notifyOnChangeProps: [] });
}

/** A part of what the stream's overlays show now. Snapshots arrive many times a second: select little. */
export function useStreamOverlaysLive<T>(select: (snapshot: StreamOverlaysLiveSnapshot) => T): T {
  const { data = select(EMPTY_STREAM_OVERLAYS_LIVE) } = useQuery({ ...liveSnapshot, select });
  return data;
}
