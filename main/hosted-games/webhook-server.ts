import type { IncomingMessage, Server, ServerResponse } from 'node:http';
import { createServer } from 'node:http';
import type { Cancel, Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import type { WebhookLiveEvent } from '#shared/games/hosted-games.ts';
import type { Log } from '#shared/log.ts';
import type { WebhookRoute } from './live-event.ts';
import { buildRoutes, hasName, toLiveEvent } from './live-event.ts';

const LISTEN_AGAIN_MS = 5000;
const LOOPBACK_NAMES = ['localhost', '127.0.0.1', '[::1]'];

export type LiveEventSink = (event: WebhookLiveEvent) => void;
/** "taken": another program has the port. */
export type PortState = 'ours' | 'taken';

/** One hosted game that listens on a port. */
interface Listener {
  routes: ReadonlyMap<string, WebhookRoute>;
  sink: LiveEventSink;
  onPort: (state: PortState) => void;
}

interface Entry {
  server: Server;
  /** Null until the port was bound or found taken. */
  state: PortState | null;
  /** The newest first. */
  listeners: Listener[];
  cancelRetry: Cancel;
}

interface Dependencies {
  log: Log;
  clock?: Clock;
  /** The key that every request must carry; empty: none. */
  readKey?: () => string | undefined;
}

/** Checks the Host header against DNS rebinding, which points another site's name at this machine. */
export function isLoopbackHost(host: string | undefined, port: number): boolean {
  if (!host) return false;
  const colon = host.lastIndexOf(':');
  const hasPort = colon > host.lastIndexOf(']');
  if (hasPort && host.slice(colon + 1) && host.slice(colon + 1) !== String(port)) return false;
  return LOOPBACK_NAMES.includes((hasPort ? host.slice(0, colon) : host).toLowerCase());
}

/** Any page in the streamer's browser can send requests here. The application's own have no Origin header. */
const comesFromPage = ({ host, origin, 'sec-fetch-site': site }: IncomingMessage['headers']): boolean =>
  ['cross-site', 'same-site'].includes(String(site)) || (origin !== undefined && origin !== `http://${host}`);

function answer(response: ServerResponse, status: number, type: string | null, body = ''): void {
  response.writeHead(status, type ? { 'content-type': type } : {});
  response.end(body);
}

/**
 * Hosted games get live events like any game with webhooks: their commands are sent to a local port, where the
 * application itself listens.
 */
export function createWebhookServers({
  log,
  clock = realClock,
  readKey = () => process.env.BRELLIN_WEBHOOK_KEY,
}: Dependencies) {
  const servers = new Map<number, Entry>();
  let hasWarned = false;

  function receive(port: number, key: string | undefined, listeners: () => readonly Listener[]) {
    return (request: IncomingMessage, response: ServerResponse): void => {
      const { headers, url = '' } = request;
      if (!isLoopbackHost(headers.host, port) || comesFromPage(headers)) {
        return answer(response, 403, 'text/plain', 'forbidden');
      }
      const base = `http://127.0.0.1:${port}`;
      if (!URL.canParse(url, base)) return answer(response, 400, null);
      const { pathname, searchParams } = new URL(url, base);
      const listener = listeners().find(({ routes }) => routes.has(pathname));
      const route = listener?.routes.get(pathname);
      if (!listener || !route || (key && searchParams.get('key') !== key)) {
        return answer(response, 404, 'text/plain', 'not found');
      }
      if (!hasWarned && !hasName(searchParams)) {
        hasWarned = true;
        const message =
          '[internal-webhook] neither userName, nickname nor name was given: it is "viewer" then';
        log('warn', message, { path: pathname });
      }
      try {
        listener.sink(toLiveEvent(route, searchParams));
        answer(response, 200, 'application/json', '{"ok":true}');
      } catch {
        answer(response, 500, 'application/json', '{"ok":false}');
      }
    };
  }

  function open(port: number): Entry {
    const listeners: Listener[] = [];
    const server = createServer(receive(port, readKey(), () => listeners));
    const entry: Entry = { server, state: null, listeners, cancelRetry: () => {} };
    const tell = (state: PortState) => {
      entry.state = state;
      for (const { onPort } of listeners) onPort(state);
    };
    const listen = () => server.listen(port, '127.0.0.1');
    let isTold = false;
    server.on('listening', () => tell('ours'));
    server.on('error', ({ message }) => {
      if (!isTold) log('error', `[internal-webhook] port ${port} error: ${message}`);
      isTold = true;
      if (server.listening) return;
      tell('taken');
      // The other program may release the port.
      entry.cancelRetry = clock.after(LISTEN_AGAIN_MS, listen);
    });
    listen();
    servers.set(port, entry);
    return entry;
  }

  function leave(port: number, entry: Entry, listener: Listener): void {
    const index = entry.listeners.indexOf(listener);
    if (index < 0) return;
    entry.listeners.splice(index, 1);
    if (entry.listeners.length) return;
    servers.delete(port);
    entry.cancelRetry();
    entry.server.close(() => {});
  }

  /**
   * Games may share a port. Each gets the events of its own commands; for an address that several have, the newest game
   * wins. Returns a function that stops listening for this game; the last one closes the port.
   */
  function startInternalWebhookServer(
    port: number,
    commands: readonly GameCommand[],
    sink: LiveEventSink,
    onPort: Listener['onPort'] = () => {},
  ): () => void {
    const entry = servers.get(port) ?? open(port);
    const listener: Listener = { routes: buildRoutes(commands), sink, onPort };
    entry.listeners.unshift(listener);
    if (entry.state) onPort(entry.state);
    return function stopInternalWebhookServer() {
      leave(port, entry, listener);
    };
  }

  return {
    startInternalWebhookServer,
    /** Null while no hosted game uses the port. */
    portState: (port: number): PortState | null => servers.get(port)?.state ?? null,
  };
}

export type StartWebhookServer = ReturnType<typeof createWebhookServers>['startInternalWebhookServer'];
