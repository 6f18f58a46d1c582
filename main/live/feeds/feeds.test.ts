/*
 * Checks what the live session tells the engines of the lucky plays, the stream overlays and the
 * mute wheel, and what it does with what they return. The engines are fakes from `recorder`, which
 * note each call in order, so the rules of the engines themselves aren't tested here. `withPlays`
 * and `withOverlays` connect a session with such a fake; a test then sends events of the stream
 * and compares the recorded calls, or the orders that reached the game. In the other direction,
 * the plays act on the session through the host that it passes to `createLucky`.
 */
import { expect, test } from 'vitest';
import type { LuckyTrigger } from '#shared/lucky/live-config.ts';
import { DEFAULT_LUCKY_PLAY_CONFIG } from '#shared/lucky/play-config.ts';
import { DEFAULT_LUCKY_STYLE } from '#shared/lucky/style.ts';
import type { StreamOverlayLiveConfig } from '#shared/stream-overlays/live-config.ts';
import { ANN, command, GAME, liveSession } from '../testing/live-session.ts';
import type {
  LuckyEngine,
  LuckyFireRequest,
  LuckyFireResult,
  LuckyHost,
  LuckyQueueItem,
} from './lucky-engine.ts';
import type { MuteWheelEngine } from './mute-wheel.ts';
import type { OverlayEngineOutput, StreamOverlayEngine } from './overlay-engine.ts';

const BEN = { id: '2', handle: 'ben', displayName: null, avatar: null };

/** A fake engine that records its calls, and returns what `answer` gives. */
function recorder<E extends object>(answer: (name: keyof E, ...args: never[]) => unknown) {
  const calls: [name: string, ...args: unknown[]][] = [];
  const note =
    (name: string) =>
    (...args: unknown[]) => {
      calls.push([name, ...args]);
      return answer(name as keyof E, ...(args as never[]));
    };
  // The proxy answers every property with a function that records, so no engine method has to be
  // listed here. The call is noted before `answer` runs.
  return { engine: new Proxy({}, { get: (_, name: string) => note(name) }) as E, calls };
}

const trigger = (fields: Partial<LuckyTrigger>): LuckyTrigger => ({
  id: 'any',
  kind: 'wheel',
  enabled: true,
  trigger: 'gift',
  giftId: null,
  unitsPerPlay: 1,
  minUnitValue: 0,
  likesRequired: 0,
  chatCommand: null,
  subscribersOnly: false,
  cooldownMs: 0,
  userCooldownMs: 0,
  ...fields,
});

/**
 * `config` is spread over the defaults, so a test can change the engine or take the game away with
 * `gameId: null`.
 */
async function withPlays(triggers: LuckyTrigger[], config: { engine?: string; gameId?: string | null } = {}) {
  const { engine, calls } = recorder<LuckyEngine>(() => undefined);
  let host: LuckyHost | undefined;
  const widgets = (['wheel', 'cards'] as const).map((kind) => ({
    kind,
    enabled: true,
    style: DEFAULT_LUCKY_STYLE[kind],
    playConfig: DEFAULT_LUCKY_PLAY_CONFIG,
  }));
  const session = liveSession({
    isEnabled: (flag) => flag === 'lucky.widgets',
    createLucky(given) {
      // The session hands over its host here; the cast in the return value relies on this having
      // happened.
      host = given;
      return engine;
    },
    config: { commands: [command('prize')], lucky: { widgets, profiles: [], triggers }, ...config },
  });
  await session.connect();
  const items = () => calls.filter(([name]) => name === 'enqueue').map(([, item]) => item as LuckyQueueItem);
  // The kind and trigger of each queued play, in the order of queueing, such as "wheel rose".
  const won = () => items().map(({ kind, triggerId }) => `${kind} ${triggerId}`);
  return { ...session, calls, items, won, host: host as LuckyHost };
}

