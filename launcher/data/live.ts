import { queryOptions, useMutation } from '@tanstack/react-query';
import type { LiveConnectRequest } from '#shared/live/events.ts';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { queryClient } from './query-client.ts';

/** Read once; from then on the main process's pushes keep them current. */
export const liveStatusOpts = queryOptions({
  queryKey: ['live', 'status'],
  queryFn: async () => unwrapIpc(await api.getLiveStatus()),
  staleTime: Number.POSITIVE_INFINITY,
});
export const liveStatsOpts = queryOptions({
  queryKey: ['live', 'stats'],
  queryFn: async () => unwrapIpc(await api.getLiveStats()),
  staleTime: Number.POSITIVE_INFINITY,
});

export const useGoLive = () =>
  useMutation({
    mutationFn: async (input: LiveConnectRequest) => unwrapIpc(await api.connectToLive(input)),
    meta: { showsOwnErrors: true },
  });

export const useEndLive = () =>
  useMutation({ mutationFn: async () => unwrapIpc(await api.disconnectFromLive()) });

/** Binds everything that the main process pushes into the cache. Called once. */
export function bindIpcEvents(onSessionExpired: () => void): void {
  api.onLiveStatus((status) => queryClient.setQueryData(liveStatusOpts.queryKey, status));
  api.onLiveStats((stats) => queryClient.setQueryData(liveStatsOpts.queryKey, stats));
  api.onSessionExpired(onSessionExpired);
}
