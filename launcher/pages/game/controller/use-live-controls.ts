import { useMemo, useRef, useState } from 'react';
import { IpcError } from '#launcher/data/ipc-error.ts';
import {
  useConnectToLive,
  useDisconnectFromLive,
  useLiveStatus,
  useSwitchLiveGame,
} from '#launcher/data/live.ts';
import { usePush } from '#launcher/data/use-push.ts';
import {
  playConnectionLostSound,
  playConnectSound,
} from '#launcher/features/sound/connection/connection-sounds.ts';
import { useLocale, useT } from '#launcher/kit/text.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { LiveState, LiveStatus, ModAuthState } from '#shared/live/session.ts';

interface Options {
  gameId: string;
  platform: LivePlatform;
  handle: string | null;
  showActionError: (message: string) => void;
  onModAuthState: (state: ModAuthState) => void;
}

/** A session that ends with a reason wasn't ended by the streamer. */
const isLoss = (before: LiveState, { state, message }: LiveStatus) =>
  before !== 'disconnected' && state === 'disconnected' && Boolean(message);

/** Another game was picked meanwhile, which is no failure. */
const isSuperseded = (error: Error) => error instanceof IpcError && error.code === 'SWITCH_CANCELLED';

/** The live session from this game's page: its state, and connect, switch and disconnect. */
export function useLiveControls({ gameId, platform, handle, showActionError, onModAuthState }: Options) {
  const t = useT();
  const locale = useLocale();
  const { data: liveStatus } = useLiveStatus();
  const connect = useConnectToLive();
  const disconnect = useDisconnectFromLive();
  const change = useSwitchLiveGame();
  const [liveConnecting, setLiveConnecting] = useState(false);
  const [connectError, setConnectError] = useState<string | null>(null);

  // Starts from the current state, so that a page opened in mid-stream still detects a lost connection.
  const isOurs = liveStatus?.gameId === gameId;
  const before = useRef<LiveState>((isOurs && liveStatus?.state) || 'disconnected');

  usePush('onLiveStatus', (status) => {
    if (status.gameId !== gameId) return;
    if (before.current === 'connecting' && status.state === 'connected') playConnectSound();
    if (isLoss(before.current, status)) playConnectionLostSound();
    before.current = status.state;
    if (status.modAuthState) onModAuthState(status.modAuthState);
    if (status.state !== 'connecting') setLiveConnecting(false);
    setConnectError(null);
  });

  const timeFormat = useMemo(
    () => new Intl.DateTimeFormat(locale, { hour: '2-digit', minute: '2-digit', second: '2-digit' }),
    [locale],
  );
  const liveState = liveStatus?.state ?? 'disconnected';

  function begin() {
    setLiveConnecting(true);
    setConnectError(null);
  }

  return {
    liveStatus,
    liveState,
    liveMessage: connectError ?? (liveState === 'disconnected' ? (liveStatus?.message ?? null) : null),
    timeFormat,
    liveConnecting,
    connectPending: connect.isPending,
    disconnectPending: disconnect.isPending,
    switchPending: change.isPending,

    handleConnectToLive() {
      if (!handle) return;
      begin();
      connect.mutate(
        { gameId, platform, handle },
        {
          onError(error) {
            setLiveConnecting(false);
            setConnectError(error.message || t('Failed to connect'));
          },
        },
      );
    },
    handleDisconnectFromLive() {
      disconnect.mutate(undefined, {
        onSuccess: () => setConnectError(null),
        onError: () => showActionError(t('Failed to disconnect from live')),
      });
    },
    handleSwitchToThisGame() {
      begin();
      change.mutate(gameId, {
        onError(error) {
          if (!isSuperseded(error)) setConnectError(error.message || t('Failed to switch game'));
        },
        onSettled: () => setLiveConnecting(false),
      });
    },
  };
}
