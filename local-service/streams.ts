import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import type { WebSocket } from 'ws';
import { WebSocketServer } from 'ws';
import type { Clock } from '#shared/clock.ts';

export type StreamState = Record<string, unknown>;
/** Makes what a page is sent from what was posted to it. */
type Present = (posted: StreamState) => StreamState;

interface Shown {
  posted: StreamState;
  pages: Map<WebSocket, Present>;
  /** When a page last went away. */
  leftAt?: number;
}

/**
 * What the pages in the broadcasting program show at the moment; every event carries all of it.
 * Web sockets, because a browser keeps only six plain connections to one host, and a stream has more sources.
 */
export class Streams {
  private readonly server = new WebSocketServer({ noServer: true });
  private readonly shown = new Map<string, Shown>();

  private readonly clock: Clock;

  constructor(clock: Clock) {
    this.clock = clock;
  }

  posted(secret: string): StreamState {
    return this.shown.get(secret)?.posted ?? {};
  }

  /** Whether a page listens, and when one last did. */
  source(secret: string): { connected: boolean; lastSeenAt: string | null } {
    const entry = this.shown.get(secret);
    const connected = Boolean(entry?.pages.size);
    const seenAt = connected ? this.clock.now() : entry?.leftAt;
    return { connected, lastSeenAt: seenAt === undefined ? null : new Date(seenAt).toISOString() };
  }

  /** `once` reaches the pages that are open now, and is not kept. */
  update(secret: string, change: StreamState, once?: StreamState): void {
    const entry = this.entry(secret);
    entry.posted = { ...entry.posted, ...change };
    for (const [page, present] of entry.pages)
      page.send(JSON.stringify({ ...present(entry.posted), ...once }));
  }

  /** Takes over an upgrade, and sends the present state first. */
  accept(request: IncomingMessage, socket: Duplex, head: Buffer, secret: string, present: Present): void {
    this.server.handleUpgrade(request, socket, head, (page) => {
      const entry = this.entry(secret);
      entry.pages.set(page, present);
      page.on('error', () => page.terminate());
      page.on('close', () => {
        entry.pages.delete(page);
        entry.leftAt = this.clock.now();
      });
      page.send(JSON.stringify(present(entry.posted)));
    });
  }

  end(secret: string): void {
    for (const page of this.shown.get(secret)?.pages.keys() ?? []) page.terminate();
    this.shown.delete(secret);
  }

  private entry(secret: string): Shown {
    const entry = this.shown.get(secret) ?? { posted: {}, pages: new Map() };
    this.shown.set(secret, entry);
    return entry;
  }
}
