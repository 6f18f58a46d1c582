import type { Cancel } from '#shared/clock.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { connectionLostLine, LIVE_FAILURES, reconnectingLine } from '#shared/live/status-lines.ts';
import { errorText } from '#shared/result.ts';
import type { LiveConnector, ReconnectPolicy } from './connectors/connector.ts';
import { CONNECTION_CANCELLED, DEFAULT_RECONNECT_POLICY } from './connectors/connector.ts';
import type { RelayResumeState } from './connectors/relay-frames.ts';
import { newRelayResumeState } from './connectors/relay-frames.ts';
import { cleanup, disconnect } from './lifecycle.ts';
import type { Live } from './live.ts';
import { CLOCK_JUMP_MS, isActive } from './live.ts';
import { resyncFeeds } from './session-course.ts';
import { markStreamStarted } from './session-stats.ts';
import { emitConnectionEvent, livePlatform, setState } from './status.ts';
import { listenToViewers } from './viewer-events.ts';

const MAX_EARLY_END_RETRIES = 2;
/** Longer than any attempt takes: each of its steps has a time limit. */
const LONGEST_ATTEMPT_MS = 75_000;

export interface ConnectorOptions {
  handle: string;
  sessionId: string | null;
  resume: RelayResumeState;
}
export type CreateConnector = (platform: LivePlatform, options: ConnectorOptions) => Promise<LiveConnector>;

/** From the loss of a connection until it is back or given up. */
interface Outage {
  startedAt: number;
  /**
   * The attempts that count toward the policy's limits, and since when. Both restart while the service is unreachable.
   */
  attempts: number;
  countedFrom: number;
}

export interface ConnectionState {
  connector: LiveConnector | null;
  /** Null: the next connect is the session's first. */
  outage: Outage | null;
  policy: ReconnectPolicy;
  cancelReconnect: Cancel | null;
  /** How often an early end was followed by a reconnect since the go-live. */
  earlyEndRetries: number;
  resume: RelayResumeState;
}

export const newConnectionState = (): ConnectionState => ({
  connector: null,
  outage: null,
  policy: DEFAULT_RECONNECT_POLICY,
  cancelReconnect: null,
  earlyEndRetries: 0,
  resume: newRelayResumeState(),
});

/** Connects the session's platform; the same step for the first connect and for every reconnect. */
export async function doConnect(live: Live): Promise<void> {
  const { connection, config, deps, sessionId, connectId } = live;
  if (!config) return;
  const overtaken = () => connectId !== live.connectId;
  const connector = await deps.createConnector(livePlatform(live), {
    handle: config.username,
    sessionId,
    resume: connection.resume,
  });
  if (overtaken()) {
    connector.disconnect();
    throw new Error(CONNECTION_CANCELLED);
  }
  connection.connector = connector;
  resyncFeeds(live);
  wire(live, connector);

  try {
    await connector.connect();
    if (overtaken() || connection.connector !== connector) throw new Error(CONNECTION_CANCELLED);
  } catch (error) {
    if (!overtaken()) connection.policy = connector.reconnectPolicy ?? connection.policy;
    throw new Error(connector.classifyError(error), { cause: error });
  }

  connection.policy = connector.reconnectPolicy ?? connection.policy;
  const { outage } = connection;
  if (outage) {
    const recoveryMs = deps.clock.now() - outage.startedAt;
    const { attempts } = outage;
    deps.log('info', 'Live: Reconnected', { sessionId, attempts, recoveryMs, resumed: connector.resumed });
  } else markStreamStarted(live);
  connection.outage = null;
  setState(live, 'connected');
  emitConnectionEvent(live, outage ? 'reconnect' : 'connect');
}

function wire(live: Live, connector: LiveConnector): void {
  const { connection, deps, sessionId } = live;
  const { log } = deps;

  listenToViewers(live, connector);

  connector.on('end', (end) => {
    if (end?.retryable && connection.earlyEndRetries < MAX_EARLY_END_RETRIES) {
      connection.earlyEndRetries += 1;
      const retry = connection.earlyEndRetries;
      log('info', 'Live: Early stream end; reconnecting the same session', { sessionId, retry });
      return attemptReconnect(live);
    }
    log('info', 'Live: Stream ended', { sessionId });
    disconnect(live, LIVE_FAILURES.ended);
    live.deps.broadcastEnded?.();
  });
  connector.on('fatal', (message) => {
    log('error', 'Live: Provider rejected connection', { sessionId, message });
    emitConnectionEvent(live, 'error', message);
    disconnect(live, message);
  });
  connector.on('dropped', () => {
    log('info', 'Live: Disconnected', { sessionId });
    if (live.status.state !== 'connected') return;
    emitConnectionEvent(live, 'disconnect', 'Connection dropped');
    attemptReconnect(live, { afterDrop: true });
  });
  connector.on('error', ({ message }) => {
    log('error', 'Live: Connection error', { sessionId, message });
    emitConnectionEvent(live, 'error', message);
  });
}

