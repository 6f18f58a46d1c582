import { randomUUID } from 'node:crypto';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { CodedError, errorText } from '#shared/result.ts';
import { accountOfToken } from './accounts.ts';
import { notFound, refuse, statusOfCode } from './errors.ts';
import type { Fault } from './faults.ts';
import type { Route } from './routes/route.ts';
import type { Service } from './service.ts';

const JSON_LIMIT = 2 * 1024 * 1024;
const COOKIE = 'dn_session';
const ID = /^[A-Za-z0-9][A-Za-z0-9._-]{0,63}$/;

export interface SeenRequest {
  method: string;
  path: string;
  body: unknown;
  requestId: string | undefined;
  at: number;
}

interface Compiled {
  route: Route;
  method: string;
  segments: string[];
}

/** Fixed names come before `:id`, in whatever order the routes were written. */
export function compileRoutes(routes: readonly Route[]): Compiled[] {
  return routes
    .map((route) => {
      const [method = '', path = ''] = route.at.split(' ');
      return { route, method, segments: path.split('/').slice(1) };
    })
    .sort((a, b) => Number(a.route.at.includes(':')) - Number(b.route.at.includes(':')));
}

function findRoute(routes: readonly Compiled[], method: string, segments: readonly string[]) {
  for (const candidate of routes) {
    if (candidate.method !== method || candidate.segments.length !== segments.length) continue;
    const params: Record<string, string> = {};
    const fits = candidate.segments.every((expected, index) => {
      const actual = segments[index] ?? '';
      if (!expected.startsWith(':')) return expected === actual;
      params[expected.slice(1)] = actual;
      return ID.test(actual);
    });
    if (fits) return { route: candidate.route, params };
  }
  return null;
}

async function readBody(request: IncomingMessage): Promise<unknown> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request as AsyncIterable<Buffer>) {
    size += chunk.length;
    if (size > JSON_LIMIT) refuse('FILE_TOO_LARGE', 'This request is too large.');
    chunks.push(chunk);
  }
  if (!size) return {};
  try {
    return JSON.parse(Buffer.concat(chunks).toString('utf8'));
  } catch {
    return refuse('VALIDATION_ERROR', "This request isn't valid JSON.");
  }
}

const tokenOf = (request: IncomingMessage): string | null =>
  new RegExp(`(?:^|;\\s*)${COOKIE}=([^;]+)`).exec(request.headers.cookie ?? '')?.[1] ?? null;

function decodeSegment(segment: string): string {
  try {
    return decodeURIComponent(segment);
  } catch {
    return notFound();
  }
}

/** Only the application itself may ask: a web page elsewhere has another origin, a rebound name another host. */
function checkSender(service: Service, { headers }: IncomingMessage): void {
  const own = new URL(service.origin);
  const foreign =
    headers.host !== own.host || (headers.origin !== undefined && headers.origin !== service.origin);
  if (foreign) refuse('FORBIDDEN', 'This address only answers the application.');
}

function sendJson(response: ServerResponse, status: number, body: unknown): void {
  response.writeHead(status, { 'content-type': 'application/json', 'cache-control': 'no-store' });
  response.end(JSON.stringify(body));
}

/** Carries out an ordered fault; true when the call has been answered (or never will be). */
async function misbehave(service: Service, response: ServerResponse, fault: Fault): Promise<boolean> {
  if (fault.delayMs) await new Promise<void>((resolve) => service.clock.after(fault.delayMs ?? 0, resolve));
  if (fault.hang) return true;
  if (fault.drop) {
    response.destroy();
    return true;
  }
  if (fault.retryAfter) response.setHeader('retry-after', String(fault.retryAfter));
  if (fault.body === 'html') {
    response.writeHead(fault.status ?? 502, 'Bad Gateway', { 'content-type': 'text/html' });
    response.end('<!doctype html><title>502 Bad Gateway</title><h1>502 Bad Gateway</h1>');
  } else if (fault.body === 'text') {
    response.writeHead(fault.status ?? 200, { 'content-type': 'text/plain' });
    response.end('OK');
  } else if (fault.body === 'cut' || fault.body === 'stall') {
    response.writeHead(fault.status ?? 200, { 'content-type': 'application/json' });
    response.write('{"ok":true,"data":{"ga');
    if (fault.body === 'cut') response.end();
  } else if (fault.body === 'no-data') {
    sendJson(response, fault.status ?? 200, { ok: true });
  } else if (fault.code) {
    const error = { code: fault.code, message: 'This was ordered by a test.' };
    sendJson(response, fault.status ?? statusOfCode(fault.code), { ok: false, error });
  } else if (fault.data !== undefined) {
    sendJson(response, fault.status ?? 200, { ok: true, data: fault.data });
  } else return false;
  return true;
}

/** Answers everything below /api. */
export function createApi(service: Service, routes: readonly Route[], seen: (request: SeenRequest) => void) {
  const compiled = compileRoutes(routes);

  async function answer(request: IncomingMessage, response: ServerResponse, url: URL): Promise<unknown> {
    checkSender(service, request);
    const method = request.method ?? 'GET';
    const segments = url.pathname.slice('/api/'.length).split('/').map(decodeSegment);
    const found = findRoute(compiled, method, segments) ?? refuse('NOT_FOUND', 'There is nothing here.');
    const received = await readBody(request);
    const requestId = request.headers['x-request-id'];
    seen({
      method,
      path: url.pathname + url.search,
      body: received,
      requestId: String(requestId ?? ''),
      at: service.clock.now(),
    });

    const token = tokenOf(request);
    const account = token ? accountOfToken(service.store, token, service.clock.now()) : undefined;
    if (!found.route.open && !account) refuse('UNAUTHORIZED', 'Please log in again.');

    const parsed = found.route.body?.safeParse(received);
    if (parsed && !parsed.success) {
      refuse('VALIDATION_ERROR', parsed.error.issues[0]?.message ?? 'This request is not valid.');
    }
    const data = await found.route.answer({
      service,
      account: account as NonNullable<typeof account>,
      params: found.params,
      query: url.searchParams,
      body: parsed?.data,
      request,
      token,
      setToken(value, maxAge = 0) {
        const attributes = `Path=/; HttpOnly; SameSite=Lax; Max-Age=${value ? maxAge : 0}`;
        response.setHeader('set-cookie', `${COOKIE}=${value ?? ''}; ${attributes}`);
      },
    });
    // An answer promises that the change survives a crash.
    await service.store.settle();
    return data ?? { success: true };
  }

  return async (request: IncomingMessage, response: ServerResponse): Promise<void> => {
    const url = new URL(request.url ?? '/', service.origin);
    const fault = service.faults.take(`${request.method} ${url.pathname}`);
    if (fault && (await misbehave(service, response, fault))) return;
    try {
      sendJson(response, 200, { ok: true, data: await answer(request, response, url) });
    } catch (error) {
      const known = error instanceof CodedError;
      const code = known ? error.code : 'INTERNAL_ERROR';
      if (!known) console.error(`local service, ${randomUUID()}:`, error);
      const message = known ? errorText(error) : 'Something went wrong on our side.';
      sendJson(response, statusOfCode(code), { ok: false, error: { code, message } });
    }
  };
}
