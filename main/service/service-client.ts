/*
 * Sends JSON requests to the service and turns each outcome into a result value. The verb methods
 * go through one request function, which registers the call as pending and lets the exchange add
 * the headers, apply the time limit and interpret the answer. Failures carry the request id that
 * was sent, and also the status once a response has come. Beside this the client looks after the
 * session cookie and a counter that tells callers whether the sign-in is still the one they
 * started under.
 */
import { randomUUID } from 'node:crypto';
import type { WebSession } from '#runtime/runtime.ts';
import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import { APP_FAILURES } from '#shared/failures/app.ts';
import { productHost } from '#shared/product-hosts.mjs';
import type { ApiResult } from '#shared/result.ts';
import { errorText, fail } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import type { SignInGeneration } from './sign-in-generation.ts';
import { createSignInGeneration } from './sign-in-generation.ts';

export const REQUEST_ID_HEADER = 'x-request-id';
const APP_VERSION_HEADER = 'x-app-version';
const SESSION_COOKIE_NAME = 'dn_session';
const DEFAULT_TIMEOUT_MS = 30_000;

export const resolveApiBaseUrl = (env: NodeJS.ProcessEnv = process.env): string =>
  env.DUNMOSS_API_URL || productHost('service');

/** The scheme of links that open the application. */
export const protocolScheme = (apiBaseUrl: string): string =>
  apiBaseUrl.includes('staging') ? 'kelvori-staging' : 'kelvori';

export interface RequestOptions {
  timeoutMs?: number;
  signal?: AbortSignal;
  /** Sends no cookie and keeps none from the answer. */
  withoutCookies?: boolean;
}

/** The one way to the service. No call throws: whatever goes wrong is an `ApiResult`. */
export interface ServiceClient {
  readonly API_BASE_URL: string;
  /** Grows when another session cookie, or none, is in place: from then on requests speak for somebody else. */
  readonly session: SignInGeneration;
  get<T>(path: string, options?: RequestOptions): Promise<ApiResult<T>>;
  post<T>(path: string, body?: unknown, options?: RequestOptions): Promise<ApiResult<T>>;
  put<T>(path: string, body: unknown): Promise<ApiResult<T>>;
  patch<T>(path: string, body: unknown): Promise<ApiResult<T>>;
  del<T>(path: string): Promise<ApiResult<T>>;
  hasSessionCookie(): Promise<boolean>;
  clearSessionCookie(): Promise<void>;
  /** Resolves when no request is pending, including those that follow from a response. */
  settled(): Promise<void>;
}

interface Dependencies {
  web: Pick<WebSession, 'fetch' | 'hasCookie' | 'removeCookie'>;
  apiBaseUrl: string;
  version: string;
  clock?: Clock;
}

type Answer<T> = { ok?: boolean; data?: T; error?: { code?: string | null; message?: unknown } } | null;

export function createServiceClient({
  web,
  apiBaseUrl,
  version,
  clock = realClock,
}: Dependencies): ServiceClient {
  const underWay = new Set<Promise<unknown>>();

  // Keeps the promise in the set until it is done, for settled() to wait on. The exchange turns a
  // failed fetch into a result, so a plain then is enough to remove it.
  function request<T>(...call: Parameters<typeof exchange>): Promise<ApiResult<T>> {
    const answer = exchange<T>(...call);
    underWay.add(answer);
    void answer.then(() => underWay.delete(answer));
    return answer;
  }

  async function exchange<T>(
    method: string,
    path: string,
    body?: unknown,
    { timeoutMs, signal, withoutCookies }: RequestOptions = {},
  ): Promise<ApiResult<T>> {
    const requestId = randomUUID();
    const abort = new AbortController();
    // Zero counts as not given: timeoutMs 0 yields 30,000 ms, not an immediate abort.
    const limit = timeoutMs || DEFAULT_TIMEOUT_MS;
    const cancelLimit = clock.after(limit, () =>
      abort.abort(new Error(`No answer within ${Math.round(limit / 1000)} seconds`)),
    );
    try {
      // Whichever signal fires first ends the call, the limit or the caller's own. Both also cover
      // the reading of the body, since the limit is cancelled only in the finally block.
      const response = await web.fetch(apiBaseUrl + path, {
        method,
        headers: {
          'Content-Type': 'application/json',
          [REQUEST_ID_HEADER]: requestId,
          [APP_VERSION_HEADER]: version,
        },
        body: body === undefined ? undefined : JSON.stringify(body),
        signal: signal ? AbortSignal.any([abort.signal, signal]) : abort.signal,
        ...(withoutCookies && { credentials: 'omit' }),
      });
      const { status, statusText } = response;
      // A body that isn't JSON is never parsed; the status line becomes the message, as in "502
      // Bad Gateway".
      if (!response.headers.get('content-type')?.includes('application/json')) {
        // Nobody will read this body, so it is cancelled; an error while doing so must not surface
        // as an unhandled rejection.
        void response.body?.cancel().catch(() => {});
        return {
          ...fail(
            'SERVER_ERROR',
            fillParams(APP_FAILURES.serverError, { status: `${status} ${statusText}` }),
          ),
          requestId,
          status,
        };
      }
      const answer = (await response.json()) as Answer<T>;
      // Null is valid data, but a missing data member isn't: {"ok":true} alone falls through to
      // the failure below with code UNKNOWN and status 200.
      if (answer?.ok === true && answer.data !== undefined) return { ok: true, data: answer.data };
      const { code, message } = answer?.error ?? {};
      // An empty or non-text message is replaced, so that a failure has words to show.
      const text = typeof message === 'string' && message ? message : APP_FAILURES.unknown;
      return { ...fail(code ?? 'UNKNOWN', text), requestId, status };
    } catch (error) {
      return { ...fail('NETWORK_ERROR', errorText(error, 'Network request failed')), requestId };
    } finally {
      cancelLimit();
    }
  }

  const session = createSignInGeneration();
  return Object.freeze({
    API_BASE_URL: apiBaseUrl,
    session,
    get: (path, options) => request('GET', path, undefined, options),
    post: (path, body, options) => request('POST', path, body, options),
    put: (path, body) => request('PUT', path, body),
    patch: (path, body) => request('PATCH', path, body),
    del: (path) => request('DELETE', path),
    // When the store can't be read, the answer is that there is a cookie, so a read error doesn't
    // look like a sign-out.
    hasSessionCookie: () => web.hasCookie(apiBaseUrl, SESSION_COOKIE_NAME).catch(() => true),
    clearSessionCookie() {
      // Grows before the removal starts and regardless of whether it succeeds, so marks taken
      // earlier are stale at once.
      session.grow();
      return web.removeCookie(apiBaseUrl, SESSION_COOKIE_NAME).catch(() => {});
    },
    async settled() {
      // Promise.all sees only the requests pending at that moment. The turn of the event loop
      // afterwards lets callers react to their answers and start new requests, which the next
      // round then finds in the set.
      while (underWay.size) {
        await Promise.all(underWay);
        await new Promise(setImmediate);
      }
    },
  } satisfies ServiceClient);
}
