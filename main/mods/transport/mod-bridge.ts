import type { Clock } from '#shared/clock.ts';
import { wait } from '#shared/clock.ts';
import type { ApiResult } from '#shared/result.ts';
import { errorText, fail, ok } from '#shared/result.ts';
import type { EngineHost } from '../engine-host.ts';

export type ModResult<T = unknown> = ApiResult<T>;

const TRANSIENT_RETRY_ATTEMPTS = 3;
const TRANSIENT_RETRY_DELAY_MS = 300;

/** These requests are idempotent: a command carries its own id, and credentials replace the earlier ones. */
const isRetryablePath = (path: string): boolean => path === '/command' || path === '/init';

const SIGNATURE_FAILURES = [
  ['HMAC not initialized', 'MOD_HMAC_UNINITIALIZED'],
  ['Invalid signature', 'MOD_HMAC_INVALID_SIG'],
  ['Missing required fields', 'MOD_HMAC_ENVELOPE_REQUIRED'],
] as const;

type Body = { kind: 'empty' } | { kind: 'not-json' } | { kind: 'json'; value: unknown };

async function parseJsonBody(response: Response, signal: AbortSignal): Promise<Body> {
  let text = '';
  try {
    text = await response.text();
  } catch (error) {
    if (signal.aborted) throw error;
  }
  if (!text.trim()) return { kind: 'empty' };
  try {
    return { kind: 'json', value: JSON.parse(text) };
  } catch {
    return { kind: 'not-json' };
  }
}

type Refusal = {
  ok?: unknown;
  success?: unknown;
  message?: unknown;
  error?: unknown;
  code?: unknown;
  resultCode?: unknown;
};

/** A response fails by its HTTP status or by the mod's own fields, which also give the reason. */
function readAnswer(response: Response, value: unknown): ModResult {
  const answer: Refusal = typeof value === 'object' && value !== null ? value : {};
  if (response.ok && answer.ok !== false && answer.success !== false) return ok(value);
  const message = typeof answer.message === 'string' ? answer.message : '';
  const text = message || (typeof answer.error === 'string' && answer.error) || `HTTP ${response.status}`;
  const suffix = typeof answer.resultCode === 'number' ? ` (resultCode=${answer.resultCode})` : '';
  const signature = SIGNATURE_FAILURES.find(([start]) => message.startsWith(start))?.[1];
  const own = typeof answer.code === 'string' && answer.code ? answer.code : 'MOD_ERROR';
  return fail(signature ?? own, text + suffix);
}

export interface ModRequest {
  method?: 'GET' | 'POST';
  body?: unknown;
  /** One limit for all attempts together. */
  timeoutMs?: number;
}

/** Talks to the web server that a game's mod opens on this machine. */
export function createModBridge(host: Pick<EngineHost, 'fetch'>, clock: Clock) {
  return async function modRequest(
    baseUrl: string,
    path: string,
    { method = 'GET', body, timeoutMs }: ModRequest = {},
  ): Promise<ModResult> {
    const abort = new AbortController();
    const cancelLimit = timeoutMs
      ? clock.after(timeoutMs, () => abort.abort(new Error('The mod did not answer in time')))
      : () => {};
    const init: RequestInit = { method, signal: abort.signal };
    if (body !== undefined) {
      init.headers = { 'Content-Type': 'application/json' };
      init.body = JSON.stringify(body);
    }

    const attempt = async (): Promise<{ result: ModResult; transient: boolean }> => {
      try {
        const response = await host.fetch(baseUrl + path, init);
        const answer = await parseJsonBody(response, abort.signal);
        if (answer.kind === 'json') return { result: readAnswer(response, answer.value), transient: false };
        const start = `Mod answered HTTP ${response.status}`;
        const result =
          answer.kind === 'empty'
            ? fail('MOD_UNREACHABLE', `${start} with an empty body`)
            : fail('MOD_NON_JSON', `${start} with a non-JSON body`);
        return { result, transient: true };
      } catch (error) {
        const result = fail('MOD_UNREACHABLE', `Could not connect to game mod: ${errorText(error)}`);
        return { result, transient: !abort.signal.aborted };
      }
    };

    try {
      const attempts = isRetryablePath(path) ? TRANSIENT_RETRY_ATTEMPTS : 1;
      for (let made = 1; ; made++) {
        const { result, transient } = await attempt();
        if (!transient || made >= attempts) return result;
        await wait(clock, TRANSIENT_RETRY_DELAY_MS);
      }
    } finally {
      cancelLimit();
    }
  };
}

export type RequestMod = ReturnType<typeof createModBridge>;
