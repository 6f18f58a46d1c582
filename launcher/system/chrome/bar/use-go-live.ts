import { useQuery } from '@tanstack/react-query';
import type { LiveConnectRequest } from '#shared/live/events.ts';
import type { LiveState } from '#shared/live/session.ts';
import { liveStatusOpts, useConnectToLive, useDisconnectFromLive } from '../../../data/live.ts';
import { useT } from '../../../kit/text.ts';

export interface GoLive {
  state: LiveState;
  isLive: boolean;
  isConnecting: boolean;
  isEnding: boolean;
  /** Why the last attempt to start or to end failed, or why the connection ended by itself. */
  error: string | null;
  goLive: () => void;
  endLive: () => void;
}

/** The streamer's own end of a broadcast is no failure. */
const STREAM_ENDED = 'Stream ended';

/** Going live and ending it. Without a target there is nothing to connect to. */
export function useGoLive(target: LiveConnectRequest | null): GoLive {
  const t = useT();
  const { data: status } = useQuery(liveStatusOpts);
  const connect = useConnectToLive();
  const disconnect = useDisconnectFromLive();

  const state = status?.state ?? 'disconnected';
  const isConnecting = state === 'connecting' || state === 'reconnecting' || connect.isPending;
  const ownError = connect.isError
    ? connect.error.message || t('Failed to go live')
    : disconnect.isError && (disconnect.error.message || t('Failed to disconnect'));
  const statusError =
    state === 'disconnected' && !isConnecting && status?.message !== STREAM_ENDED && status?.message;

  function forgetErrors() {
    connect.reset();
    disconnect.reset();
  }
  return {
    state,
    isLive: state === 'connected',
    isConnecting,
    isEnding: disconnect.isPending,
    error: ownError || statusError || null,
    goLive() {
      if (!target) return;
      forgetErrors();
      connect.mutate(target);
    },
    endLive() {
      forgetErrors();
      disconnect.mutate();
    },
  };
}
