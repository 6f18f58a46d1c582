import { expect, test } from 'vitest';
import type { LiveChatPayload } from '#shared/live/events.ts';
import type { LivePlayAudio } from '#shared/live/session.ts';
import type { JumpscareMapping, JumpscareShowRequest, SoundboardMapping } from '#shared/rules/effects.ts';
import type { CommandExecutionRecord } from '../telemetry.ts';
import { ANN, command, liveSession, rule } from '../testing/live-session.ts';

const effect = {
  enabled: true,
  giftId: null,
  chatCommand: null,
  volume: 0.5,
  cooldownMs: 0,
  audioUploadId: 'bell',
  likesRequired: 15,
};
const sound = (fields: Partial<SoundboardMapping>): SoundboardMapping => ({
  ...effect,
  id: fields.audioUploadId ?? 'sound',
  trigger: 'gift',
  minCoins: null,
  maxCoins: null,
  ...fields,
});
const scare = (fields: Partial<JumpscareMapping>): JumpscareMapping => ({
  ...effect,
  id: 'scare',
  trigger: 'gift',
  mediaUrl: 'https://pics.example/boo.png',
  mediaType: 'image',
  displayDurationMs: 1000,
  mediaSize: 50,
  ...fields,
});
const upload = (id: string) => ({ id, url: id, originalName: '', sizeBytes: 1, createdAt: '' });
const chat = (comment: string, fields: Partial<LiveChatPayload> = {}): LiveChatPayload => ({
  comment,
  atUser: false,
  isFollower: false,
  isSubscriber: false,
  user: ANN,
  ...fields,
});

async function started(config: Parameters<typeof liveSession>[0] & object) {
  const scares: JumpscareShowRequest[] = [];
  const records: CommandExecutionRecord[] = [];
  const audioUploads = ['bell', 'own', 'cheap', 'dear', 'dearer'].map(upload);
  const session = liveSession({
    scareWindow: { show: (request) => scares.push(request), prepare() {} },
    telemetry: { command: (record) => records.push(record) },
    ...config,
    config: { audioUploads, ...config.config },
  });
  await session.connect();
  const played = () => (session.pushes('LIVE_PLAY_AUDIO') as LivePlayAudio[]).map(({ url }) => url);
  return { ...session, played, scares, records };
}

test.each([
  ['the range that holds the price', 'rose', 50, 'diamonds', ['bell', 'cheap']],
  ['the highest ones that hold it', 'rose', 500, 'diamonds', ['bell', 'dear', 'dearer']],
  ['none for a gift with a sound of its own', 'lion', 500, 'diamonds', ['own', 'bell']],
  ['none for what isn’t paid in coins', 'rose', 500, 'bits', ['bell']],
])('sounds by price: %s', async (_, giftId, amount, unit, urls) => {
  const tier = (audioUploadId: string, minCoins: number, maxCoins: number | null) =>
    sound({ audioUploadId, minCoins, maxCoins, trigger: 'gift_value' });
  const { sendGift, played } = await started({
    config: {
      soundboardMappings: [
        sound({ audioUploadId: 'own', giftId: 'lion' }),
        sound({}),
        tier('cheap', 1, 99),
        tier('dear', 100, 999),
        tier('dearer', 100, null),
      ],
    },
  });
  sendGift(giftId, { value: { amount, unit } });
  expect(played()).toEqual(urls);
});

test('a rule that has to rest plays once, however many gifts come; a deleted sound plays nothing', async () => {
  const { sendGift, played, clock, records, manager } = await started({
    config: {
      soundboardMappings: [
        sound({ cooldownMs: 2000 }),
        sound({ audioUploadId: 'own' }),
        sound({ audioUploadId: 'x' }),
      ],
    },
  });
  sendGift('rose', { repeatCount: 5 });
  expect(played()).toEqual(['bell', 'own']);
  expect(records).toHaveLength(6);
  await clock.advance(2000);
  manager.switches.soundboard = false;
  sendGift('rose', { repeatCount: 6 });
  manager.switches.soundboard = true;
  sendGift('rose', { repeatCount: 7 });
  expect(played().slice(2)).toEqual(['bell', 'own']);
});

