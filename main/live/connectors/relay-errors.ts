import { errorText } from '#shared/result.ts';

/** Any thrown value as one line. */
export function extractErrorDetail(error: unknown): string {
  if (error === null || error === undefined) return 'Unknown error';
  if (typeof error === 'string') return error || 'Unknown error';
  if (error instanceof Error) return error.message || error.name || 'Error';
  if (typeof error !== 'object') return String(error);

  const record = error as Record<string, unknown>;
  for (const key of ['message', 'reason', 'code']) {
    if (typeof record[key] === 'string' && record[key]) return record[key];
  }
  if (typeof record.code === 'number') return `code ${record.code}`;
  if (record.error !== undefined && record.error !== error) {
    const inner = extractErrorDetail(record.error);
    if (inner !== 'Unknown error') return inner;
  }
  const json = JSON.stringify(error) ?? '{}';
  if (json !== '{}') return json.length > 500 ? `${json.slice(0, 500)}…` : json;
  const name = error.constructor?.name;
  return name && name !== 'Object' ? name : 'Unknown error';
}

const any =
  (...words: string[]) =>
  (text: string) =>
    words.some((word) => text.includes(word));

/** The first rule that fits gives the line. */
const RULES: [fits: (text: string) => boolean, line: string][] = [
  [any("isn't online", 'not live', 'live has ended'), 'TikTok user not online'],
  [any('room id', 'roomid', 'failed to retrieve live status'), 'TikTok user not found'],
  [(text) => text.includes('invalid') && text.includes('uniqueid'), 'Invalid TikTok username'],
  [any('already connect'), 'Already connecting — please wait'],
  [any('captcha', 'blocked'), 'Temporarily blocked by TikTok — try again later'],
  [any('too many', 'rate limit'), 'Too many connection attempts — try again later'],
  [any('max connec'), 'Connection service at capacity — try again shortly'],
  [
    any(
      'sign server',
      'sign a request',
      'missing tokens',
      'no cookies received',
      'permission',
      'premium',
      'api key',
      'api error',
      'invalid response',
      'missing cursor',
      'failed to fetch',
      'authentication failed',
      'service error',
    ),
    'Connection service error — try again later',
  ],
  [any('websocket', 'econnrefused', 'etimedout'), 'Connection failed — check your internet'],
];

/** A failed connect in the streamer's words; its own lines stay as they are. */
export function classifyConnectError(error: unknown): string {
  const message =
    error instanceof Error || typeof error === 'string' ? errorText(error, '') : extractErrorDetail(error);
  const text = message.toLowerCase();
  return RULES.find(([fits]) => fits(text))?.[1] ?? (message || 'Failed to connect');
}
