import type { LiveChatPayload } from '../live/events.ts';
import { leadingWholeNumber } from './stored-numbers.ts';

const TTS_AUDIENCES = ['all', 'followers', 'subscribers', 'fan_club'] as const;
export const TTS_FAN_CLUB_MAX_LEVEL = 50;

/** Whose chat is read aloud. The level counts for "fan_club" only. */
export type TtsAudience = { allowedUsers: (typeof TTS_AUDIENCES)[number]; fanClubMinLevel: number };

type Viewer = Pick<LiveChatPayload, 'isFollower' | 'isSubscriber' | 'fanClubLevel'>;

export function ttsAudienceAllows({ allowedUsers, fanClubMinLevel }: TtsAudience, viewer: Viewer): boolean {
  if (allowedUsers === 'followers') return viewer.isFollower;
  if (allowedUsers === 'subscribers') return viewer.isSubscriber;
  if (allowedUsers === 'fan_club') return (viewer.fanClubLevel ?? 0) >= fanClubMinLevel;
  return true;
}

export function clampFanClubLevel(value: unknown): number {
  const level = typeof value === 'number' ? value : (leadingWholeNumber(String(value ?? '')) ?? 1);
  return Math.min(TTS_FAN_CLUB_MAX_LEVEL, Math.max(1, Math.floor(level) || 1));
}

/**
 * A fan club is stored as "followers" with a level, so that versions that know no levels still read the right people.
 */
export function ttsAudienceFromStored(allowedUsers: unknown, fanClubMinLevel: unknown): TtsAudience {
  if ((leadingWholeNumber(String(fanClubMinLevel ?? '')) ?? 0) >= 1) {
    return { allowedUsers: 'fan_club', fanClubMinLevel: clampFanClubLevel(fanClubMinLevel) };
  }
  const known = allowedUsers === 'followers' || allowedUsers === 'subscribers';
  return { allowedUsers: known ? allowedUsers : 'all', fanClubMinLevel: 1 };
}

/** In the order in which they are saved: whichever comes first alone leaves nobody out. */
export const ttsAudienceWrites = ({
  allowedUsers,
  fanClubMinLevel,
}: TtsAudience): { key: string; value: string }[] =>
  allowedUsers === 'fan_club'
    ? [
        { key: 'fan_club_min_level', value: String(clampFanClubLevel(fanClubMinLevel)) },
        { key: 'allowed_users', value: 'followers' },
      ]
    : [
        { key: 'allowed_users', value: allowedUsers },
        { key: 'fan_club_min_level', value: '0' },
      ];
