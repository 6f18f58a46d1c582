import { useEffect, useState } from 'react';
import { plainWords } from '#launcher/data/error-words.ts';
import { useConnectToLive, useDisconnectFromLive, useLiveStatus } from '#launcher/data/live.ts';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { useT } from '#launcher/kit/text.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { LiveState } from '#shared/live/session.ts';
import { LIVE_FAILURES } from '#shared/live/status-lines.ts';

export interface LiveController {
  state: LiveState;
  isLive: boolean;
  isConnecting: boolean;
  isEnding: boolean;
  /** Why the last attempt to start or to end failed, or why the connection ended by itself. */
  error: string | null;
  goLive: () => void;
  endLive: () => void;
  /** The streamer has dealt with the cause. */
  forgetError: () => void;
}

interface Options {
  handle: string | null;
  platform: LivePlatform;
  gameId: string | null;
  onSetLiveHandle: () => void;
  /** The session runs, for this game. */
  onConnected: (gameId: string | null) => void;
}

/** Going live and ending it. */
export function useLiveController(options: Options): LiveController & { isRequested: boolean } {
  const { handle, platform, gameId, onSetLiveHandle, onConnected } = options;
  const t = useT();
  const { data: status } = useLiveStatus();
  const connect = useConnectToLive();
  const disconnect = useDisconnectFromLive();
  const [ending, setEnding] = useState({ status, reason: '' });

  const state = status?.state ?? 'disconnected';
  if (status !== ending.status) {
    // A session that is over may report its state again, also after its error was forgotten.
    const isRepeated = status?.message === ending.status?.message;
    setEnding({ status, reason: isRepeated ? ending.reason : (status?.message ?? '') });
  }
  const isConnecting = state === 'connecting' || state === 'reconnecting' || connect.isPending;
  const ownError = connect.isError
    ? connect.error.message || t('Failed to go live')
    : disconnect.isError && (disconnect.error.message || t('Failed to disconnect'));
  const isOff = state === 'disconnected' && !isConnecting;
  // The end of the broadcast itself is no failure.
  const lastWord = isOff && ending.reason !== LIVE_FAILURES.ended && ending.reason;

  function forgetError() {
    connect.reset();
    disconnect.reset();
    setEnding({ status, reason: '' });
  }
  // Another name may well be live.
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another identity is the occasion.
  useEffect(forgetError, [handle, platform]);

  return {
    state,
    isLive: state === 'connected',
    isConnecting,
    isRequested: connect.isPending,
    isEnding: disconnect.isPending,
    error: ownError || (lastWord && plainWords({ message: lastWord })) || null,
    forgetError,
    goLive() {
      forgetError();
      if (!handle) onSetLiveHandle();
      else connect.mutate({ handle, platform, gameId }, { onSuccess: () => onConnected(gameId) });
    },
    endLive() {
      forgetError();
      disconnect.mutate(undefined, {
        // The connection stands, and so does the capsule that shows it.
        onError: (error) => notifyFailure(error, t('Failed to disconnect')),
      });
    },
  };
}
