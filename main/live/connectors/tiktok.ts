import WebSocket from 'ws';
import type { Cancel, Clock } from '#shared/clock.ts';
import { wait } from '#shared/clock.ts';
import { LIVE_CAPABILITIES } from '#shared/live/platforms.ts';
import { LIVE_FAILURES } from '#shared/live/status-lines.ts';
import type { Log } from '#shared/log.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import { withMembers } from '../../service/with-members.ts';
import type { LiveConnector, ReconnectPolicy } from './connector.ts';
import { CONNECTION_CANCELLED, ConnectorEmitter, RELAY_RECONNECT_POLICY } from './connector.ts';
import { ConnectFailure } from './failure-lines.ts';
import { classifyConnectError, classifySocketError, extractErrorDetail } from './relay-errors.ts';
import type { RelayFrame, RelayResumeState } from './relay-frames.ts';
import { noteRelay, noteSequence, parseRelayEvent, resumeHeaders } from './relay-frames.ts';

const EARLY_END_CONNECT_RETRIES = 2;
const EARLY_END_RETRY_DELAY_MS = 3000;
const RELAY_SILENCE_TIMEOUT_MS = 40_000;
const RELAY_LIVENESS_CHECK_MS = 5000;
const TICKET_TIMEOUT_MS = 10_000;
const MAX_FRAME_BYTES = 65_536;
/** The service refused the ticket; a retry changes nothing. */
const FINAL_TICKET_CODES = ['SESSION_NOT_ACTIVE', 'LIVE_HANDLE_REQUIRED', 'UNAUTHORIZED', 'FORBIDDEN'];
const CLOSE_REASONS: ReadonlyMap<string, string> = new Map([
  ['User disconnected', 'user_disconnect'],
  ['Server shutting down', 'server_shutdown'],
  ['Superseded by a new connection', 'superseded'],
  ['Session stopped', 'session_stopped'],
]);

type RelayTicket = { ticket: string; provider: string; connectTimeoutMs?: number };

/** The relay ended the stream before it was ready, and says that it may come back. */
class EarlyEndError extends Error {}

const connectTimeout = ({ connectTimeoutMs: given, provider }: RelayTicket): number => {
  if (given !== undefined && Number.isInteger(given) && given >= 20_000 && given <= 60_000) return given;
  return provider === 'kvr' ? 45_000 : 20_000;
};

const relayUrl = (apiBaseUrl: string): string => {
  const url = new URL('/ws/live', apiBaseUrl);
  url.protocol = url.protocol === 'https:' ? 'wss:' : 'ws:';
  return url.href;
};

export interface TikTokConnectorOptions {
  handle: string;
  sessionId: string | null;
  /** Shared by all connectors of one live session. */
  resume: RelayResumeState;
  service: Pick<ServiceClient, 'post' | 'API_BASE_URL'>;
  clock: Clock;
  log: Log;
}

/** One relay socket and what is known about it. */
interface RelaySocket {
  socket: WebSocket;
  ready: boolean;
  openedAt: number;
  lastMessageAt: number | null;
  lastPingAt: number | null;
  /** Settles the attempt; only the first call counts. */
  succeed(): void;
  failWith(error: Error): void;
}

/** TikTok LIVE through the service's relay. */
export class TikTokLiveConnector implements LiveConnector {
  readonly platform = 'tiktok';
  readonly capabilities = LIVE_CAPABILITIES.tiktok;
  reconnectPolicy?: ReconnectPolicy;
  resumed = false;

  private readonly events = new ConnectorEmitter();
  private current: RelaySocket | null = null;
  private stopWatching: Cancel = () => {};
  /** `disconnect` was called. */
  private stopped = false;
  /** The stream is over, or was refused. */
  private terminal = false;
  private generation = 0;

  constructor(private readonly options: TikTokConnectorOptions) {}

