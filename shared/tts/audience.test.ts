import { expect, test } from 'vitest';
import type { TtsAudience } from './audience.ts';
import { ttsAudienceAllows, ttsAudienceFromStored, ttsAudienceWrites } from './audience.ts';

const viewer = { isFollower: false, isSubscriber: false };

test.each<[audience: TtsAudience, allowed: object, refused: object]>([
  [{ allowedUsers: 'followers', fanClubMinLevel: 1 }, { isFollower: true }, { isSubscriber: true }],
  [{ allowedUsers: 'subscribers', fanClubMinLevel: 1 }, { isSubscriber: true }, { isFollower: true }],
  [{ allowedUsers: 'fan_club', fanClubMinLevel: 5 }, { fanClubLevel: 5 }, { fanClubLevel: 4 }],
  [{ allowedUsers: 'fan_club', fanClubMinLevel: 1 }, { fanClubLevel: 1 }, { isFollower: true }],
])('%j', (audience, allowed, refused) => {
  expect(ttsAudienceAllows(audience, { ...viewer, ...allowed })).toBe(true);
  expect(ttsAudienceAllows(audience, { ...viewer, ...refused })).toBe(false);
  const stored = new Map(ttsAudienceWrites(audience).map(({ key, value }) => [key, value]));
  expect(ttsAudienceFromStored(stored.get('allowed_users'), stored.get('fan_club_min_level'))).toEqual(
    audience,
  );
});
