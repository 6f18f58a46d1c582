import type { FailureRules } from '../failure-lines.ts';
import { CHECK_INTERNET, ConnectFailure, contains, lineOf } from '../failure-lines.ts';
import { extractErrorDetail } from '../relay-errors.ts';

const CONNECT_FIRST = 'Twitch account not connected — connect your Twitch account first';
export const SIGN_IN_AGAIN = 'Twitch session expired or was revoked — reconnect your Twitch account';
export const OTHER_ACCOUNT =
  'Twitch token belongs to a different account — use a token for the connected channel';
export const NOT_LIVE = 'Twitch channel is not live right now';
export const NOT_FOUND = 'Twitch channel not found — check the username';

/** For failures that Twitch or its client packages have worded. */
const RULES: FailureRules = [
  [contains('not connected'), CONNECT_FIRST],
  [contains('reconnect your twitch account', 'revoked'), SIGN_IN_AGAIN],
  [contains('must belong to the connected channel'), OTHER_ACCOUNT],
  [
    contains('invalid access token', 'invalid oauth', 'http 401', 'unauthorized'),
    'Twitch credentials invalid or expired — refresh TWITCH_OAUTH_TOKEN',
  ],
  [
    contains('missing scope', 'scope', '403', 'forbidden'),
    'Twitch token is missing a required scope — re-authorize with chat/bits/subscriptions/followers read scopes',
  ],
  [contains('not live'), NOT_LIVE],
  [contains('not found'), NOT_FOUND],
  [contains('rate', 'too many'), 'Too many requests to Twitch — try again shortly'],
  [contains('network', 'fetch', 'timeout', 'econn'), CHECK_INTERNET],
];

export const accountMissing = (): ConnectFailure =>
  new ConnectFailure(
    'Twitch account not connected — connect your Twitch account before going live',
    CONNECT_FIRST,
  );

interface RefusedRequest {
  statusCode: number;
  body: string;
}

/** The client packages put the address that was asked into their texts, and with it the channel's name. */
function wordsOf(error: unknown): string {
  const refused = [error, (error as Error).cause].find(
    (value): value is RefusedRequest => typeof (value as RefusedRequest | null)?.statusCode === 'number',
  );
  if (!refused) return extractErrorDetail(error);
  let message: unknown;
  try {
    message = JSON.parse(refused.body).message;
  } catch {
    // The status has to do.
  }
  return `Twitch API HTTP ${refused.statusCode}${typeof message === 'string' ? `: ${message}` : ''}`;
}

export function classifyTwitchError(error: unknown): string {
  if (error instanceof ConnectFailure) return error.line;
  const fallback = 'Failed to connect to Twitch';
  return error ? lineOf(wordsOf(error), RULES, fallback) : fallback;
}
