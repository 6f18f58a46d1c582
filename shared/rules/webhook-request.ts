import { fillPlaceholders } from '../placeholders.ts';

export type WebhookViewer = {
  nickname?: string | null;
  username?: string | null;
  userPicture?: string | null;
};

const HALF_A_CHARACTER = /\p{Cs}/gu;
/** As steps of a path these dots lead to other addresses of the tool, encoded or not. */
const STEPS = /(?<![^/\\])\.{1,2}(?![^/\\])/g;
const LOOKS_LIKE_A_DOT = '\u2024';

function encode(text: string | null | undefined): string {
  const name = (text ?? '').replace(HALF_A_CHARACTER, '\uFFFD');
  return encodeURIComponent(name.replace(STEPS, (dots) => LOOKS_LIKE_A_DOT.repeat(dots.length)));
}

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

export type WebhookPayload = Readonly<Record<string, string | number | boolean | null>>;

const PERCENT_ESCAPE = /%([\da-f]{2})/gi;

/** `fetch` refuses an address with a user name or password, so they leave it for a header. */
function takeCredentials(address: URL): Record<string, string> {
  const { username, password } = address;
  if (!username && !password) return {};
  address.username = '';
  address.password = '';
  const bytes = `${username}:${password}`.replace(PERCENT_ESCAPE, (_, hex: string) =>
    String.fromCharCode(Number.parseInt(hex, 16)),
  );
  return { Authorization: `Basic ${btoa(bytes)}` };
}

/** What is sent to the streamer's address: the payload as JSON, or in the query. Throws when it is no address. */
export function webhookRequest(
  { url, method }: { url: string; method: string },
  payload: WebhookPayload,
  viewer: WebhookViewer,
): { url: string; method: string; credentials: 'omit'; headers: Record<string, string>; body?: string } {
  const address = new URL(applyWebhookUrlTokens(url, viewer));
  const authorization = takeCredentials(address);
  // Viewers set these off, and a tool may send them on to the service: never in the streamer's name.
  const common = { method, credentials: 'omit' } as const;
  if (method === 'POST') {
    const headers = { ...authorization, 'Content-Type': 'application/json' };
    return { ...common, url: address.href, headers, body: JSON.stringify(payload) };
  }
  for (const [name, value] of Object.entries(payload)) {
    if (value !== null) address.searchParams.set(name, String(value));
  }
  return { ...common, url: address.href, headers: authorization };
}
