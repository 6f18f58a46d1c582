import { LIVE_FAILURES } from '#shared/live/status-lines.ts';
import type { FailureRules } from '../failure-lines.ts';
import { ConnectFailure, contains, lineOf } from '../failure-lines.ts';
import { extractErrorDetail } from '../relay-errors.ts';

/** For error texts of YouTube and the network. */
const RULES: FailureRules = [
  [contains('requires yt_api_key'), LIVE_FAILURES.youtubeNeedsKey],
  [contains('quota'), LIVE_FAILURES.youtubeQuota],
  [
    contains('api key not valid', 'keyinvalid', 'api_key', 'unauthorized', 'http 401'),
    LIVE_FAILURES.youtubeBadKey,
  ],
  [contains('rate', 'too quickly', 'too many'), LIVE_FAILURES.youtubeTooMany],
  [contains('not live', 'no active broadcast', 'offline'), LIVE_FAILURES.youtubeNotLive],
  [contains('chat is disabled', 'livechatdisabled', 'not accessible'), LIVE_FAILURES.youtubeNoChat],
  [contains('forbidden', 'permission', 'members-only', 'private'), LIVE_FAILURES.youtubePrivate],
  [contains('not found', 'unavailable', 'does not exist'), LIVE_FAILURES.youtubeNotFound],
  [contains('network', 'fetch', 'timeout', 'econn'), LIVE_FAILURES.checkInternet],
];

export function classifyYouTubeError(error: unknown): string {
  if (error instanceof ConnectFailure) return error.line;
  const fallback = LIVE_FAILURES.youtubeFailed;
  return error ? lineOf(extractErrorDetail(error), RULES, fallback) : fallback;
}
