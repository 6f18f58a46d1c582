import type { FailureRules } from '../failure-lines.ts';
import { CHECK_INTERNET, ConnectFailure, contains, lineOf } from '../failure-lines.ts';
import { extractErrorDetail } from '../relay-errors.ts';

export const NEEDS_KEY = 'YouTube requires YT_API_KEY (dev only) — set it and restart';
export const NOT_LIVE = 'YouTube channel is not live right now';
export const NO_CHAT = 'Live chat is disabled for this stream';
export const NOT_FOUND = 'YouTube channel or stream not found';

/** For failures that YouTube or the network has worded. */
const RULES: FailureRules = [
  [contains('requires yt_api_key'), NEEDS_KEY],
  [contains('quota'), 'YouTube API quota exceeded — try again after the daily reset'],
  [
    contains('api key not valid', 'keyinvalid', 'api_key', 'unauthorized', 'http 401'),
    'YouTube API credentials invalid — check YT_API_KEY',
  ],
  [contains('rate', 'too quickly', 'too many'), 'Too many requests to YouTube — try again shortly'],
  [contains('not live', 'no active broadcast', 'offline'), NOT_LIVE],
  [contains('chat is disabled', 'livechatdisabled', 'not accessible'), NO_CHAT],
  [
    contains('forbidden', 'permission', 'members-only', 'private'),
    'This YouTube live chat is not accessible (private or members-only)',
  ],
  [contains('not found', 'unavailable', 'does not exist'), NOT_FOUND],
  [contains('network', 'fetch', 'timeout', 'econn'), CHECK_INTERNET],
];

export function classifyYouTubeError(error: unknown): string {
  if (error instanceof ConnectFailure) return error.line;
  const fallback = 'Failed to connect to YouTube live';
  return error ? lineOf(extractErrorDetail(error), RULES, fallback) : fallback;
}
