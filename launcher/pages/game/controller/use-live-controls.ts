import { useRef } from 'react';
import { useLiveStatus } from '#launcher/data/live.ts';
import { usePush } from '#launcher/data/use-push.ts';
import {
  playConnectionLostSound,
  playConnectSound,
} from '#launcher/features/sound/connection/connection-sounds.ts';
import type { LiveState, LiveStatus, ModAuthState } from '#shared/live/session.ts';

interface Options {
  gameId: string;
  onModAuthState: (state: ModAuthState) => void;
}

/** A session that ends with a reason wasn't ended by the streamer. */
const isLoss = (before: LiveState, { state, message }: LiveStatus) =>
  before !== 'disconnected' && state === 'disconnected' && Boolean(message);

/** The live session's state, with a sound when this game gains or loses its connection. */
export function useLiveControls({ gameId, onModAuthState }: Options) {
  const { data: liveStatus } = useLiveStatus();

  // Starts from the current state, so that a page opened in mid-stream still detects a lost connection.
  const isOurs = liveStatus?.gameId === gameId;
  const before = useRef<LiveState>((isOurs && liveStatus?.state) || 'disconnected');

  usePush('onLiveStatus', (status) => {
    if (status.gameId !== gameId) return;
    if (before.current === 'connecting' && status.state === 'connected') playConnectSound();
    if (isLoss(before.current, status)) playConnectionLostSound();
    before.current = status.state;
    if (status.modAuthState) onModAuthState(status.modAuthState);
  });

  return { liveStatus, liveState: liveStatus?.state ?? 'disconnected' };
}
