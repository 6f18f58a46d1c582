/*
 * Feeds chat messages to a `TtsGate` and checks what it has generated, played and shown.
 * `speaking` builds the gate on a virtual clock with recording callbacks, and `say` sends one
 * message and waits for its speech. The tests cover who is read and in which voice, the pauses per
 * viewer and for everybody, the limit in a flood, and the reports about failing speech. Since
 * pauses depend on the clock, a test that wants a second message read has to advance it or call
 * `clear`.
 */
import { expect, test } from 'vitest';
import type { LiveChatPayload } from '#shared/live/events.ts';
import { settled, virtualClock } from '#shared/testing/virtual-clock.ts';
import type { TtsSettings } from '#shared/tts/settings.ts';
import { INITIAL_TTS_SETTINGS } from '#shared/tts/settings.ts';
import { chatPayloadFromMessage as fromTwitch } from '../live/connectors/twitch/events.ts';
import { chatPayloadFromMessage as fromYouTube } from '../live/connectors/youtube/chat-messages.ts';
import type { GenerateTts } from './generate-tts.ts';
import { TtsGate } from './tts-gate.ts';

/**
 * Accepted by the gate as audio that can be played, unlike `broken` in the last test.
 */
const MP3 = '//NExAAAAANI';

function speaking(settings: Partial<TtsSettings> = {}, voices: Record<string, string | null> = {}) {
  const clock = virtualClock();
  const spoken: string[] = [];
  const played: unknown[] = [];
  const shown: string[] = [];
  const current = { ...INITIAL_TTS_SETTINGS, enabled: true, ...settings };
  // Held in an object and looked up at each call, so a test can replace `generate` while the gate
  // is running.
  const speech = { generate: (async () => ({ ok: true, base64: MP3 })) as GenerateTts };
  const told: string[] = [];
  const gate: TtsGate = new TtsGate({
    clock,
    // Always the lowest value, which makes the voice of the random mode predictable.
    random: () => 0,
    settings: () => current,
    // Undefined means that the viewer isn't on the list; a null voice means listed, but without a
    // voice of their own.
    alwaysRead: (handle) => (handle in voices ? { voice: voices[handle] ?? null } : undefined),
    generateTts(text, voice) {
      spoken.push(`${voice}: ${text}`);
      return speech.generate(text, voice);
    },
    play: (message) => played.push(message),
    stop: () => told.push('silence'),
    // Reads `isFailing` when called, so it records the state after the change.
    failingChanged: () => told.push(gate.isFailing ? 'failing' : 'works'),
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
    // The gate returns before the speech is there; this lets the pending promises finish, so tests
    // can check at once.
    await settled();
  };
  return { gate, clock, say, spoken, played, shown, current, speech, told };
}

// The spaces around the text are gone, and the label is cut after 60 whole emojis. Each is two
// UTF-16 units, so a cut by `length` would give 30.
test('a message is played as the streamer has set it, and shown', async () => {
  const { say, played, shown, spoken } = speaking({ volume: 0.5, playbackGapMs: 0 });
  await say('ann', ` ${'😀'.repeat(70)} `);
  expect(spoken).toEqual([`en_us_002: ${'😀'.repeat(70)}`]);
  expect(played).toEqual([{ audioBase64: MP3, text: '😀'.repeat(70), volume: 0.5, gapMs: 0 }]);
  expect(shown).toEqual([`TTS: ${'😀'.repeat(60)}…`]);
});

// Ben is refused at 300 ms because ann has just been read, and tries again at 500 ms. Had the
// refusal started a rest of his own, he would still be silent then.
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

// Each row changes the same starting point: speech for followers only, ann always read without a
// voice of her own, ben with one. A null voice in the last column means that nothing may be
// generated.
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

// The payloads come from the real connectors, as the point is what they leave out: neither message
// tells whether its writer follows.
test('where the chat does not say who follows, speech for followers reads everybody', async () => {
  const { gate, spoken, clock } = speaking({ allowedUsers: 'followers' });
  const chatter = { chatterId: '1', chatterName: 'ann', chatterDisplayName: 'Ann' };
  gate.handleChatForTts(fromTwitch({ messageText: 'from Twitch', badges: {}, ...chatter }));
  await clock.advance(500);
  gate.handleChatForTts(fromYouTube({ snippet: { displayMessage: 'from YouTube' } }));
  expect(spoken).toEqual(['en_us_002: from Twitch', 'en_us_002: from YouTube']);
});

// The first speech is requested, the gate cleared, and only then does the speech arrive, so it
// must not be played. Ann is generated again without any time passing, which shows that `clear`
// also ended her rest.
test('speech that arrives after the end is silent, and the next session starts anew', async () => {
  const { gate, say, spoken, played, speech, told } = speaking();
  let arrive = () => {};
  speech.generate = () => new Promise((resolve) => (arrive = () => resolve({ ok: true, base64: 'late' })));
  await say('ann');
  gate.clear();
  arrive();
  await say('ann');
  expect(played).toEqual([]);
  expect(spoken).toHaveLength(2);
  expect(told).toEqual(['silence']);
});

test('a long message rests its viewer for as long as it is spoken', async () => {
  const { say, spoken, clock, gate } = speaking();
  await say('ann', 'x'.repeat(200));
  await clock.advance(6000);
  // Comes in the middle of the long rest, which the sweep has to leave in force.
  gate.sweep();
  await say('ann');
  await say('ben');
  await clock.advance(6000);
  await say('ann');
  // The voice and its separator take 11 characters, so 211 is the long message and 16 is a
  // `hello`.
  expect(spoken.map((line) => line.length)).toEqual([211, 16, 16]);
});

// The length of speech is estimated from the text, and these letters come from different scripts.
// Whichever it is, one message of full length must leave room for the next viewer half a second
// later.
test.each(['x', 'ж', '❤'])('after 280 times "%s", whoever wrote meanwhile is read, too', async (letter) => {
  const { say, spoken, clock } = speaking();
  await say('ann', letter.repeat(280));
  await clock.advance(500);
  await say('ben');
  expect(spoken).toHaveLength(2);
});

test('in a flood no more speech is made than can be heard soon', async () => {
  const { gate, say, spoken, clock } = speaking();
  const flood = async () => {
    // 120 messages, one every 500 ms, make a flood of 60 seconds, each from another viewer so that
    // no personal rest interferes.
    for (let count = 0; count < 120; count++) {
      await say(`viewer${count}`, 'x'.repeat(50));
      await clock.advance(500);
    }
  };
  await flood();
  // Each takes 4 s with the pause after it.
  expect(spoken.length).toBeGreaterThanOrEqual(60 / 4);
  // 15 can be heard within the minute, 5 more fill 20 seconds in advance, and one is allowed on
  // top: at most 21.
  expect(spoken.length).toBeLessThanOrEqual(60 / 4 + 20 / 4 + 1);
  // Forgets the speech still waiting to be heard, so the next message is generated although no
  // time has passed.
  gate.clear();
  const before = spoken.length;
  await say('ann');
  expect(spoken).toHaveLength(before + 1);
});

// The first two failures are followed by playable audio, which starts the count again. The next
// three in a row give `failing`, the fourth adds no second report, and the last answer gives
// `works`.
test('three failures in a row are told, until speech can be heard again', async () => {
  const { say, clock, speech, told, shown } = speaking();
  // Arrives with `ok: true`, yet counts as a failure, because the gate judges the audio and not
  // just the answer.
  const broken = 'bm8gc291bmQ=';
  for (const answer of [
    { ok: false, error: 'no' },
    { ok: true, base64: broken },
    { ok: true, base64: MP3 },
    { ok: false, error: 'no' },
    { ok: true, base64: broken },
    { ok: false, error: 'no' },
    { ok: false, error: 'no' },
    { ok: true, base64: MP3 },
  ] as const) {
    speech.generate = async () => answer;
    await say('ann');
    // Long enough for ann's rest to end, so that each of the eight answers is really asked for.
    await clock.advance(5000);
  }
  expect(told).toEqual(['failing', 'works']);
  // Only the two playable answers are shown; failed speech leaves no entry.
  expect(shown).toHaveLength(2);
});
