import { fillPlaceholders } from '../placeholders.ts';

export type WebhookViewer = {
  nickname?: string | null;
  username?: string | null;
  userPicture?: string | null;
};

const HALF_A_CHARACTER = /\p{Cs}/gu;
const encode = (text: string | null | undefined): string =>
  encodeURIComponent((text ?? '').replace(HALF_A_CHARACTER, '\uFFFD'));

/** Puts the viewer into the streamer's address. */
export const applyWebhookUrlTokens = (
  url: string,
  { nickname, username, userPicture }: WebhookViewer,
): string =>
  fillPlaceholders(url, {
    nickname: encode(nickname),
    username: encode(username),
    userPicture: encode(userPicture),
  });

type Payload = Readonly<Record<string, string | number | boolean | null>>;

/** What is sent to the streamer's address: the payload as JSON, or in the query. Throws when it is no address. */
export function webhookRequest(
  { url, method }: { url: string; method: string },
  payload: Payload,
  viewer: WebhookViewer,
): { url: string; method: string; headers: Record<string, string>; body?: string } {
  const address = new URL(applyWebhookUrlTokens(url, viewer));
  if (method === 'POST') {
    const headers = { 'Content-Type': 'application/json' };
    return { url: address.href, method, headers, body: JSON.stringify(payload) };
  }
  for (const [name, value] of Object.entries(payload)) {
    if (value !== null) address.searchParams.set(name, String(value));
  }
  return { url: address.href, method, headers: {} };
}
