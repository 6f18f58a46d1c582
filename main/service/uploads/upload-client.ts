/*
 * Sends forms and delete requests to the service and returns each outcome as a result. Both
 * operations share one call function, which sets the time limit, reads the JSON answer and falls
 * back to the operation's own code and message when the service names none. A counter of running
 * calls tells whether the client is busy.
 */
import { randomUUID } from 'node:crypto';
import type { WebSession } from '#runtime/runtime.ts';
import type { Clock } from '#shared/clock.ts';
import { APP_FAILURES } from '#shared/failures/app.ts';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { REQUEST_ID_HEADER } from '../service-client.ts';

const UPLOAD_LIMIT_MS = 10 * 60_000;
const DELETE_LIMIT_MS = 30_000;

interface Dependencies {
  web: Pick<WebSession, 'fetch'>;
  apiBaseUrl: string;
  clock: Clock;
}

type Answer<T> = { ok?: boolean; data?: T; error?: { code?: string; message?: string } } | null;

/** Uploads files to the service, and deletes them there. No call throws. */
export function createUploadClient({ web, apiBaseUrl, clock }: Dependencies) {
  // A count and not a flag, because calls may overlap: with two running, the end of one must not
  // report the client as idle.
  let running = 0;

  async function call<T>(
    path: string,
    init: RequestInit,
    { limitMs, code, message }: { limitMs: number; code: string; message: string },
  ): Promise<ApiResult<T>> {
    const abort = new AbortController();
    const cancelLimit = clock.after(limitMs, () =>
      abort.abort(new Error(`No answer within ${limitMs / 1000} seconds`)),
    );
    running += 1;
    try {
      const response = await web.fetch(apiBaseUrl + path, { ...init, signal: abort.signal });
      // The content type isn't checked here, so an HTML error page fails in the parser and comes
      // back as NETWORK_ERROR.
      const answer = (await response.json()) as Answer<T>;
      if (answer?.ok === true && answer.data !== undefined) return ok(answer.data);
      // An empty code or message counts as missing too, and the fallback is used.
      return fail(answer?.error?.code || code, answer?.error?.message || message);
    } catch (error) {
      return fail('NETWORK_ERROR', String(error));
    } finally {
      // Runs after failures as well; otherwise one lost connection would leave the client busy
      // forever.
      running -= 1;
      cancelLimit();
    }
  }

  return {
    isBusy: (): boolean => running > 0,

    /** The network stack writes the content type: it knows the form's boundary. */
    upload: <T>(path: string, form: FormData, { withRequestId = true } = {}): Promise<ApiResult<T>> =>
      call(
        path,
        { method: 'POST', body: form, headers: withRequestId ? { [REQUEST_ID_HEADER]: randomUUID() } : {} },
        { limitMs: UPLOAD_LIMIT_MS, code: 'UPLOAD_FAILED', message: APP_FAILURES.uploadFailed },
      ),

    deleteUpload: <T>(path: string, url: string): Promise<ApiResult<T>> =>
      call(
        path,
        {
          method: 'DELETE',
          body: JSON.stringify({ url }),
          headers: { 'content-type': 'application/json', [REQUEST_ID_HEADER]: randomUUID() },
        },
        { limitMs: DELETE_LIMIT_MS, code: 'DELETE_FAILED', message: APP_FAILURES.deleteFailed },
      ),
  };
}

export type UploadClient = ReturnType<typeof createUploadClient>;