function waitBefore(
  attempt: number,
  policy: ReconnectPolicy,
  afterDrop: boolean,
  random: () => number,
): number {
  const { delaysMs, firstDropDelayMs, jitterMs = 0 } = policy;
  const listed = delaysMs[attempt - 1] ?? delaysMs.at(-1) ?? 0;
  const base = afterDrop && attempt === 1 ? (firstDropDelayMs ?? listed) : listed;
  return base + Math.floor(random() * jitterMs);
}

function countAfresh(outage: Outage, now: number): void {
  outage.attempts = 0;
  outage.countedFrom = now;
}

/**
 * While the service is unreachable, failed attempts don't end the session. Once it is back, the next one follows soon.
 */
export function noteService(live: Live, isAway: boolean): void {
  const { connection, deps } = live;
  live.isServiceAway = isAway;
  if (isAway || !connection.outage) return;
  countAfresh(connection.outage, deps.clock.now());
  if (!connection.cancelReconnect) return;
  connection.cancelReconnect();
  connection.cancelReconnect = null;
  attemptReconnect(live);
}

/** While the machine slept, nothing was tried: time that no step can take is no part of the outage. */
function discountSleep(outage: Outage, elapsedMs: number, mostMs: number): void {
  if (Math.abs(elapsedMs) > mostMs) outage.countedFrom += elapsedMs;
}

/** Schedules the next attempt of an outage, or gives the session up. */
function attemptReconnect(live: Live, { afterDrop = false } = {}): void {
  const { connection, deps, sessionId, isServiceAway } = live;
  const { clock, log } = deps;
  if (!isActive(live)) return;
  const { policy } = connection;
  const now = clock.now();
  // The attempts of an hour would push everything else out of the session log.
  const isLogged = !isServiceAway || !connection.outage;
  connection.outage ??= { startedAt: now, attempts: 0, countedFrom: now };
  const { outage } = connection;
  if (isServiceAway) countAfresh(outage, now);
  const { attempts } = outage;
  const elapsedMs = now - outage.countedFrom;

  if (attempts >= policy.maxAttempts || elapsedMs >= (policy.maxElapsedMs ?? Number.POSITIVE_INFINITY)) {
    const message = connectionLostLine(attempts);
    log('warn', 'Live: Reconnect exhausted', { sessionId, attempts, elapsedMs });
    emitConnectionEvent(live, 'error', message);
    cleanup(live);
    return setState(live, 'disconnected', message);
  }

  const attempt = attempts + 1;
  setState(live, 'reconnecting', isServiceAway ? undefined : reconnectingLine(attempt, policy.maxAttempts));
  outage.attempts = attempt;
  connection.connector?.disconnect();
  connection.connector = null;

  // Until the service is back, every wait is the policy's longest.
  const place = isServiceAway && !afterDrop ? policy.delaysMs.length : attempt;
  const delayMs = waitBefore(place, policy, afterDrop, deps.random);
  if (isLogged) log('info', 'Live: Reconnect scheduled', { sessionId, attempt, delayMs, elapsedMs });
  const { connectId } = live;
  const dueAt = clock.now() + delayMs;
  connection.cancelReconnect = clock.after(delayMs, async () => {
    connection.cancelReconnect = null;
    if (connectId !== live.connectId || !isActive(live)) return;
    const begunAt = clock.now();
    discountSleep(outage, begunAt - dueAt, CLOCK_JUMP_MS);
    try {
      await doConnect(live);
    } catch (error) {
      if (connectId !== live.connectId) return;
      discountSleep(outage, clock.now() - begunAt, LONGEST_ATTEMPT_MS);
      const reason = errorText(error);
      if (isLogged) log('warn', 'Live: Reconnect attempt failed', { sessionId, attempt, error: reason });
      attemptReconnect(live);
    }
  });
}