  on: LiveConnector['on'] = (event, handler) => this.events.on(event, handler);
  removeAllListeners = (): void => this.events.removeAllListeners();
  classifyError = classifyConnectError;

  async connect(): Promise<void> {
    const { handle, sessionId, clock, log } = this.options;
    if (!handle || !sessionId) throw new Error('Streaming session is missing');
    const generation = ++this.generation;
    this.stopped = false;
    this.terminal = false;

    for (let retries = 0; ; retries++) {
      try {
        return await this.connectOnce(sessionId, generation);
      } catch (error) {
        if (!(error instanceof EarlyEndError)) throw error;
        if (this.overtaken(generation)) throw new Error(CONNECTION_CANCELLED);
        if (retries >= EARLY_END_CONNECT_RETRIES) {
          this.terminal = true;
          this.events.emit('end', undefined);
          throw error;
        }
        log('info', 'Live: Early stream end before readiness; retrying the same session', {
          sessionId,
          attempt: retries + 1,
          delayMs: EARLY_END_RETRY_DELAY_MS,
        });
        await wait(clock, EARLY_END_RETRY_DELAY_MS);
        if (this.overtaken(generation)) throw new Error(CONNECTION_CANCELLED);
      }
    }
  }

  disconnect(): void {
    this.stopWatching();
    this.generation += 1;
    this.stopped = true;
    this.current?.socket.close(1000, 'User disconnected');
    this.current?.failWith(new Error(CONNECTION_CANCELLED));
    this.current = null;
  }

  private overtaken = (generation: number): boolean => this.stopped || generation !== this.generation;

  private async connectOnce(sessionId: string, generation: number): Promise<void> {
    const { service } = this.options;
    const path = `/api/sessions/${encodeURIComponent(sessionId)}/live-relay-ticket`;
    const answer = withMembers(
      ['ticket'],
      await service.post<RelayTicket>(path, {}, { timeoutMs: TICKET_TIMEOUT_MS }),
    );
    if (this.overtaken(generation)) throw new Error(CONNECTION_CANCELLED);
    if (!answer.ok) {
      if (FINAL_TICKET_CODES.includes(answer.code)) {
        this.terminal = true;
        this.events.emit('fatal', answer.message);
      }
      if (answer.code === 'NETWORK_ERROR')
        throw new ConnectFailure(answer.message, LIVE_FAILURES.checkInternet);
      throw new Error(answer.message);
    }
    this.reconnectPolicy = RELAY_RECONNECT_POLICY;
    await this.openSocket(answer.data);
  }

  private openSocket(ticket: RelayTicket): Promise<void> {
    const { service, resume, sessionId, clock, log } = this.options;
    const timeoutMs = connectTimeout(ticket);
    return new Promise((resolve, reject) => {
      const socket = new WebSocket(relayUrl(service.API_BASE_URL), {
        headers: { Authorization: `Bearer ${ticket.ticket}`, ...resumeHeaders(resume) },
        maxPayload: MAX_FRAME_BYTES,
        // An "end" in the same packet as "ready" would be handled before the session has noted the connection.
        allowSynchronousEvents: false,
      });
      const cancelTimeout = clock.after(timeoutMs, () => {
        log('warn', 'Live: Relay connection timed out', { sessionId, timeoutMs });
        relay.failWith(new Error(LIVE_FAILURES.timedOut));
        socket.close();
      });
      const relay: RelaySocket = {
        socket,
        ready: false,
        openedAt: clock.now(),
        lastMessageAt: null,
        lastPingAt: null,
        succeed() {
          cancelTimeout();
          resolve();
        },
        failWith(error) {
          cancelTimeout();
          reject(error);
        },
      };
      this.current = relay;
      socket.on('message', (data, isBinary) => {
        relay.lastMessageAt = clock.now();
        const frame = isBinary ? null : parseRelayEvent(data.toString());
        if (frame && !this.stopped && !this.terminal) this.receive(relay, frame);
      });
      socket.on('ping', () => {
        relay.lastPingAt = clock.now();
      });
      socket.on('close', (code, reason) => this.closed(relay, code, reason.toString()));
      socket.on('error', (error) => this.failed(relay, error));
    });
  }

