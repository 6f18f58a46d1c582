/*
 * Takes a request below /api from its raw address to a JSON answer. The request is recorded first,
 * then its body is read, an ordered fault may step in, and only then come the checks: host and
 * origin, route, login, body. A refusal at any depth is thrown as a `CodedError` and becomes an
 * answer in the single catch at the end. The helpers for addresses and records are exported, so
 * that other entrances can use the same rules.
 */
import { randomUUID } from 'node:crypto';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { CodedError, errorText } from '#shared/result.ts';
import { accountOfToken } from './accounts.ts';
import { readBody } from './body.ts';
import { notFound, refuse, statusOfCode } from './errors.ts';
import { misbehave, sendJson } from './misbehave.ts';
import type { Route } from './routes/route.ts';
import type { Service } from './service.ts';

const COOKIE = 'dn_session';
/**
 * One to 64 characters, the first a letter or digit. So an empty segment, "..", and anything with
 * a slash can't become a parameter.
 */
const ID = /^[A-Za-z0-9][A-Za-z0-9._-]{0,63}$/;

export interface SeenRequest {
  method: string;
  path: string;
  /** What came, also when it was refused. */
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
function compileRoutes(routes: readonly Route[]): Compiled[] {
  return routes
    .map((route) => {
      const [method = '', path = ''] = route.at.split(' ');
      return { route, method, segments: path.split('/').slice(1) };
    })
    .sort((a, b) => Number(a.route.at.includes(':')) - Number(b.route.at.includes(':')));
}

function findRoute(routes: readonly Compiled[], method: string, segments: readonly string[]) {
  for (const candidate of routes) {
    // The number of segments must agree, so a parameter never spans a slash and a trailing slash
    // makes another path.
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
  return refuse('NOT_FOUND', 'There is nothing here.');
}

/**
 * The name must stand at the start or after a semicolon, so a cookie whose name merely ends in the
 * same letters isn't taken for this one.
 */
const tokenOf = (request: IncomingMessage): string | null =>
  new RegExp(`(?:^|;\\s*)${COOKIE}=([^;]+)`).exec(request.headers.cookie ?? '')?.[1] ?? null;

function decodeSegment(segment: string): string {
  try {
    // Throws on a broken escape such as `%zz`, which is answered as not found instead of as an
    // internal error.
    return decodeURIComponent(segment);
  } catch {
    return notFound();
  }
}

/** Only the application itself may ask: a web page elsewhere has another origin, a rebound name another host. */
export function isForeign(service: Service, { headers }: IncomingMessage): boolean {
  const { host, origin } = new URL(service.origin);
  // The host must always match, port included. A missing origin is let through, since browsers
  // leave that header out of many plain requests.
  return headers.host !== host || (headers.origin !== undefined && headers.origin !== origin);
}

/** Not parsed as an address: that would resolve "..", also an encoded one, before anybody looks at it. */
export function splitTarget({ url = '/' }: IncomingMessage): { path: string; query: string } {
  const mark = url.indexOf('?');
  return mark < 0 ? { path: url, query: '' } : { path: url.slice(0, mark), query: url.slice(mark) };
}

export function recordOf(request: IncomingMessage, at: number): SeenRequest {
  const { path, query } = splitTarget(request);
  const requestId = request.headers['x-request-id']?.toString();
  return { method: request.method ?? 'GET', path: path + query, body: undefined, requestId, at };
}

/** Answers everything below /api. */
export function createApi(service: Service, routes: readonly Route[], seen: (request: SeenRequest) => void) {
  const compiled = compileRoutes(routes);

  async function answer(request: IncomingMessage, response: ServerResponse, received: unknown) {
    if (isForeign(service, request)) refuse('FORBIDDEN', 'This address only answers the application.');
    const { path, query } = splitTarget(request);
    // Split first, decoded afterwards: an encoded slash stays inside its segment, where it fits
    // neither a fixed name nor an id.
    const segments = path.slice('/api/'.length).split('/').map(decodeSegment);
    const { route, params } = findRoute(compiled, request.method ?? 'GET', segments);

    const token = tokenOf(request);
    const account = token ? accountOfToken(service.store, token, service.clock.now()) : undefined;
    if (!route.open && !account) refuse('UNAUTHORIZED', 'Please log in again.');

    // A route without a schema gets `undefined` as its body, whatever was sent.
    const parsed = route.body?.safeParse(received);
    if (parsed && !parsed.success) {
      refuse('VALIDATION_ERROR', parsed.error.issues[0]?.message ?? 'This request is not valid.');
    }
    // The cast hides that an open route can be called without an account; such a route has to
    // allow for `undefined` itself.
    const data = await route.answer({
      service,
      account: account as NonNullable<typeof account>,
      params,
      query: new URLSearchParams(query),
      body: parsed?.data,
      request,
      token,
      setToken(value, maxAge = 0) {
        // An age of 0 makes the browser drop the cookie. That happens without a value, and also
        // when a value is given without an age.
        const attributes = `Path=/; HttpOnly; SameSite=Lax; Max-Age=${value ? maxAge : 0}`;
        response.setHeader('set-cookie', `${COOKIE}=${value ?? ''}; ${attributes}`);
      },
    });
    // An answer promises that the change survives a crash.
    await service.store.settle();
    return data ?? { success: true };
  }

  return async (request: IncomingMessage, response: ServerResponse): Promise<void> => {
    const record = recordOf(request, service.clock.now());
    const { method, requestId } = record;
    seen(record);
    try {
      // Filled into the record that `seen` already holds, so a request is listed even if reading
      // its body fails.
      record.body = await readBody(request);
      const fault = service.faults.take(`${method} ${splitTarget(request).path}`);
      // True means that the fault has dealt with the response; otherwise, for instance after a
      // mere delay, the call goes on as usual.
      if (fault && !fault.done && (await misbehave(service.clock, response, fault))) return;
      const data = await answer(request, response, record.body);
      // The route has run and the store has settled by now, so the change stays although the
      // caller sees a failure.
      if (fault?.done && (await misbehave(service.clock, response, fault))) return;
      sendJson(response, 200, { ok: true, data });
    } catch (error) {
      // The caller left before the request had fully arrived, so there is nobody to answer.
      if (request.destroyed && !request.complete) return;
      const known = error instanceof CodedError;
      const code = known ? error.code : 'INTERNAL_ERROR';
      // Unexpected errors go to the log in full, while the caller only gets a general sentence.
      if (!known) console.error(`local service, ${requestId ?? randomUUID()}:`, error);
      const message = known ? errorText(error) : 'Something went wrong on our side.';
      sendJson(response, statusOfCode(code), { ok: false, error: { code, message } });
    }
  };
}
