/*
 * Answers HTTP upgrade requests on the raw socket. Injected faults come first, then the check for
 * foreign callers, then the event sockets of stream pages, and last the live relay. A request that
 * fits none of these is refused with a plain HTTP response.
 */
import type { IncomingMessage } from 'node:http';
import { STATUS_CODES } from 'node:http';
import type { Duplex } from 'node:stream';
import { wait } from '#shared/clock.ts';
import { statusOfCode } from './errors.ts';
import { isForeign, splitTarget } from './http.ts';
import { findLink } from './links.ts';
import type { Service } from './service.ts';
import { streamStateOf } from './stream-states.ts';

const STREAM_EVENTS = /^\/stream\/([^/]+)\/([^/]+)\/events$/;

function refuseUpgrade(socket: Duplex, status: number): void {
  // An upgrade comes without a response object, so the head is written by hand; the blank line
  // ends it.
  socket.end(`HTTP/1.1 ${status} ${STATUS_CODES[status]}\r\nConnection: close\r\nContent-Length: 0\r\n\r\n`);
}

/** Lets a socket through to the live relay, when it has a ticket, or to the events of a stream page. */
export async function upgrade(service: Service, request: IncomingMessage, socket: Duplex, head: Buffer) {
  // A caller that gives up isn't an error of the service.
  socket.on('error', () => socket.destroy());
  const { path } = splitTarget(request);
  const fault = service.faults.take(`GET ${path}`);
  if (fault?.delayMs) await wait(service.clock, fault.delayMs);
  // The socket stays open without an answer, so the caller is left waiting.
  if (fault?.hang) return;
  if (fault?.drop) return void socket.destroy();
  if (fault?.code || fault?.status) {
    // An explicit status wins over the one derived from the code.
    return refuseUpgrade(socket, fault.status ?? statusOfCode(fault.code ?? ''));
  }
  if (isForeign(service, request)) return refuseUpgrade(socket, 403);
  const [, page = '', secret = ''] = STREAM_EVENTS.exec(path) ?? [];
  const found = findLink(service, page, secret);
  if (found) {
    const source = { service, ...found };
    // The callback runs for every message to the page, so each one is derived afresh from what was
    // posted.
    return service.streams.accept(request, socket, head, secret, (posted) => streamStateOf(source, posted));
  }
  if (path !== '/ws/live') return refuseUpgrade(socket, 404);
  if (!service.relay.accept(request, socket, head)) refuseUpgrade(socket, 401);
}
