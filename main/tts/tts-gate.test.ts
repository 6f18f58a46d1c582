import { expect, test } from 'vitest';
import type { LiveChatPayload } from '#shared/live/events.ts';
import { settled, virtualClock } from '#shared/testing/virtual-clock.ts';
import type { TtsSettings } from '#shared/tts/settings.ts';
import { INITIAL_TTS_SETTINGS } from '#shared/tts/settings.ts';
import type { GenerateTts } from './generate-tts.ts';
import { TtsGate } from './tts-gate.ts';

function speaking(settings: Partial<TtsSettings> = {}, voices: Record<string, string | null> = {}) {
  const clock = virtualClock();
  const spoken: string[] = [];
  const played: unknown[] = [];
  const shown: string[] = [];
  const current = { ...INITIAL_TTS_SETTINGS, enabled: true, ...settings };
  const speech = { generate: (async () => ({ ok: true, base64: 'mp3' })) as GenerateTts };
  const gate = new TtsGate({
    clock,
    random: () => 0,
    settings: () => current,
    alwaysRead: (handle) => (handle in voices ? { voice: voices[handle] ?? null } : undefined),
    generateTts(text, voice) {
      spoken.push(`${voice}: ${text}`);
      return speech.generate(text, voice);
    },
    play: (message) => played.push(message),
    logEvent: ({ label }) => shown.push(label),
    log: () => {},
  });
  const say = async (handle: string, comment = 'hello', fields: Partial<LiveChatPayload> = {}) => {
    const user = { id: null, handle, displayName: handle, avatar: null };
    gate.handleChatForTts({
      comment,
      atUser: false,
      isFollower: false,
      isSubscriber: false,
      user,
      ...fields,
    });
    await settled();
  };
  return { gate, clock, say, spoken, played, shown, current, speech };
}

test('a message is played as the streamer has set it, and shown', async () => {
  const { say, played, shown, spoken } = speaking({ volume: 0.5, playbackGapMs: 0 });
  await say('ann', ` ${'😀'.repeat(70)} `);
  expect(spoken).toEqual([`en_us_002: ${'😀'.repeat(70)}`]);
  expect(played).toEqual([{ audioBase64: 'mp3', volume: 0.5, gapMs: 0 }]);
  expect(shown).toEqual([`TTS: ${'😀'.repeat(60)}…`]);
});

test('a message that the pause for everybody refuses leaves its viewer free', async () => {
  const { say, spoken, clock } = speaking();
  await say('ann');
  await clock.advance(300);
  await say('ben');
  await clock.advance(200);
  await say('ben');
  await clock.advance(4000);
  await say('Ann');
  await clock.advance(500);
  await say('Ann');
  expect(spoken).toHaveLength(3);
});

test.each<
  [who: string, settings: Partial<TtsSettings>, handle: string, fields: object, voice: string | null]
>([
  ['a stranger', {}, 'eve', {}, null],
  ['a follower', {}, 'eve', { isFollower: true }, 'en_us_002'],
  ['a moderator', {}, 'eve', { isModerator: true }, null],
  ['a moderator who may speak', { allowModerators: true }, 'eve', { isModerator: true }, 'en_us_002'],
  ['an always-read viewer', { language: 'de' }, 'Ann', {}, 'de_001'],
  ['an always-read viewer in random mode', { randomMode: true }, 'ann', {}, 'en_us_ghostface'],
  ['an always-read viewer with a voice', { randomMode: true }, 'ben', {}, 'fr_001'],
  [
    'somebody whom the platform says mentions another',
    { blockMentions: true },
    'ann',
    { atUser: true },
    null,
  ],
  ['anybody while it is off', { enabled: false }, 'ann', {}, null],
])('%s', async (_, settings, handle, fields, voice) => {
  const { say, spoken } = speaking({ allowedUsers: 'followers', ...settings }, { ann: null, ben: 'fr_001' });
  await say(handle, 'hello', fields);
  expect(spoken).toEqual(voice ? [`${voice}: hello`] : []);
});

test('speech that arrives after the end is silent, and the next session starts anew', async () => {
  const { gate, say, spoken, played, speech } = speaking();
  let arrive = () => {};
  speech.generate = () => new Promise((resolve) => (arrive = () => resolve({ ok: true, base64: 'late' })));
  await say('ann');
  gate.clear();
  arrive();
  await say('ann');
  expect(played).toEqual([]);
  expect(spoken).toHaveLength(2);
});