test('a gift counts once for the wheel and once for the cards, for the trigger that names it first', async () => {
  const { sendGift, won, items } = await withPlays([
    trigger({ minUnitValue: 100 }),
    trigger({ id: 'rose', giftId: 'rose', unitsPerPlay: 5 }),
    trigger({ id: 'cards', kind: 'cards', sortOrder: 2 }),
    trigger({ id: 'first', kind: 'cards', sortOrder: 1, cooldownMs: 30_000 }),
  ]);
  sendGift('rose', { repeatCount: 3, repeatEnd: false });
  // The count of a combo is a running total: 3 and then 7 are seven roses, not ten. That passes
  // the 5 for a play once, with the second event.
  sendGift('rose', { repeatCount: 7, repeatEnd: true });
  // 99 diamonds miss the minimum of 100, while the 1 in currency below meets it: the two units
  // aren't compared by their bare numbers.
  sendGift('lion', { value: { amount: 99, unit: 'diamonds' } });
  sendGift('lion', { value: { amount: 1, unit: 'currency' }, user: BEN });
  // Of the two cards triggers the one with the lower `sortOrder` plays. While it cools down, the
  // other doesn't step in for the later gifts.
  expect(won()).toEqual(['cards first', 'wheel rose', 'wheel any']);
  expect(items()[1]).toMatchObject({
    source: 'gift',
    trigger: 'gift',
    sender: { nickname: 'Ann' },
    gift: { id: 'rose', name: 'rose' },
  });
});

test('a viewer has to wait for the next play; nobody knows who is nobody', async () => {
  const { send, won, clock } = await withPlays([trigger({ trigger: 'share', userCooldownMs: 60_000 })]);
  for (const user of [ANN, BEN, ANN, null, null]) send('share', { user });
  // Ann and Ben play once each, Ann's second share is too early, and both shares without a user
  // count, since there is no viewer to hold a cooldown against.
  expect(won()).toHaveLength(4);
  // Exactly the cooldown: at 60,000 ms the viewer may play again.
  await clock.advance(60_000);
  send('share', { user: ANN });
  expect(won()).toHaveLength(5);
});

test.each([
  ['unity', 15, 6],
  ['roblox', 15, 2],
  ['unity', 0, 0],
])('on %s, %i likes for a play give %i plays for 90 likes', async (engine, likesRequired, plays) => {
  const { send, won } = await withPlays([trigger({ trigger: 'like', likesRequired })], { engine });
  // The rest is carried over: 40 likes give 2 plays and leave 10, which with the next 50 give 4
  // more. Without the carry it would be 2 and 3. A requirement of 0 gives no play at all.
  for (const likeCount of [40, 50]) send('like', { user: ANN, likeCount });
  expect(won()).toHaveLength(plays);
});

test('without a game nothing can be won, and the streamer hears it once', async () => {
  const { send, won, lines } = await withPlays([trigger({ trigger: 'share' })], { gameId: null });
  send('share', { user: ANN });
  send('share', { user: BEN });
  expect(won()).toEqual([]);
  // Two shares, one line: the hint isn't repeated for each lost play.
  expect(lines()).toEqual(['Vizar plays need a game: open a game page']);
});

test('a won prize reaches the game, and the plays hear how it went', async () => {
  const { host, sent, calls, clock, lines, manager } = await withPlays([]);
  const request: LuckyFireRequest = {
    mode: 'live',
    kind: 'wheel',
    playId: 'play',
    gameId: GAME,
    engine: 'unity',
    entry: {
      id: 'tornado',
      commandParams: { name: '{nickname}' },
      keyboardKeys: null,
      keyboardDurationMs: null,
    },
    command: command('prize'),
    repetition: 0,
    trigger: 'gift',
    telemetryTriggerType: null,
    giftId: 'rose',
    sender: { nickname: 'Ann', username: 'ann', userPicture: null },
    label: 'Verer Edive: Tornado',
  };
  const results: LuckyFireResult[] = [];
  host.fire(request, (result) => results.push(result));
  await clock.advance(10);
  // The placeholder in the entry's parameters is filled with the sender's nickname before the
  // order goes out.
  expect(sent[0]?.order).toMatchObject({ command: 'prize', params: { name: 'Ann' } });
  expect(results).toEqual([{ ok: true }]);
  // The result goes two ways: to the callback of this request, and to the engine, which pauses
  // plays while the game accepts none.
  expect(calls.at(-1)).toEqual(['noteModResult', GAME, { ok: true }]);
  expect(lines()).toEqual([]);

  manager.lucky.setLuckyEnabled('wheel', false);
  // The host shows the new state at once, without a new config.
  expect(host.getWidget('wheel')).toMatchObject({ enabled: false });
  expect(calls.at(-1)).toEqual(['disable', 'wheel']);
});

/**
 * `answer` gives the parts of an output that matter to a test; the empty defaults stand for an
 * engine that has nothing to fire or show.
 */
