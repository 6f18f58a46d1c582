import type { Clock } from '#shared/clock.ts';
import { wait } from '#shared/clock.ts';
import { errorText } from '#shared/result.ts';
import { NoAnswerError } from '../../service/answer-limit.ts';
import type { InTime } from './request-lanes.ts';

const DEFAULT_RETRY_DELAYS_MS = [250, 750];

/** The tool is busy or starting; for any other status a retry changes nothing. */
const isRetryableWebhookStatus = (status: number): boolean =>
  [408, 425, 429].includes(status) || status >= 500;

export type WebRequest = (url: string, init: RequestInit) => Promise<Response>;

const REDIRECTS = [301, 302, 307, 308];
const MAX_REDIRECTS = 5;
/** The tool has accepted the delivery, and redirects to a page about it. */
const SEE_OTHER = 303;

export type WebhookAnswer = Pick<Response, 'status' | 'statusText' | 'ok'>;

/** Follows a POST's redirects by itself: `fetch` would repeat it as a GET without its body. */
export async function sendWebhook(
  request: WebRequest,
  firstUrl: string,
  init: RequestInit,
): Promise<WebhookAnswer> {
  const headers = new Headers(init.headers);
  const redirect = init.method === 'POST' ? 'manual' : 'follow';
  let url = firstUrl;
  for (let followed = 0; ; followed++) {
    const response = await request(url, { ...init, headers, redirect });
    // Unread answers would keep their connections open for hours.
    void response.body?.cancel().catch(() => {});
    const { status, statusText, ok } = response;
    const location = response.headers.get('location');
    if (!location || !REDIRECTS.includes(status) || followed === MAX_REDIRECTS) {
      return { status, statusText, ok: ok || status === SEE_OTHER };
    }
    const next = new URL(location, url);
    // The password is for the address that the streamer entered.
    if (next.origin !== new URL(url).origin) headers.delete('authorization');
    url = next.href;
  }
}

interface Delivery {
  request: WebRequest;
  inTime: InTime;
  clock: Clock;
}

/**
 * Retries until there is a final response. A request that isn't answered is never repeated, since the tool has it: that
 * rejects with a `NoAnswerError`.
 */
export async function deliverWebhook(
  { request, inTime, clock }: Delivery,
  url: string,
  init: RequestInit,
): Promise<{ status: number; ok: boolean; attempts: number }> {
  for (let attempts = 1; ; attempts++) {
    const delayMs = DEFAULT_RETRY_DELAYS_MS[attempts - 1];
    try {
      const { status, ok } = await inTime((signal) => sendWebhook(request, url, { ...init, signal }));
      if (delayMs === undefined || !isRetryableWebhookStatus(status)) return { status, ok, attempts };
    } catch (cause) {
      const isSilent = cause instanceof NoAnswerError;
      if (isSilent || delayMs === undefined) {
        const message = `Webhook request failed after ${attempts} attempts: ${errorText(cause)}`;
        throw isSilent ? new NoAnswerError(message, { cause }) : new Error(message, { cause });
      }
    }
    await wait(clock, delayMs);
  }
}
