import { expect, test } from 'vitest';
import type { TtsSettings } from './settings.ts';
import { changeTtsSettings, INITIAL_TTS_SETTINGS, parseTtsSettings } from './settings.ts';

test.each<[stored: Record<string, string>, expected: Partial<TtsSettings>]>([
  [{}, { ...INITIAL_TTS_SETTINGS, enabled: true }],
  // A 0 that the streamer chose stays one.
  [
    { min_message_length: '0', user_cooldown_ms: '0', playback_gap_ms: '0', volume: '0' },
    { minMessageLength: 0, userCooldownMs: 0, playbackGapMs: 0, volume: 0 },
  ],
  [{ max_comment_length: '0' }, { maxCommentLength: 280 }],
  [
    { user_cooldown_ms: 'abc', volume: 'x' },
    { userCooldownMs: 5000, volume: 0.8 },
  ],
  [
    { user_cooldown_ms: '-5', volume: '1.7' },
    { userCooldownMs: 0, volume: 1 },
  ],
  [
    { enabled: 'false', allow_moderators: 'yes' },
    { enabled: false, allowModerators: false },
  ],
  [
    { blocked_words: 'Foo\nbar,foo', command_prefix: 'tts!' },
    { blockedWords: ['foo', 'bar'], commandPrefix: '!' },
  ],
  [
    { allowed_users: 'followers', fan_club_min_level: '99' },
    { allowedUsers: 'fan_club', fanClubMinLevel: 50 },
  ],
  [
    { allowed_users: 'followers', fan_club_min_level: '0' },
    { allowedUsers: 'followers', fanClubMinLevel: 1 },
  ],
  [{ allowed_users: 'nobody' }, { allowedUsers: 'all' }],
])('stored %j', (stored, expected) => {
  expect(parseTtsSettings(stored)).toMatchObject(expected);
});

test('a prefix that nobody could type keeps the one before it', () => {
  const settings = changeTtsSettings(INITIAL_TTS_SETTINGS, { commandPrefix: ' ?? ' });
  expect(settings.commandPrefix).toBe('??');
  for (const commandPrefix of ['    ', '!!!!', 'a b']) {
    expect(changeTtsSettings(settings, { commandPrefix }).commandPrefix).toBe('??');
  }
});