test('scares show their picture and write a line, except for gifts', async () => {
  const { send, sendGift, scares, records, lines, played } = await started({
    config: {
      jumpscareMappings: [
        scare({ giftId: 'rose' }),
        scare({ id: 'like', trigger: 'like', audioUploadId: 'own' }),
        scare({ id: 'chat', trigger: 'chat_command', chatCommand: ' !Boo', cooldownMs: 9000 }),
      ],
    },
  });
  sendGift('rose', { repeatCount: 2 });
  send('like', { user: ANN, likeCount: 45 });
  send('chat', chat('  !BOO '));
  send('chat', chat('!boo'));
  send('chat', chat('!boo now'));
  expect(lines()).toEqual([
    'ann sent rose x2',
    ...Array(3).fill('Jumpscare: ann liked ×15'),
    'Jumpscare: Ann typed !boo',
  ]);
  expect(scares).toHaveLength(6);
  expect(records).toHaveLength(6);
  expect(scares[0]).toEqual({
    mediaUrl: 'https://pics.example/boo.png',
    mediaType: 'image',
    displayDurationMs: 1000,
    mediaSize: 50,
  });
  expect(played()).toEqual(['bell', 'own', 'bell']);
});

test('a command that has to rest for everybody costs nobody their own turn', async () => {
  const { send, sent, clock, lines, played } = await started({
    config: {
      commands: [command('storm'), command('whale')],
      mappings: [
        rule({
          commandId: 'storm',
          trigger: 'chat_command',
          chatCommand: '!storm',
          cooldownMs: 10_000,
          userCooldownMs: 60_000,
          recurrence: 2,
        }),
        rule({ commandId: 'whale', trigger: 'chat_command', chatCommand: '!storm', subscribersOnly: true }),
      ],
      soundboardMappings: [sound({ trigger: 'chat_command', chatCommand: '!storm', cooldownMs: 20_000 })],
    },
  });
  const ben = { ...ANN, handle: 'Ben', displayName: null };
  send('chat', chat('！Ｓtorm'));
  await clock.advance(9000);
  send('chat', chat('!storm', { user: ben }));
  await clock.advance(1000);
  send('chat', chat('!storm'));
  send('chat', chat('!storm', { user: ben, isSubscriber: true }));
  await clock.advance(1000);
  expect(sent.map(({ at, code }) => [at, code])).toEqual([
    [0, 'storm'],
    [100, 'storm'],
    [10_000, 'storm'],
    [10_000, 'whale'],
    [10_100, 'storm'],
  ]);
  expect(lines()[0]).toBe('Ann typed !storm');
  expect(played()).toEqual(['bell']);
});

test('chat is read aloud by the streamer’s rules, and nothing of it after the end', async () => {
  const spoken: string[] = [];
  const { send, manager, pushes, clock } = await started({
    generateTts: async (text) => {
      spoken.push(text);
      return { ok: true, base64: text };
    },
  });
  manager.changeTtsSettings({ enabled: true, blockedWords: ['darn'], userCooldownMs: 0 });
  send('chat', chat('darn it'));
  send('chat', chat('Hello there'));
  await clock.advance(1000);
  send('chat', chat('Too late'));
  manager.disconnect();
  await clock.advance(1000);
  expect(spoken).toEqual(['Hello there', 'Too late']);
  expect(pushes('TTS_PLAY')).toMatchObject([{ audioBase64: 'Hello there' }]);
});

test('an effect that breaks stops none of the others', async () => {
  const { sendGift, sent, played, posts } = await started({
    scareWindow: {
      show() {
        throw new Error('no display');
      },
      prepare() {},
    },
    config: {
      commands: [command('a')],
      mappings: [rule({ commandId: 'a' })],
      soundboardMappings: [sound({})],
      jumpscareMappings: [scare({ audioUploadId: null })],
    },
  });
  sendGift('rose');
  sendGift('lion');
  expect(sent).toHaveLength(2);
  expect(played()).toHaveLength(2);
  expect(posts.map(({ path }) => path)).toEqual(['/api/overlay-top-gifter']);
});
