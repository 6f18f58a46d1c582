/*
 * Checks the address, builds a sample payload for the chosen trigger and sends it with a time
 * limit. An unusable address is refused before anything is sent; an error while building or
 * sending the request comes back as `NETWORK_ERROR`.
 */
import type { WebhookTestAnswer, WebhookTestRequest } from '#shared/channels/webhook-mappings.ts';
import type { IpcResult } from '#shared/result.ts';
import { errorText, fail, ok } from '#shared/result.ts';
import { TEST_VIEWER, testPayload } from '#shared/rules/webhook-payloads.ts';
import { webhookRequest } from '#shared/rules/webhook-request.ts';
import type { WebRequest } from '../live/effects/webhook-delivery.ts';
import { sendWebhook } from '../live/effects/webhook-delivery.ts';

const TIMEOUT_MS = 10_000;

interface Dependencies {
  fetch: WebRequest;
  now(): number;
  /** The sample viewer's picture. */
  avatarUrl: string;
}

/** Sends a sample event to the streamer's webhook. Any response, even an error, means that it was reached. */
export const createWebhookTest =
  ({ fetch, now, avatarUrl }: Dependencies) =>
  async ({ url, method, trigger }: WebhookTestRequest): Promise<IpcResult<WebhookTestAnswer>> => {
    // This has to come first, as `new URL` throws on text that it can't parse.
    if (!URL.canParse(url)) return fail('VALIDATION_ERROR', 'Invalid URL.');
    if (!['http:', 'https:'].includes(new URL(url).protocol)) {
      return fail('VALIDATION_ERROR', 'URL must be http or https.');
    }
    const payload = testPayload(trigger, now());
    const viewer = { ...TEST_VIEWER, userPicture: avatarUrl };
    try {
      const { url: address, ...init } = webhookRequest({ url, method }, payload, viewer);
      // Without the `await`, a rejection would escape the `catch`. A status of 500 still gives an
      // outer `ok`, with `ok: false` inside its data.
      return ok(await sendWebhook(fetch, address, { ...init, signal: AbortSignal.timeout(TIMEOUT_MS) }));
    } catch (error) {
      return fail('NETWORK_ERROR', errorText(error));
    }
  };
