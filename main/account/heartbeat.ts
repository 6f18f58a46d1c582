/*
 * While started, posts the streamer's presence at once and then every 15 seconds, and turns the
 * answers into a connection status, log entries, a reload of the feature flags or a reset of the
 * HTTP connections. `stopTimer` doubles as the sign that heartbeats are wanted: extra beats,
 * retries and late answers are all checked against it, so nothing is sent before `startHeartbeat`.
 * An answer that still counts passes the monitor first, then the reset policy, then the failure
 * count.
 */
import type { ConnectionStatus } from '#shared/account/connection.ts';
import type { Cancel, Clock } from '#shared/clock.ts';
import type { Log } from '#shared/log.ts';
import { errorText } from '#shared/result.ts';
import type { ServiceClient } from '../service/service-client.ts';
import type { SignInGeneration } from '../service/sign-in-generation.ts';
import { createConnectionResetPolicy } from './connection-reset-policy.ts';
import type { FeatureFlags } from './feature-flags.ts';
import { createHeartbeatMonitor } from './heartbeat-monitor.ts';
import type { Presence } from './presence.ts';

const BEAT_EVERY_MS = 15_000;
/**
 * Shorter than the interval, so a timed beat is given up before the next is due: sent at 0 s,
 * timed out at 10 s, followed at 15 s.
 */
const BEAT_TIMEOUT_MS = 10_000;

/** What has changed, for a heartbeat that is sent because of it. */
export type PresenceChange = { languageChanged?: true; tiktokRegionChanged?: true };

interface Dependencies {
  service: Pick<ServiceClient, 'post'>;
  presence: Pick<Presence, 'describe'>;
  flags: Pick<FeatureFlags, 'getFeatureFlagsRevision' | 'loadFeatureFlags'>;
  generation: SignInGeneration;
  onSessionExpired(): void;
  onStatus(status: ConnectionStatus): void;
  dropConnections(): Promise<void>;
  isTransferring(): boolean;
  clock: Clock;
  log: Log;
}

/** While somebody is signed in, sends heartbeats with their presence, and tracks the connection by the results. */
export function createHeartbeat(deps: Dependencies) {
  const { service, presence, flags, generation, clock, log } = deps;
  const monitor = createHeartbeatMonitor({
    clock,
    onStatus(status) {
      log('info', 'api connection status', status);
      deps.onStatus(status);
    },
  });
  const wantsNewConnections = createConnectionResetPolicy(deps);
  let stopTimer: Cancel | null = null;
  /** Ends what is on its way: during a stream each answer sets the cookie anew, also over that of the next account. */
  let abort = new AbortController();
  let failures = 0;

  async function sendHeartbeat(change: PresenceChange = {}): Promise<void> {
    const isSameSignIn = generation.mark();
    const conclude = monitor.expect();
    const sentAt = clock.now();
    // `change` is spread last so that its `true` replaces the default `false`.
    const body = { ...presence.describe(), languageChanged: false, tiktokRegionChanged: false, ...change };
    const answer = await service.post<{ flagsRevision?: string } | null>('/api/presence/heartbeat', body, {
      timeoutMs: BEAT_TIMEOUT_MS,
      signal: abort.signal,
    });
    // The wait may have outlived a stop or the sign-in. Leaving before `conclude` keeps an old
    // answer from expiring the new session or counting as its failure.
    if (!stopTimer || !isSameSignIn()) return;
    const ms = clock.now() - sentAt;
    if (conclude(answer) === 'session-expired') return deps.onSessionExpired();
    // The policy sees successes as well as failures, so it is asked before the branch.
    const isStalled = wantsNewConnections(answer);

    if (answer.ok) {
      // After three failures in a row, of which only the first was logged, this reports
      // `afterFailures: 3`.
      if (failures) log('info', 'presence heartbeat recovered', { afterFailures: failures, ms });
      failures = 0;
      const flagsRevision = answer.data?.flagsRevision;
      if (flagsRevision && flagsRevision !== flags.getFeatureFlagsRevision()) void reloadFlags();
      return;
    }
    failures += 1;
    const { code, message } = answer;
    // A long outage would push everything else out of the session log.
    if (failures === 1) log('warn', 'presence heartbeat failed', { code, message, ms });
    if (isStalled) await resetConnections();
  }

  async function reloadFlags(): Promise<void> {
    const loaded = await flags.loadFeatureFlags();
    if (loaded.ok) return;
    const { code, message } = loaded;
    log('warn', 'feature flags refresh failed', { code, message });
  }

  // Drops the connections, then sends a beat without waiting for its answer. If dropping fails,
  // the next attempt is left to the timer.
  async function resetConnections(): Promise<void> {
    log('warn', 'presence heartbeat stalled; resetting HTTP connections', { consecutiveFailures: failures });
    try {
      await deps.dropConnections();
    } catch (error) {
      log('warn', 'HTTP connection reset failed', { message: errorText(error) });
      return;
    }
    beatNow();
  }

  /** Sends an extra heartbeat if somebody is signed in. Nobody waits for it. */
  function beatNow(change?: PresenceChange): void {
    if (stopTimer) void sendHeartbeat(change);
  }

  return {
    beatNow,
    isRunning: (): boolean => stopTimer !== null,
    getStatus: (): ConnectionStatus => monitor.status,

    /** For the streamer's own retry. */
    async retry(): Promise<ConnectionStatus> {
      if (stopTimer) await sendHeartbeat();
      return monitor.status;
    },

    startHeartbeat(): void {
      // A log-in and the account check after it both start the heartbeat; the second start must
      // neither reset the status nor send another beat.
      if (stopTimer) return;
      monitor.reset();
      // An aborted controller stays aborted, so each start needs a new one.
      abort = new AbortController();
      failures = 0;
      stopTimer = clock.every(BEAT_EVERY_MS, () => void sendHeartbeat());
      void sendHeartbeat();
    },

    stopHeartbeat(): void {
      stopTimer?.();
      // With no timer left, the answer to the request aborted below is dropped instead of being
      // counted as a failure.
      stopTimer = null;
      abort.abort();
      monitor.reset();
    },
  };
}

export type Heartbeat = ReturnType<typeof createHeartbeat>;
