/*
 * Turns text into base64 audio, through the service or directly from the speech provider.
 * `generateTts` picks the first way, falls back to the direct one where `throughService` returns
 * null, and makes one usage report for the attempt that counted. Failures travel as `Attempt`
 * values instead of exceptions, with a short reason for the statistics and a text for the caller.
 */
import { randomUUID } from 'node:crypto';
import type { FlagKey } from '#shared/account/feature-flags.ts';
import { APP_FAILURES } from '#shared/failures/app.ts';
import type { Log } from '#shared/log.ts';
import { errorText } from '#shared/result.ts';
import { TTS_GENERATION_TIMEOUTS } from '#shared/tts/generation.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { REQUEST_ID_HEADER } from '../service/service-client.ts';

export type TtsGeneration = { ok: true; base64: string } | { ok: false; error: string };
/** Never rejects. */
export type GenerateTts = (text: string, voice: string) => Promise<TtsGeneration>;

/** One entry of the service's usage statistics. */
export type TtsUsageRecord = { voice: string; charCount: number; success: boolean; error: string | null };

interface Dependencies {
  service: Pick<ServiceClient, 'post'>;
  isPackaged: boolean;
  isEnabled(flag: FlagKey): boolean;
  /** The speech provider's own endpoint, which only unpackaged builds may call. */
  direct?: { address?: string; token?: string };
  reportTtsGeneration(record: TtsUsageRecord): void;
  log: Log;
  fetch?: typeof fetch;
}

/**
 * Applies to each request separately, so a service call followed by the direct one can take up to
 * twice as long.
 */
const TIMEOUT_MS = TTS_GENERATION_TIMEOUTS.desktop;
const FAILED: string = APP_FAILURES.speechFailed;

/** One provider's result. `failure` is for the usage statistics, `error` for the caller. */
type Attempt = { base64: string } | { failure: string; error?: string };

export function createGenerateTts(deps: Dependencies): GenerateTts {
  const { service, isPackaged, log, fetch: ask = fetch } = deps;
  // The environment variable counts only if no `direct` was passed in; then there is no token
  // either.
  const { direct = { address: process.env.DUNMOSS_TTS_URL } } = deps;

  /** Null: the service offers no speech, and this build may call the provider directly. */
  async function throughService(text: string, voice: string): Promise<Attempt | null> {
    const answer = await service.post<{ audio?: string } | null>(
      '/api/tts/generation',
      { text, voice },
      { timeoutMs: TIMEOUT_MS },
    );
    // A success without audio is a failed attempt and not null, so it doesn't lead to the direct
    // path.
    if (answer.ok) return answer.data?.audio ? { base64: answer.data.audio } : { failure: 'Empty response' };
    const { code, requestId } = answer;
    // Only this code opens the direct path, and only in unpackaged builds. Any other failure, such
    // as a network error, is final.
    if (!isPackaged && code === 'TTS_UNAVAILABLE') {
      log('warn', 'TTS: api route unavailable, using the direct path', { requestId });
      return null;
    }
    log('warn', 'TTS: api route failed', { code, requestId });
    return { failure: code };
  }

  async function askDirectly(address: string, text: string, voice: string): Promise<Attempt> {
    // Sent as a header and written to the log, so that both sides' entries for one request can be
    // matched.
    const requestId = randomUUID();
    try {
      const response = await ask(`${address}/api/generation`, {
        method: 'POST',
        headers: {
          'Content-Type': 'application/json',
          Authorization: `Bearer ${direct.token ?? ''}`,
          [REQUEST_ID_HEADER]: requestId,
        },
        body: JSON.stringify({ text, voice }),
        signal: AbortSignal.timeout(TIMEOUT_MS),
      });
      if (!response.ok) {
        const failure = `HTTP ${response.status}`;
        // The body isn't read, so it is cancelled to free the connection. The empty `catch` keeps
        // a failing cancel from becoming an unhandled rejection.
        void response.body?.cancel().catch(() => {});
        log('warn', 'TTS: endpoint returned non-OK', { status: response.status, requestId });
        return { failure, error: `${FAILED} (${failure})` };
      }
      const { data } = (await response.json()) as { data?: string };
      if (data) return { base64: data };
      log('warn', 'TTS: endpoint returned no data', { requestId });
      return { failure: 'Empty response' };
    } catch (error) {
      // Connection errors, the timeout and a body that isn't JSON all end here, which keeps the
      // promise from rejecting.
      const failure = errorText(error);
      log('warn', 'TTS: fetch failed', { error: failure, requestId });
      return { failure };
    }
  }

  return async function generateTts(text, voice) {
    // Empty text ends before any request and without a usage report.
    if (!text) return { ok: false, error: APP_FAILURES.nothingToSay };
    const asksService = isPackaged || deps.isEnabled('tts.via-api');
    // Null has two sources, a service that wasn't asked and one that has no speech; both continue
    // with the direct path. In a packaged build neither occurs.
    let attempt = asksService ? await throughService(text, voice) : null;
    if (!attempt) {
      if (!direct.address) {
        log('error', 'TTS: misconfigured');
        // No provider was asked, so no usage is reported.
        return { ok: false, error: APP_FAILURES.speechOff };
      }
      attempt = await askDirectly(direct.address, text, voice);
    }
    // `length` counts UTF-16 units, so one 😀 adds 2 to `charCount`.
    const report = (error: string | null) =>
      deps.reportTtsGeneration({ voice, charCount: text.length, success: error === null, error });
    if ('base64' in attempt) {
      report(null);
      return { ok: true, base64: attempt.base64 };
    }
    report(attempt.failure);
    // A refusal with status 503 brings its own text with the status in it; the other failures get
    // the general one.
    return { ok: false, error: attempt.error ?? FAILED };
  };
}
