import { randomBytes } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import type { WebSocket } from 'ws';
import { WebSocketServer } from 'ws';
import type { Clock } from '#shared/clock.ts';
import type { StreamingSession } from '../sessions.ts';
import type { RelayEvent } from './stream.ts';
import { frame, MAX_FRAME_BYTES, RelayStream } from './stream.ts';

const TICKET_MS = 30_000;
const PING_MS = 10_000;
const SILENCE_MS = 40_000;
const RESUME_MS = 120_000;
const GOODBYE_MS = 1000;

/** What a test wants to happen to the connection, or to the next one while there is none. */
export type RelayOrder =
  { type: 'silence' } | { type: 'ended' | 'fatal'; message: string; retryable: boolean };

export interface RelayOptions {
  clock: Clock;
  session(id: string): StreamingSession | undefined;
  /** A streaming session has started and not connected yet. */
  isAnybodyComing(): boolean;
  mayResume(session: StreamingSession): boolean;
  /** A new stream begins to flow; the returned function ends what was started for it. */
  onBegin(stream: RelayStream, session: StreamingSession): () => void;
}

interface Running {
  stream: RelayStream;
  session: StreamingSession;
  end(): void;
}

export class Relay {
  private readonly server = new WebSocketServer({ noServer: true, maxPayload: MAX_FRAME_BYTES });
  private readonly tickets = new Map<string, { sessionId: string; expiresAt: number }>();
  private readonly running = new Map<string, Running>();
  private readonly silent = new WeakSet<WebSocket>();
  private orders: RelayOrder[] = [];
  private early: [RelayEvent, unknown][] = [];

  constructor(private readonly options: RelayOptions) {}

  ticket(session: StreamingSession): string {
    const ticket = randomBytes(24).toString('base64url');
    const now = this.options.clock.now();
    for (const [other, { expiresAt }] of this.tickets) if (expiresAt <= now) this.tickets.delete(other);
    this.tickets.set(ticket, { sessionId: session.id, expiresAt: now + TICKET_MS });
    return ticket;
  }

  /** Takes over an upgrade; false when its ticket isn't good, or isn't good any more. */
  accept(request: IncomingMessage, socket: Duplex, head: Buffer): boolean {
    const bearer = /^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1] ?? '';
    const ticket = this.tickets.get(bearer);
    this.tickets.delete(bearer);
    const session = ticket && this.options.session(ticket.sessionId);
    if (!session || session.status === 'stopped' || ticket.expiresAt <= this.options.clock.now())
      return false;
    const position = String(request.headers['x-relay-resume'] ?? '');
    this.server.handleUpgrade(request, socket, head, (connection) =>
      this.open(connection, session, position),
    );
    return true;
  }

  /** Sends to whoever is live, was a moment ago and may come back, or is about to be. */
  send(event: RelayEvent, payload: unknown): void {
    if (!this.running.size) {
      if (!this.options.isAnybodyComing()) throw new Error('Nobody is live');
      this.early.push([event, payload]);
    }
    for (const { stream } of this.running.values()) stream.send(event, payload);
  }

  order(order: RelayOrder): void {
    const connected = [...this.running.values()].filter(({ stream }) => stream.socket);
    if (!connected.length) this.orders.push(order);
    for (const { stream, session } of connected) this.carryOut(order, stream.socket as WebSocket, session);
  }

  /** Loses every connection, as a network does: without a word. */
  cut(): void {
    for (const connection of this.server.clients) connection.terminate();
  }

  endSession(sessionId: string): void {
    this.forget(sessionId)?.close(1000, 'Session stopped');
  }

  async close(): Promise<void> {
    for (const sessionId of [...this.running.keys()]) {
      this.forget(sessionId)?.close(1001, 'Server shutting down');
    }
    const impatient = setTimeout(() => this.cut(), GOODBYE_MS);
    const goodbyes = [...this.server.clients].map(
      (client) => new Promise((done) => client.once('close', done)),
    );
    await Promise.all(goodbyes);
    clearTimeout(impatient);
  }

  private open(connection: WebSocket, session: StreamingSession, position: string): void {
    connection.on('error', () => connection.terminate());
    this.keepAlive(connection, session);
    const order = this.orders.shift();
    if (order) return this.carryOut(order, connection, session);

    const resumed = this.resume(session, position);
    const older = resumed ? resumed.stream.socket : this.forget(session.id);
    const stream = resumed?.stream ?? this.begin(session);
    stream.expiry();
    stream.socket = connection;
    older?.close(4000, 'Superseded by a new connection');
    connection.on('close', (code) => {
      if (stream.socket !== connection) return;
      // Whoever says goodbye doesn't come back to this stream.
      if (code === 1000) this.forget(session.id);
      else this.lose(stream, session);
    });
    connection.send(frame('ready', { relayId: stream.id, resumed: resumed !== null }));
    for (const text of resumed?.missed ?? []) connection.send(text);
    for (const [event, payload] of this.early.splice(0)) stream.send(event, payload);
  }

  private begin(session: StreamingSession): RelayStream {
    const stream = new RelayStream();
    this.running.set(session.id, { stream, session, end: this.options.onBegin(stream, session) });
    return stream;
  }

  private resume(session: StreamingSession, position: string) {
    const stream = this.running.get(session.id)?.stream;
    const [, relayId, sequence] = /^(.+)\.(\d+)$/.exec(position) ?? [];
    if (!stream || stream.id !== relayId || !this.options.mayResume(session)) return null;
    const missed = stream.after(Number(sequence));
    return missed && { stream, missed };
  }

  private lose(stream: RelayStream, session: StreamingSession): void {
    stream.socket = null;
    if (!this.options.mayResume(session)) this.forget(session.id);
    else stream.expiry = this.options.clock.after(RESUME_MS, () => this.forget(session.id));
  }

  /** Ends a session's stream and returns the connection that it had. */
  private forget(sessionId: string): WebSocket | null {
    const running = this.running.get(sessionId);
    if (!running) return null;
    this.running.delete(sessionId);
    running.end();
    running.stream.expiry();
    const { socket } = running.stream;
    running.stream.socket = null;
    return socket;
  }

  private carryOut(order: RelayOrder, connection: WebSocket, session: StreamingSession): void {
    if (order.type === 'silence') {
      // A stalled path keeps the socket open, takes nothing in and lets nothing out.
      this.silent.add(connection);
      connection.pause();
      const stream = this.running.get(session.id)?.stream;
      if (stream?.socket === connection) this.lose(stream, session);
      return;
    }
    const { type, message, retryable } = order;
    connection.send(frame(type, { message, retryable }));
    this.forget(session.id);
    connection.close(1000, 'Session stopped');
  }

  private keepAlive(connection: WebSocket, session: StreamingSession): void {
    const { clock } = this.options;
    let heardAt = 0;
    const heard = () => {
      heardAt = clock.now();
      session.heardAt = heardAt;
    };
    heard();
    connection.on('pong', heard);
    connection.on('message', heard);
    const stop = clock.every(PING_MS, () => {
      if (this.silent.has(connection)) return;
      if (clock.now() - heardAt >= SILENCE_MS) connection.terminate();
      else connection.ping();
    });
    connection.on('close', stop);
  }
}
