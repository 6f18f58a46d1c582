/*
 * Plays the server's side of Twitch's event sockets. `accept` gives a socket a session id and
 * welcomes it, `subscribe` ties a topic to such a session, and `notify` and `revoke` send to the
 * sessions of the matching subscriptions. When a socket closes, its session and subscriptions go
 * together. The class only holds `troubles`; whoever answers the subscription requests has to act
 * on them.
 */
import { randomUUID } from 'node:crypto';
import type { WebSocket } from 'ws';
import type { Clock } from '#shared/clock.ts';

const KEEPALIVE_S = 10;

interface Subscription {
  id: string;
  status: string;
  type: string;
  version: string;
  condition: Record<string, string>;
  transport: { method: 'websocket'; session_id: string; connected_at: string };
  created_at: string;
  cost: number;
}

/** The sockets over which a channel's events are sent, and what each has asked for. */
export class TwitchEventSockets {
  /** False closes every new socket before its welcome; "silent" keeps it waiting. */
  welcoming: boolean | 'silent' = true;
  /** Topics whose subscriptions fail with a status, are never answered, or lose their answer. */
  readonly troubles = new Map<string, number | 'silent' | 'lost'>();
  /** Sockets that were ever opened. */
  opened = 0;
  private readonly sessions = new Map<string, WebSocket>();
  private subscriptions: Subscription[] = [];

  constructor(private readonly clock: Clock) {}

  get open(): number {
    return this.sessions.size;
  }

  get topics(): string[] {
    return this.subscriptions.map(({ type }) => type);
  }

  accept(socket: WebSocket): void {
    // Counted before `welcoming` is looked at, so rejected and silent sockets are included.
    this.opened += 1;
    if (!this.welcoming) return socket.close(4000, 'internal server error');
    // Such a socket gets no session: `open` doesn't count it, no keepalive reaches it, and neither
    // `tellAll` nor `cut` touches it.
    if (this.welcoming === 'silent') return;
    const id = randomUUID();
    this.sessions.set(id, socket);
    // Sent as often as the timeout announced in the welcome, and stopped on close, or the timer
    // would go on writing to a dead socket.
    const stop = this.clock.every(KEEPALIVE_S * 1000, () => this.send(socket, 'session_keepalive', {}));
    socket.on('close', () => {
      stop();
      this.sessions.delete(id);
      this.subscriptions = this.subscriptions.filter(({ transport }) => transport.session_id !== id);
    });
    const session = {
      id,
      status: 'connected',
      connected_at: this.time(),
      keepalive_timeout_seconds: KEEPALIVE_S,
      reconnect_url: null,
    };
    // The session is registered before the client learns its id, so a subscription sent right
    // after the welcome finds it.
    this.send(socket, 'session_welcome', { session });
  }

  has({ type, transport }: Subscription): boolean {
    // Only type and session are compared. The same type with another version or condition still
    // counts as present.
    return this.subscriptions.some(
      (present) => present.type === type && present.transport.session_id === transport.session_id,
    );
  }

  /** Null for a session that isn't there. */
  subscribe({ type, version, condition, transport }: Subscription): object | null {
    if (!this.sessions.has(transport.session_id)) return null;
    const created_at = this.time();
    // The fields are picked one by one, so id, status, cost and times come from here, whatever the
    // request said.
    const subscription: Subscription = {
      id: randomUUID(),
      status: 'enabled',
      type,
      version,
      condition,
      transport: { ...transport, connected_at: created_at },
      created_at,
      cost: 0,
    };
    this.subscriptions.push(subscription);
    return { data: [subscription], total: this.subscriptions.length, total_cost: 0, max_total_cost: 10 };
  }

  notify(type: string, event: object): void {
    for (const subscription of this.subscriptions) {
      // A type subscribed to in two sessions is sent to both, each with its own subscription.
      if (subscription.type === type) this.tell(subscription, 'notification', { subscription, event });
    }
  }

  /** Takes subscriptions away; all of them, when no type is given. */
  revoke(status: string, type?: string): void {
    // The matches are collected first, taken off the list and only then told, each with a copy
    // that carries the new status.
    const revoked = this.subscriptions.filter((subscription) => !type || subscription.type === type);
    this.subscriptions = this.subscriptions.filter((subscription) => !revoked.includes(subscription));
    for (const subscription of revoked) {
      this.tell(subscription, 'revocation', { subscription: { ...subscription, status } });
    }
  }

  /** A frame as it stands, to everybody who listens. */
  tellAll(frame: string): void {
    // Bypasses `send`, so the frame gets no metadata and needn't even be valid JSON.
    for (const socket of this.sessions.values()) socket.send(frame);
  }

  cut(): void {
    // Drops the connections without a closing handshake; the close listeners then clear up
    // sessions and subscriptions.
    for (const socket of this.sessions.values()) socket.terminate();
  }

  private time = (): string => new Date(this.clock.now()).toISOString();

  private tell({ type, version, transport }: Subscription, kind: string, payload: object): void {
    const socket = this.sessions.get(transport.session_id);
    // Nothing is sent when the session has gone.
    if (socket) this.send(socket, kind, payload, { subscription_type: type, subscription_version: version });
  }

  private send(socket: WebSocket, message_type: string, payload: object, more: object = {}): void {
    // Each message gets a fresh id, even when the same event goes to several subscriptions.
    const metadata = { message_id: randomUUID(), message_type, message_timestamp: this.time(), ...more };
    socket.send(JSON.stringify({ metadata, payload }));
  }
}
