import { errorText } from '#shared/result.ts';
import type { FailureRules } from './failure-lines.ts';
import { CHECK_INTERNET, contains, lineOf } from './failure-lines.ts';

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

const RULES: FailureRules = [
  [contains("isn't online", 'not live', 'live has ended'), 'TikTok user not online'],
  [contains('room id', 'roomid', 'failed to retrieve live status'), 'TikTok user not found'],
  [(text) => text.includes('invalid') && text.includes('uniqueid'), 'Invalid TikTok username'],
  [contains('already connect'), 'Already connecting — please wait'],
  [contains('captcha', 'blocked'), 'Temporarily blocked by TikTok — try again later'],
  [contains('too many', 'rate limit'), 'Too many connection attempts — try again later'],
  [contains('max connec'), 'Connection service at capacity — try again shortly'],
  [
    contains(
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
  [contains('websocket', 'econnrefused', 'etimedout'), CHECK_INTERNET],
];

/** A failed connect in the streamer's words; its own lines stay as they are. */
export function classifyConnectError(error: unknown): string {
  const message =
    error instanceof Error || typeof error === 'string' ? errorText(error, '') : extractErrorDetail(error);
  return lineOf(message, RULES, 'Failed to connect');
}
