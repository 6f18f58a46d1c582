/*
 * Runs the text-to-speech channel handlers on a go-live desk whose service answers are set by each
 * test. `speech` builds the handlers and returns them with the live session's manager, the pairs
 * sent to the service and the logged details, so a test can compare what the session holds with
 * what was stored. The answers object is consulted at each request, which lets a test swap an
 * answer halfway through.
 */
import { expect, test } from 'vitest';
import { fail, ok } from '#shared/result.ts';
import type { TtsSettings } from '#shared/tts/settings.ts';
import type { Answers } from '../live/go-live/testing/go-live-desk.ts';
import { goLiveDesk } from '../live/go-live/testing/go-live-desk.ts';
import { ttsChannels } from './tts.ts';

const down = fail('SERVICE_UNAVAILABLE', 'down');

function speech(answers: Answers = {}) {
  // Pairs in a list, not a map, so that the order of writes and a repeated key stay visible to the
  // assertions.
  const saved: [string, string][] = [];
  const logged: unknown[] = [];
  // Filled in only when the test brought no answer of its own; a test about a failing save keeps
  // its failure.
  answers['PUT /api/tts-settings'] ??= (body) => {
    const { key, value } = body as { key: string; value: string };
    saved.push([key, value]);
    return ok({ settings: Object.fromEntries(saved) });
  };
  const { manager, service, settings, lists } = goLiveDesk({ answers });
  const channels = ttsChannels({
    manager,
    service,
    lists,
    effectSettings: settings,
    generateTts: async (text) => (text ? { ok: true, base64: 'mp3' } : { ok: false, error: 'Empty text' }),
    log: (_level, _message, meta) => logged.push(meta),
  });
  return { channels, manager, settings, saved, logged };
}

type Channels = ReturnType<typeof ttsChannels>;
// Each row gives a call, what the session must hold afterwards and the exact pairs stored, in
// order. The two can differ: a fan club of level 80 is held as `fan_club` with level 50, but
// stored as level 50 followed by the audience `followers`.
test.each<[string, (channels: Channels) => unknown, Partial<TtsSettings>, [string, string][]]>([
  ['a volume', (c) => c.SET_TTS_VOLUME(1.5), { volume: 1 }, [['volume', '1']]],
  ['no pause', (c) => c.SET_TTS_USER_COOLDOWN(0), { userCooldownMs: 0 }, [['user_cooldown_ms', '0']]],
  [
    'a longest message of nothing',
    (c) => c.SET_TTS_MAX_COMMENT_LENGTH(0),
    { maxCommentLength: 1 },
    [['max_comment_length', '1']],
  ],
  ['a prefix', (c) => c.SET_TTS_COMMAND_PREFIX(' ?? '), { commandPrefix: '??' }, [['command_prefix', '??']]],
  ['no prefix', (c) => c.SET_TTS_COMMAND_PREFIX('word'), { commandPrefix: '!' }, [['command_prefix', '!']]],
  [
    'words',
    (c) => c.SET_TTS_BLOCKED_WORDS(['Free  Coins', 'free coins', 7] as string[]),
    { blockedWords: ['free coins'] },
    [['blocked_words', 'free coins']],
  ],
  [
    'a fan club',
    (c) => c.SET_TTS_ALLOWED_USERS('fan_club', 80),
    { allowedUsers: 'fan_club', fanClubMinLevel: 50 },
    [
      ['fan_club_min_level', '50'],
      ['allowed_users', 'followers'],
    ],
  ],
  [
    'subscribers',
    (c) => c.SET_TTS_ALLOWED_USERS('subscribers', null),
    { allowedUsers: 'subscribers', fanClubMinLevel: 1 },
    [
      ['allowed_users', 'subscribers'],
      ['fan_club_min_level', '0'],
    ],
  ],
])('%s: the session holds what is stored', async (_, set, held, stored) => {
  const { channels, manager, saved } = speech();
  expect(await set(channels)).toMatchObject({ ok: true });
  expect(manager.ttsSettings).toMatchObject(held);
  // Compared whole, unlike the held settings above: an extra write or another order fails the row.
  expect(saved).toEqual(stored);
});

test('without one good read the failure is the answer, afterwards what the session holds', async () => {
  const answers: Answers = { 'GET /api/tts-settings': down };
  const { channels } = speech(answers);
  expect(await channels.GET_TTS_SETTINGS()).toEqual(down);
  answers['GET /api/tts-settings'] = ok({ settings: { blocked_words: 'spoiler' } });
  const settings = await channels.GET_TTS_SETTINGS();
  // The answer names only the blocked words, so `enabled` comes from what the session already
  // held.
  expect(settings).toMatchObject({ data: { enabled: true, blockedWords: ['spoiler'] } });
  answers['GET /api/tts-settings'] = down;
  expect(await channels.GET_TTS_SETTINGS()).toEqual(settings);
});

test('a switch that could not be saved holds, until another streamer signs in', async () => {
  const answers: Answers = { 'PUT /api/tts-settings': down, 'GET /api/tts-settings': ok({ settings: {} }) };
  const { channels, settings, manager, logged } = speech(answers);
  expect(await channels.SET_TTS_ENABLED(false)).toMatchObject(down);
  expect(logged).toEqual([{ value: false, code: down.code }]);
  // The read succeeds with no stored settings, and still must not turn the unsaved switch back on.
  expect(await channels.GET_TTS_SETTINGS()).toMatchObject({ data: { enabled: false } });
  // Ends the hold on the unsaved value; the next read brings the switch back to true.
  settings.forget();
  await channels.GET_TTS_SETTINGS();
  expect(manager.ttsSettings.enabled).toBe(true);
});

test('a stuck clip is noted as far as the notice makes sense', () => {
  const { channels, logged } = speech();
  channels.TTS_PLAYBACK_ISSUE(undefined);
  channels.TTS_PLAYBACK_ISSUE({ reason: 'bored', positionMs: 12.6, detail: 'x'.repeat(400) } as never);
  // One entry for two calls, as `undefined` is dropped. The unknown reason is replaced, 12.6 is
  // rounded to 13, the absent `queued` becomes null and 400 characters are cut to 300.
  expect(logged).toEqual([{ reason: 'unknown', positionMs: 13, queued: null, detail: 'x'.repeat(300) }]);
});
