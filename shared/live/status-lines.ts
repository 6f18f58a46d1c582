import { fillParams, textKey } from '../text-key.ts';
import { textParser } from '../text-parser.ts';

/** The live session says in English how a connection goes; the window looks its lines up here and translates them. */
export const LIVE_FAILURES = {
  failed: textKey('Failed to connect'),
  checkInternet: textKey('Connection failed — check your internet'),
  timedOut: textKey('Connection timed out'),
  ended: textKey('Stream ended'),
  /** In the service's words. */
  sessionOver: textKey('Your last LIVE has ended.'),
  rulesMissing: textKey('Failed to load trigger mappings'),
  commandsMissing: textKey('Failed to load commands'),

  tiktokNotLive: textKey('TikTok user not online'),
  tiktokNotFound: textKey('TikTok user not found'),
  tiktokBadName: textKey('Invalid TikTok username'),
  tiktokBlocked: textKey('Temporarily blocked by TikTok — try again later'),
  relayBusy: textKey('Already connecting — please wait'),
  relayTooMany: textKey('Too many connection attempts — try again later'),
  relayFull: textKey('Connection service at capacity — try again shortly'),
  relayBroken: textKey('Connection service error — try again later'),

  twitchFailed: textKey('Failed to connect to Twitch'),
  twitchConnectFirst: textKey('Twitch account not connected — connect your Twitch account first'),
  twitchSignInAgain: textKey('Twitch session expired or was revoked — reconnect your Twitch account'),
  twitchOtherAccount: textKey(
    'Twitch token belongs to a different account — use a token for the connected channel',
  ),
  twitchBadToken: textKey('Twitch credentials invalid or expired — refresh TWITCH_OAUTH_TOKEN'),
  twitchScopeMissing: textKey(
    'Twitch token is missing a required scope — re-authorize with chat/bits/subscriptions/followers read scopes',
  ),
  twitchNotLive: textKey('Twitch channel is not live right now'),
  twitchNotFound: textKey('Twitch channel not found — check the username'),
  twitchTooMany: textKey('Too many requests to Twitch — try again shortly'),

  youtubeFailed: textKey('Failed to connect to YouTube live'),
  youtubeNeedsKey: textKey('YouTube requires YT_API_KEY (dev only) — set it and restart'),
  youtubeQuota: textKey('YouTube API quota exceeded — try again after the daily reset'),
  youtubeBadKey: textKey('YouTube API credentials invalid — check YT_API_KEY'),
  youtubeTooMany: textKey('Too many requests to YouTube — try again shortly'),
  youtubeNotLive: textKey('YouTube channel is not live right now'),
  youtubeNoChat: textKey('Live chat is disabled for this stream'),
  youtubePrivate: textKey('This YouTube live chat is not accessible (private or members-only)'),
  youtubeNotFound: textKey('YouTube channel or stream not found'),
};

const RECONNECTING = textKey('Reconnecting ({attempt}/{total})...');
const CONNECTION_LOST = textKey(
  'Connection lost after {count} reconnect attempts. Gifts no longer reach your game.',
);
const SESSION_REFUSED = textKey('Could not start streaming session: {reason}');

export const reconnectingLine = (attempt: number, total: number): string =>
  fillParams(RECONNECTING, { attempt, total });
export const connectionLostLine = (count: number): string => fillParams(CONNECTION_LOST, { count });
/** With the service's own words. */
export const sessionRefusedLine = (reason: string): string => fillParams(SESSION_REFUSED, { reason });

/** The text to look up for a line, and what fills it. Null for a line that somebody else has worded. */
export const parseStatusLine = textParser([
  ...Object.values(LIVE_FAILURES),
  RECONNECTING,
  CONNECTION_LOST,
  SESSION_REFUSED,
]);
