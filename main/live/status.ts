/*
 * Keeps the connection's state and derives from it what the interface is shown. `setState` writes
 * state and message and then pushes the status. When a connected session begins to reconnect, a
 * timer in `status.endGrace` keeps it shown as connected for a while. Connection events for
 * telemetry are emitted separately and don't look at that timer.
 */
import type { LiveCapabilities, LivePlatform } from '#shared/live/platforms.ts';
import { LIVE_CAPABILITIES } from '#shared/live/platforms.ts';
import type { LiveState, LiveStatus } from '#shared/live/session.ts';
import type { Live } from './live.ts';
import type { LiveConnectionEvent } from './telemetry.ts';

/** A drop that is repaired within this time is never shown. */
const RECONNECT_STATUS_GRACE_MS = 5000;

export const livePlatform = ({ config }: Live): LivePlatform => config?.platform ?? 'tiktok';

/**
 * A connector speaks for itself; until there is one, the configured platform's table entry is
 * used.
 */
export const liveCapabilities = (live: Live): LiveCapabilities =>
  live.connection.connector?.capabilities ?? LIVE_CAPABILITIES[livePlatform(live)];

/** What the streamer is shown; logs and reports follow the real state. */
const displayState = ({ status }: Live): LiveState => (status.endGrace ? 'connected' : status.state);

export function liveStatus(live: Live): LiveStatus {
  const { status, config, modAuthState, speech } = live;
  const state = displayState(live);
  // The message belongs to the real state, so it is left out while the grace shows another one.
  return {
    state,
    modAuthState,
    platform: livePlatform(live),
    capabilities: liveCapabilities(live),
    ...(status.message && state === status.state && { message: status.message }),
    ...(config?.gameId && { gameId: config.gameId }),
    ...(speech.isFailing && { isSpeechFailing: true }),
  };
}

export const sendStatus = (live: Live): void => live.deps.push('LIVE_STATUS', liveStatus(live));

export function setState(live: Live, state: LiveState, message?: string): void {
  const { status, deps } = live;
  // Read before the state is overwritten, because only a drop from connected starts the grace. A
  // repeated `reconnecting` keeps the running timer, so the time counts from the drop.
  const wasConnected = status.state === 'connected';
  status.state = state;
  status.message = message;
  if (state !== 'reconnecting') endGrace(live);
  else if (wasConnected) {
    status.endGrace ??= deps.clock.after(RECONNECT_STATUS_GRACE_MS, () => {
      // Must be cleared before sending, since `displayState` reads a present `endGrace` as
      // connected.
      status.endGrace = null;
      sendStatus(live);
    });
  }
  sendStatus(live);
}

export function endGrace({ status }: Live): void {
  status.endGrace?.();
  status.endGrace = null;
}

export function emitConnectionEvent(
  live: Live,
  eventType: LiveConnectionEvent['eventType'],
  reason: string | null = null,
): void {
  const { sessionId, config, deps } = live;
  deps.telemetry.connection?.({
    sessionId,
    eventType,
    platform: livePlatform(live),
    handle: config?.username ?? null,
    reason,
  });
}
