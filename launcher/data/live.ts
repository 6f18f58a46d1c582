import { queryOptions, useMutation } from '@tanstack/react-query';
import type { LiveConnectRequest } from '#shared/live/events.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { LiveStatus, LiveStatusAnswer } from '#shared/live/session.ts';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { queryClient } from './query-client.ts';

/** Only a push says why a connection ended. */
type KnownStatus = LiveStatusAnswer & Partial<LiveStatus>;

/** Read once; from then on the main process's pushes keep them current. */
export const liveStatusOpts = queryOptions({
  queryKey: ['live', 'status'],
  queryFn: async (): Promise<KnownStatus> => unwrapIpc(await api.getLiveStatus()),
  staleTime: Number.POSITIVE_INFINITY,
});
export const liveStatsOpts = queryOptions({
  queryKey: ['live', 'stats'],
  queryFn: async () => unwrapIpc(await api.getLiveStats()),
  staleTime: Number.POSITIVE_INFINITY,
});

// The live capsule shows why either of them failed.
const meta = { showsOwnErrors: true };
export const useConnectToLive = () =>
  useMutation({
    mutationFn: async (input: LiveConnectRequest) => unwrapIpc(await api.connectToLive(input)),
    meta,
  });
export const useDisconnectFromLive = () =>
  useMutation({ mutationFn: async () => unwrapIpc(await api.disconnectFromLive()), meta });

export const PLATFORM_LABELS: Record<LivePlatform, string> = {
  tiktok: 'TikTok',
  youtube: 'YouTube',
  twitch: 'Twitch',
  kick: 'Kick',
};
/** An unknown platform is an old record's, and those were all made for TikTok. */
export const platformLabel = (platform: string): string =>
  Object.hasOwn(PLATFORM_LABELS, platform) ? PLATFORM_LABELS[platform as LivePlatform] : 'TikTok';

/** Binds everything that the main process pushes into the cache. Called once. */
export function bindIpcEvents(onSessionExpired: () => void): void {
  api.onLiveStatus((status) => queryClient.setQueryData(liveStatusOpts.queryKey, status));
  api.onLiveStats((stats) => queryClient.setQueryData(liveStatsOpts.queryKey, stats));
  api.onSessionExpired(onSessionExpired);
}
