import { useQuery } from '@tanstack/react-query';
import type { TwitchAuthStatus } from '#shared/live/twitch-account.ts';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { refetched, useWrite } from './query.ts';
import { liveKeys } from './query-keys.ts';

const POLL_MS = 2000;
const DISCONNECTED: TwitchAuthStatus = { state: 'disconnected' };

/** The Twitch sign-in, which the main process runs. */
export function useTwitchAuth() {
  const { data: status = DISCONNECTED } = useQuery({
    queryKey: liveKeys.twitchAuth,
    queryFn: async () => unwrapIpc(await api.getTwitchAuthStatus()).status,
    staleTime: 0,
    refetchInterval: ({ state }) => state.data?.state === 'pending' && POLL_MS,
    // The streamer approves in the browser, in front of this window.
    refetchIntervalInBackground: true,
  });
  const options = { onSettled: () => refetched(liveKeys.twitchAuth), meta: { showsOwnErrors: true } };
  const start = useWrite(() => api.startTwitchAuth(), options);
  const disconnect = useWrite(() => api.disconnectTwitchAuth(), options);
  return {
    status,
    startError: start.error?.message,
    isBusy: start.isPending || disconnect.isPending,
    connect: () => start.mutate(),
    disconnect: () => disconnect.mutate(),
  };
}