async function withOverlays(answer: (name: keyof StreamOverlayEngine) => Partial<OverlayEngineOutput>) {
  const { engine, calls } = recorder<StreamOverlayEngine>((name) => ({
    progress: [],
    fires: [],
    snapshotChanged: false,
    ...answer(name),
  }));
  const session = liveSession({
    streamOverlays: engine,
    config: { commands: [command('new-id', { code: 'party' })] },
  });
  await session.connect();
  return { ...session, calls };
}

test('the overlays follow the stream from its start to its end', async () => {
  const { send, sendGift, calls, clock, manager } = await withOverlays(() => ({}));
  sendGift('rose', { repeatCount: 2 });
  // A gift without a user still counts for the overlays, under the name "Unknown" and without an
  // id.
  sendGift('clover', { user: null });
  // One event, two calls: the room's total comes first, then the viewer's own batch of 3.
  send('like', { user: BEN, likeCount: 3, roomTotal: 50 });
  send('follow', { user: BEN });
  // Long enough for one `sample`, which the session calls by the clock and not for an event.
  await clock.advance(4000);
  const overlays: StreamOverlayLiveConfig = { overlays: [] };
  // Both changes come in one update, and the engine gets the config before the game.
  manager.updateConfig({ gameId: 'another', streamOverlays: overlays });
  manager.disconnect();
  const viewer = { id: '2', nickname: 'ben', avatarUrl: null };
  // The clean-up before the go-live ends whatever there was.
  expect(calls.slice(1)).toEqual([
    ['setConfig', null],
    ['startStream', GAME, true],
    ['resync', true],
    ['onGift', expect.objectContaining({ giftId: 'rose', units: 2, value: 5, unit: 'diamonds' })],
    ['onGift', expect.objectContaining({ viewer: { id: null, nickname: 'Unknown', avatarUrl: null } })],
    ['roomLikes', 50],
    ['onLikeBatch', viewer, 3],
    ['onFollow', viewer],
    ['sample'],
    ['setConfig', overlays],
    ['setGame', 'another'],
    ['endStream'],
  ]);
});

test('a goal of an overlay fires its event as often as it says, found by its code', async () => {
  // No command has this id any more; the config holds the code `party` under `new-id`, so the
  // lookup has to go by the code.
  const event = { commandId: 'old-id', commandCode: 'party', commandParams: {}, times: 3 };
  const { send, sent, clock, lines } = await withOverlays((name) =>
    name === 'onShare'
      ? {
          fires: [
            { overlayId: 'goal', gameId: GAME, event, count: 2 },
            { overlayId: 'other', gameId: 'another', event, count: 1 },
            { overlayId: 'lost', gameId: GAME, event: { ...event, commandCode: 'gone' }, count: 1 },
          ],
        }
      : {},
  );
  send('share', { user: ANN });
  await clock.advance(5000);
  // The first goal fires 2 times 3 orders, 100 ms apart. The one for another game and the one
  // whose code is gone add nothing.
  expect(sent.map(({ at }) => at)).toEqual([0, 100, 200, 300, 400, 500]);
  expect(lines()).toEqual(Array(6).fill('Likes goal reached'));
});

test('the mute wheel hears of the audience only while it turns', async () => {
  let isLive = false;
  // `isLive` is read at each call, so changing the variable later starts the wheel for the
  // session.
  const { engine, calls } = recorder<MuteWheelEngine>((name) => (name === 'isLive' ? isLive : undefined));
  const { connect, send, sendGift } = liveSession({ muteWheel: engine });
  await connect();
  expect(calls).toContainEqual(['startSession', 'tiktok']);
  const everything = () => {
    sendGift('rose');
    send('share', { user: ANN });
    send('like', { user: BEN });
    // The space and the capital are there on purpose: the wheel is to get the command trimmed and
    // in lower case.
    send('chat', { comment: ' !Spin', user: ANN, isSubscriber: true, isFollower: false, atUser: false });
  };
  // This round must leave no trace; the four calls expected below all come from the second one.
  everything();
  isLive = true;
  everything();
  // The prefix keeps the calls about the audience and drops `isLive` and `startSession`.
  expect(calls.filter(([name]) => name.startsWith('on'))).toEqual([
    [
      'onGift',
      expect.objectContaining({ newUnits: 1, nativeUnit: 'diamonds', viewerKey: '1', viewerName: 'Ann' }),
    ],
    ['onEngagement', 'share', 'Ann'],
    ['onLikes', '2', 15, 'ben'],
    ['onChat', '!spin', true, 'Ann'],
  ]);
});
