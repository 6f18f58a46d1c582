import type { Clock } from '#shared/clock.ts';
import { wait } from '#shared/clock.ts';
import { errorText } from '#shared/result.ts';

const WEBHOOK_REQUEST_TIMEOUT_MS = 10_000;
const DEFAULT_RETRY_DELAYS_MS = [250, 750];

/** The tool is busy or starting; anything else won't change by asking again. */
const isRetryableWebhookStatus = (status: number): boolean =>
  [408, 425, 429].includes(status) || status >= 500;

export type WebRequest = (url: string, init: RequestInit) => Promise<Response>;

/** Unread answers would keep their connections open for hours. */
const discard = ({ body }: Response): void => void body?.cancel().catch(() => {});

/** Sends until the address has answered for good. Rejects when the last attempt got no answer at all. */
export async function deliverWebhook(
  request: WebRequest,
  url: string,
  init: RequestInit,
  clock: Clock,
): Promise<{ status: number; ok: boolean; attempts: number }> {
  for (let attempts = 1; ; attempts++) {
    const delayMs = DEFAULT_RETRY_DELAYS_MS[attempts - 1];
    const abort = new AbortController();
    const cancelLimit = clock.after(WEBHOOK_REQUEST_TIMEOUT_MS, () =>
      abort.abort(new Error(`No answer within ${WEBHOOK_REQUEST_TIMEOUT_MS / 1000} seconds`)),
    );
    try {
      const response = await request(url, { ...init, signal: abort.signal });
      const { status, ok } = response;
      discard(response);
      if (delayMs === undefined || !isRetryableWebhookStatus(status)) return { status, ok, attempts };
    } catch (cause) {
      if (delayMs === undefined) {
        throw new Error(`Webhook request failed after ${attempts} attempts: ${errorText(cause)}`, { cause });
      }
    } finally {
      cancelLimit();
    }
    await wait(clock, delayMs);
  }
}
