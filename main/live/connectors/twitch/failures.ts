import { LIVE_FAILURES } from '#shared/live/status-lines.ts';
import type { FailureRules } from '../failure-lines.ts';
import { ConnectFailure, contains, lineOf } from '../failure-lines.ts';
import { extractErrorDetail } from '../relay-errors.ts';

/** For error texts of Twitch and its client packages. */
const RULES: FailureRules = [
  [contains('not connected'), LIVE_FAILURES.twitchConnectFirst],
  [contains('reconnect your twitch account', 'revoked'), LIVE_FAILURES.twitchSignInAgain],
  [contains('must belong to the connected channel'), LIVE_FAILURES.twitchOtherAccount],
  [
    contains('invalid access token', 'invalid oauth', 'http 401', 'unauthorized'),
    LIVE_FAILURES.twitchBadToken,
  ],
  [contains('missing scope', 'scope', '403', 'forbidden'), LIVE_FAILURES.twitchScopeMissing],
  [contains('not live'), LIVE_FAILURES.twitchNotLive],
  [contains('not found'), LIVE_FAILURES.twitchNotFound],
  [contains('rate', 'too many'), LIVE_FAILURES.twitchTooMany],
  [contains('network', 'fetch', 'timeout', 'econn', 'http 409'), LIVE_FAILURES.checkInternet],
];

export const accountMissing = (): ConnectFailure =>
  new ConnectFailure(
    'Twitch account not connected — connect your Twitch account before going live',
    LIVE_FAILURES.twitchConnectFirst,
  );

interface RefusedRequest {
  statusCode: number;
  body: string;
}

const refusedRequest = (error: unknown): RefusedRequest | undefined =>
  [error, (error as Error).cause].find(
    (value): value is RefusedRequest => typeof (value as RefusedRequest | null)?.statusCode === 'number',
  );

/** Trying again changes nothing, unlike with any other failure. */
export const isRefusal = (error: unknown): boolean =>
  [400, 403].includes(refusedRequest(error)?.statusCode ?? 0);

/** The subscription exists: its answer got lost, and the client doesn't know its events. */
export const isAnswerLost = (error: unknown): boolean => refusedRequest(error)?.statusCode === 409;

/** The client packages put the requested address into their texts, and with it the channel's name. */
function wordsOf(error: unknown): string {
  const refused = refusedRequest(error);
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
  const fallback = LIVE_FAILURES.twitchFailed;
  return error ? lineOf(wordsOf(error), RULES, fallback) : fallback;
}