  private receive(relay: RelaySocket, frame: RelayFrame): void {
    const { resume } = this.options;
    if (frame.type === 'event') {
      this.events.emit(frame.event, frame.payload as never);
      noteSequence(resume, frame.sequence);
    } else if (frame.type === 'ready') {
      relay.ready = true;
      noteRelay(resume, frame.relayId);
      this.resumed = frame.resumed === true;
      this.watch(relay);
      relay.succeed();
    } else if (frame.type === 'ended') {
      this.ended(relay, frame.message, frame.retryable === true);
    } else {
      this.refused(relay, frame.message, frame.retryable === true);
    }
  }

  private ended(relay: RelaySocket, message: string, retryable: boolean): void {
    const line = classifyConnectError(message);
    if (!relay.ready && retryable) return relay.failWith(new EarlyEndError(line));
    this.terminal = true;
    relay.failWith(new Error(line));
    this.events.emit('end', retryable ? { retryable } : undefined);
  }

  private refused(relay: RelaySocket, message: string, retryable: boolean): void {
    if (retryable && relay.ready) return this.events.emit('error', new Error(message));
    relay.failWith(new Error(classifyConnectError(message)));
    if (retryable) return;
    this.terminal = true;
    this.events.emit('fatal', message);
  }

  private closed(relay: RelaySocket, code: number, reason: string): void {
    const { sessionId, clock, log } = this.options;
    const now = clock.now();
    const age = (at: number | null) => (at === null ? null : now - at);
    log('info', 'Live: Relay socket closed', {
      sessionId,
      code,
      reasonCategory: CLOSE_REASONS.get(reason) ?? 'unrecognized',
      intentional: this.stopped,
      terminal: this.terminal,
      ready: relay.ready,
      durationMs: now - relay.openedAt,
      lastMessageAgeMs: age(relay.lastMessageAt),
      lastServerPingAgeMs: age(relay.lastPingAt),
    });
    relay.failWith(new Error(reason ? classifyConnectError(reason) : LIVE_FAILURES.checkInternet));
    // A socket that was given up already isn't the current one any more, and has nothing to report.
    if (this.current !== relay) return;
    this.current = null;
    this.stopWatching();
    if (relay.ready && !this.terminal) this.events.emit('dropped', undefined);
  }

  private failed(relay: RelaySocket, error: Error): void {
    const over = this.stopped || this.terminal;
    const detail = extractErrorDetail(error);
    if (!relay.ready) relay.failWith(new Error(over ? CONNECTION_CANCELLED : classifySocketError(detail)));
    else if (!over) this.events.emit('error', new Error(detail));
  }

  /** A stalled path never reports a close, so silence ends the connection. */
  private watch(relay: RelaySocket): void {
    const { sessionId, clock, log } = this.options;
    this.stopWatching();
    const readyAt = clock.now();
    this.stopWatching = clock.every(RELAY_LIVENESS_CHECK_MS, () => {
      if (this.stopped || this.terminal || this.current !== relay) return this.stopWatching();
      const now = clock.now();
      const silentMs = now - Math.max(relay.lastMessageAt ?? readyAt, relay.lastPingAt ?? readyAt);
      // The clock was set back: the silence counts from now.
      if (silentMs < 0) {
        relay.lastMessageAt = now;
        relay.lastPingAt = now;
      }
      if (silentMs < RELAY_SILENCE_TIMEOUT_MS) return;
      this.stopWatching();
      log('warn', 'Live: Relay socket silent; dropping it to reconnect', { sessionId, silentMs });
      this.current = null;
      relay.socket.terminate();
      this.events.emit('dropped', undefined);
    });
  }
}
