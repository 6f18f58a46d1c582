import type { WebhookMapping } from '#shared/rules/effects.ts';
import { livePayload, NO_GIFT } from '#shared/rules/webhook-payloads.ts';
import type { WebhookPayload, WebhookViewer } from '#shared/rules/webhook-request.ts';
import { applyWebhookUrlTokens, webhookRequest } from '#shared/rules/webhook-request.ts';
import { HTTP_SCHEME } from './address.ts';
import { splitUrlTokens, usedTokens } from './tokens.ts';

/** All of a webhook that decides what is sent. */
export type Target = Pick<WebhookMapping, 'url' | 'method' | 'trigger'>;
export type PreviewGift = { id: string; name: string };

export const SAMPLE_VIEWER = {
  nickname: 'Pixel Panda',
  username: 'pixelpanda',
  userPicture: 'https://example.com/pixelpanda.jpg',
};
export const FALLBACK_GIFT: PreviewGift = { id: '5655', name: 'Rose' };
const SAMPLE_COMBO = 5;

export function samplePayload(
  trigger: Target['trigger'],
  gift: PreviewGift | null,
  now: number,
): WebhookPayload {
  const { id: giftId, name: giftName } = gift ?? FALLBACK_GIFT;
  const delivered = trigger === 'gift' ? { giftId, giftName, giftCount: SAMPLE_COMBO } : NO_GIFT;
  return livePayload(trigger, SAMPLE_VIEWER.username, delivered, now);
}

/** The request that the main process would send; null when it couldn't. */
export function requestOf({ url, method }: Target, payload: WebhookPayload, viewer: WebhookViewer) {
  try {
    return webhookRequest({ url: url.trim(), method }, payload, viewer);
  } catch {
    return null;
  }
}

export interface AddressRun {
  kind: 'scheme' | 'text' | 'value' | 'query';
  text: string;
}

/** The address as sent. It is told apart into runs only where they add up to exactly that. */
export function addressRuns(target: Target, payload: WebhookPayload, viewer: WebhookViewer): AddressRun[] {
  const url = target.url.trim();
  const filled = applyWebhookUrlTokens(url, viewer);
  const scheme = HTTP_SCHEME.exec(url)?.[0] ?? '';
  const runs: AddressRun[] = [{ kind: 'scheme', text: scheme }];
  for (const { text, token } of splitUrlTokens(url.slice(scheme.length)))
    runs.push({ kind: token ? 'value' : 'text', text: applyWebhookUrlTokens(text, viewer) });
  if (target.method === 'GET') {
    const pairs = Object.entries(payload).flatMap(([key, value]) =>
      value === null ? [] : [[key, String(value)]],
    );
    runs.push({ kind: 'query', text: `${filled.includes('?') ? '&' : '?'}${new URLSearchParams(pairs)}` });
  }
  const sent = requestOf(target, payload, viewer)?.url ?? filled;
  return runs.map(({ text }) => text).join('') === sent ? runs : [{ kind: 'text', text: sent }];
}

const escapeRegExp = (text: string): string => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');

/** The end of the address as sent for the sample viewer, from the step that holds its first token; else empty. */
export function sampleTail(target: Target, payload: WebhookPayload): AddressRun[] {
  const sent = requestOf(target, payload, SAMPLE_VIEWER)?.url;
  const values = [...usedTokens(target.url)].map((token) => encodeURIComponent(SAMPLE_VIEWER[token]));
  if (!sent || values.length === 0) return [];
  // In the query of a GET request a blank is sent as "+".
  const spellings = values.flatMap((value) => [value, value.replaceAll('%20', '+')]);
  const value = new RegExp(`(${spellings.map(escapeRegExp).join('|')})`);
  const first = sent.search(value);
  if (first < 0) return [];
  const start = Math.max(sent.lastIndexOf('/', first), sent.lastIndexOf('?', first));
  return `…${sent.slice(start)}`.split(value).map((text, at) => ({ kind: at % 2 ? 'value' : 'text', text }));
}
