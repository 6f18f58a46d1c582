import { LIVE_FAILURES } from '#shared/live/status-lines.ts';
import { errorText } from '#shared/result.ts';
import type { FailureRules } from './failure-lines.ts';
import { ConnectFailure, contains, lineOf } from './failure-lines.ts';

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
  [contains("isn't online", 'not live', 'live has ended'), LIVE_FAILURES.tiktokNotLive],
  [contains('room id', 'roomid', 'failed to retrieve live status'), LIVE_FAILURES.tiktokNotFound],
  [(text) => text.includes('invalid') && text.includes('uniqueid'), LIVE_FAILURES.tiktokBadName],
  [contains('already connect'), LIVE_FAILURES.relayBusy],
  [contains('captcha', 'blocked'), LIVE_FAILURES.tiktokBlocked],
  [contains('too many', 'rate limit'), LIVE_FAILURES.relayTooMany],
  [contains('max connec'), LIVE_FAILURES.relayFull],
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
      'unexpected server response',
    ),
    LIVE_FAILURES.relayBroken,
  ],
  [contains('websocket', 'econnrefused', 'etimedout'), LIVE_FAILURES.checkInternet],
];

/** The streamer's message for a failed connect. A `ConnectFailure` brings its own. */
export function classifyConnectError(error: unknown): string {
  if (error instanceof ConnectFailure) return error.line;
  const message =
    error instanceof Error || typeof error === 'string' ? errorText(error, '') : extractErrorDetail(error);
  return lineOf(message, RULES, LIVE_FAILURES.failed);
}

const SOCKET_RULES: FailureRules = [...RULES, [() => true, LIVE_FAILURES.checkInternet]];

/** For a relay socket that broke by itself: what no rule knows is a runtime's text, such as "socket hang up". */
export const classifySocketError = (detail: string): string =>
  lineOf(detail, SOCKET_RULES, LIVE_FAILURES.failed);
