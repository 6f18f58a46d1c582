import type { Cancel } from '#shared/clock.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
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

export interface ConnectorOptions {
  handle: string;
  sessionId: string | null;
  resume: RelayResumeState;
}
export type CreateConnector = (platform: LivePlatform, options: ConnectorOptions) => Promise<LiveConnector>;

export interface ConnectionState {
  connector: LiveConnector | null;
  /** Attempts made in the present outage; 0: the next connect is the session's first. */
  attempts: number;
  outageStartedAt: number | null;
  policy: ReconnectPolicy;
  cancelReconnect: Cancel | null;
  /** Streams that ended early and were taken up again since the go-live. */
  earlyEndRetries: number;
  resume: RelayResumeState;
}

export const newConnectionState = (): ConnectionState => ({
  connector: null,
  attempts: 0,
  outageStartedAt: null,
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
  const isReconnect = connection.attempts > 0;
  if (isReconnect) {
    const { attempts, outageStartedAt } = connection;
    const recoveryMs = outageStartedAt === null ? null : deps.clock.now() - outageStartedAt;
    deps.log('info', 'Live: Reconnected', { sessionId, attempts, recoveryMs, resumed: connector.resumed });
  }
  connection.attempts = 0;
  connection.outageStartedAt = null;
  if (!isReconnect) markStreamStarted(live);
  setState(live, 'connected');
  emitConnectionEvent(live, isReconnect ? 'reconnect' : 'connect');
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
    disconnect(live, 'Stream ended');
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

/** Schedules the next attempt of an outage, or gives the session up. */
function attemptReconnect(live: Live, { afterDrop = false } = {}): void {
  const { connection, deps, sessionId } = live;
  const { clock, log } = deps;
  if (!isActive(live)) return;
  const { policy } = connection;
  connection.outageStartedAt ??= clock.now();
  const elapsedMs = clock.now() - connection.outageStartedAt;
  const { attempts } = connection;

  if (attempts >= policy.maxAttempts || elapsedMs >= (policy.maxElapsedMs ?? Number.POSITIVE_INFINITY)) {
    const message = `Connection lost after ${attempts} reconnect attempts`;
    log('warn', 'Live: Reconnect exhausted', { sessionId, attempts, elapsedMs });
    emitConnectionEvent(live, 'error', message);
    cleanup(live);
    return setState(live, 'disconnected', message);
  }

  const attempt = attempts + 1;
  setState(live, 'reconnecting', `Reconnecting (${attempt}/${policy.maxAttempts})...`);
  connection.attempts = attempt;
  connection.connector?.disconnect();
  connection.connector = null;

  const delayMs = waitBefore(attempt, policy, afterDrop, deps.random);
  log('info', 'Live: Reconnect scheduled', { sessionId, attempt, delayMs, elapsedMs });
  const { connectId } = live;
  const dueAt = clock.now() + delayMs;
  connection.cancelReconnect = clock.after(delayMs, async () => {
    connection.cancelReconnect = null;
    if (connectId !== live.connectId || !isActive(live)) return;
    // While the machine slept, nothing was tried: that time is no part of the outage.
    const lateMs = clock.now() - dueAt;
    if (Math.abs(lateMs) > CLOCK_JUMP_MS && connection.outageStartedAt !== null)
      connection.outageStartedAt += lateMs;
    try {
      await doConnect(live);
    } catch (error) {
      if (connectId !== live.connectId) return;
      log('warn', 'Live: Reconnect attempt failed', { sessionId, attempt, error: errorText(error) });
      attemptReconnect(live);
    }
  });
}
