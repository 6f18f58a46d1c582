/*
 * Answers requests with the first page that matches and has something to say. The route strings
 * are split once, when the handler is made; after that each request is recorded, may run into a
 * fault, is matched in the order of the list, and is written out with its headers. The fault comes
 * before the pages, so a refused request never reaches one. The check for foreign callers comes
 * after them, because only the answer tells whether it is shared.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { text } from 'node:stream/consumers';
import type { Fault } from './faults.ts';
import type { SeenRequest } from './http.ts';
import { isForeign, recordOf, splitTarget } from './http.ts';
import { misbehave } from './misbehave.ts';
import type { Service } from './service.ts';

export interface PageCall {
  service: Service;
  /** The named segments, decoded; "*" is the rest of the path. */
  params: Record<string, string>;
  query: URLSearchParams;
  request: IncomingMessage;
  readText(): Promise<string>;
}

export interface PageAnswer {
  status?: number;
  type: string;
  body: string | Uint8Array;
  headers?: Record<string, string>;
  /** Files may be used by every page; everything else only by the service's own. */
  shared?: boolean;
}

export interface Page {
  /** "GET /files/:id/:name", "GET /play/:gameKey/*" */
  at: string;
  answer(call: PageCall): PageAnswer | null | Promise<PageAnswer | null>;
}

/**
 * Tested on decoded segments, so "a%2Fb" is turned away too: its slash would otherwise look like a
 * border between segments once "*" is joined.
 */
const isClimbing = (segment: string) => segment === '.' || segment === '..' || /[/\\\0]/.test(segment);

function matchPath(expected: readonly string[], actual: readonly string[]): Record<string, string> | null {
  const rest = expected.at(-1) === '*';
  const named = rest ? expected.slice(0, -1) : expected;
  if (rest ? actual.length < named.length : actual.length !== named.length) return null;
  const params: Record<string, string> = rest ? { '*': actual.slice(named.length).join('/') } : {};
  for (const [index, name] of named.entries()) {
    const segment = actual[index] ?? '';
    if (name.startsWith(':')) params[name.slice(1)] = segment;
    else if (name !== segment) return null;
  }
  return params;
}

function segmentsOf(path: string): string[] | null {
  try {
    // Splitting comes before decoding, so an encoded slash can't add a segment. A malformed escape
    // makes the decoding throw, which ends as null and so as a 404.
    const segments = path.split('/').slice(1).map(decodeURIComponent);
    return segments.some(isClimbing) ? null : segments;
  } catch {
    return null;
  }
}

/** Blank, as a replaced link may still be open on stream. With no body at all, browsers show an error page of their own. */
const NOT_FOUND: PageAnswer = { status: 404, type: 'text/html; charset=utf-8', body: '<!doctype html>' };

/** These spoil the real file instead of taking its place. */
const SPOILED: readonly Fault['body'][] = ['cut', 'stall', 'wrong-digest'];

function spoil(response: ServerResponse, bytes: Buffer, how: Fault['body']): void {
  if (how === 'wrong-digest') {
    // Flipping one bit keeps the length, so the announced content-length still fits and only the
    // content differs.
    const last = bytes.length - 1;
    bytes[last] = (bytes[last] ?? 0) ^ 1;
    response.end(bytes);
    return;
  }
  // The header has promised the full length, so the browser waits for the other half. "cut" drops
  // the connection once the first half is written; "stall" leaves it open.
  response.write(bytes.subarray(0, bytes.length / 2), () => {
    if (how === 'cut') response.destroy();
  });
}

/** Answers what isn't below /api: files, pictures, and pages that a browser shows. */
export function createPages(service: Service, pages: readonly Page[], seen: (request: SeenRequest) => void) {
  const compiled = pages.map((page) => {
    const [method = '', path = ''] = page.at.split(' ');
    return { page, method, segments: path.split('/').slice(1) };
  });

  async function find(request: IncomingMessage): Promise<PageAnswer | null> {
    const { path, query } = splitTarget(request);
    const actual = segmentsOf(path);
    // HEAD is matched as GET and gets the same headers; the body is dropped at the very end.
    const method = request.method === 'HEAD' ? 'GET' : request.method;
    if (!actual) return null;
    for (const candidate of compiled) {
      const params = candidate.method === method && matchPath(candidate.segments, actual);
      if (!params) continue;
      const answer = await candidate.page.answer({
        service,
        params,
        query: new URLSearchParams(query),
        request,
        readText: () => text(request),
      });
      // A page that answers null passes the request on to the next match.
      if (answer) return answer;
    }
    return null;
  }

  return async (request: IncomingMessage, response: ServerResponse): Promise<void> => {
    seen(recordOf(request, service.clock.now()));
    const fault = service.faults.take(`${request.method} ${splitTarget(request).path}`);
    const spoiled = fault?.body && SPOILED.includes(fault.body) ? fault.body : null;
    // A fault that spoils the body must wait for the real answer, so it is taken out here and
    // `misbehave` sees only the rest.
    const refused = fault && { ...fault, ...(spoiled && { body: undefined }) };
    if (refused && (await misbehave(service.clock, response, refused))) return;
    let answer = await find(request).catch((error): PageAnswer => {
      console.error('local service:', error);
      return { status: 500, type: 'text/plain; charset=utf-8', body: 'Something went wrong on our side.' };
    });
    answer ??= NOT_FOUND;
    if (!answer.shared && isForeign(service, request))
      answer = { status: 403, type: 'text/plain; charset=utf-8', body: 'Forbidden' };
    const { status = 200, type, body, headers, shared } = answer;
    // The length counts bytes, not characters: "é" is one character and two bytes.
    response.writeHead(status, {
      'content-type': type,
      'content-length': Buffer.byteLength(body),
      'x-content-type-options': 'nosniff',
      ...(shared && { 'access-control-allow-origin': '*' }),
      ...headers,
    });
    if (request.method === 'HEAD') response.end();
    else if (spoiled) spoil(response, Buffer.from(body), spoiled);
    else response.end(body);
  };
}
