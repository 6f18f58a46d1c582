import { expect, test } from 'vitest';
import { fail, ok } from '#shared/result.ts';
import { GAME } from '../live/testing/live-session.ts';
import type { Trouble } from './testing/lucky-desk.ts';
import {
  CHALLENGE,
  entry,
  FIRE_MS,
  liveLuckyDesk,
  OTHER_GAME,
  TIMED_OUT,
  TURN_MS,
} from './testing/lucky-desk.ts';

type Desk = Awaited<ReturnType<typeof liveLuckyDesk>>;

test('a gift turns the wheel, and its winner runs once the wheel has landed', async () => {
  const { gift, clock, posted, fires, playLines, states } = await liveLuckyDesk();
  gift('wheel');
  expect(posted).toEqual([]);
  await clock.advance(TURN_MS);
  expect(posted).toMatchObject([
    {
      winnerId: 'tornado',
      items: [{ label: 'Tornado' }],
      strings: { attribution: 'Spun by Ann', plateTitle: null, upNext: null },
      attribution: { nickname: 'Ann', giftName: 'Rose' },
      localize: { catalogItemIds: ['tornado'] },
      manual: false,
    },
  ]);
  expect(fires()).toEqual([`tornado ${FIRE_MS}`]);
  expect(playLines()).toEqual(['Verer Edive → Tornado (Ann, Rose)']);
  expect(states()).toMatchObject([
    { state: 'playing', inFlight: { nickname: 'Ann', label: 'Tornado', isCatalogueName: true } },
    { state: 'idle', inFlight: null },
  ]);
});

test('both kinds take the stage in turn, oldest first, and faster while many wait', async () => {
  const { gift, clock, posted, sent, states } = await liveLuckyDesk();
  gift('cards', 1, 'Ben');
  gift('wheel', 10);
  gift('cards', 1, 'Cat');
  for (const name of ['Dan', 'Eve']) gift('wheel', 1, name);
  await clock.advance(0);
  expect(states()).toMatchObject([
    { kind: 'wheel', waitingOn: 'cards', queuedTotal: 12, queued: { length: 8 } },
    { kind: 'cards', state: 'playing', queuedTotal: 1 },
  ]);
  await clock.advance(14 * TURN_MS);
  expect(posted.map(({ attribution }) => attribution?.nickname).join(' ')).toBe(
    `Ben ${'Ann '.repeat(10)}Cat Dan Eve`,
  );
  expect(posted.slice(-7).map(({ pace }) => pace)).toEqual([0.45, 0.6, 0.6, 0.6, 1, 1, 1]);
  expect(posted[1]?.strings.upNext).toBe('Next up: Ann, Dan +1');
  expect(posted.slice(1).map(({ at }) => at)).toEqual(
    posted.slice(0, -1).map(({ at, timeline }) => at + timeline.durationMs + 1500),
  );
  expect(sent).toHaveLength(14);
});

test('an anonymous gift turns the wheel without a name, and is counted among those who wait', async () => {
  const { gift, sendGift, clock, posted } = await liveLuckyDesk();
  sendGift('wheel', { user: null });
  await clock.advance(0);
  for (let n = 0; n < 2; n++) sendGift('wheel', { user: null });
  gift('wheel');
  await clock.advance(2 * TURN_MS);
  expect(posted[0]).toMatchObject({ attribution: null, strings: { attribution: null } });
  expect(posted[1]).toMatchObject({ attribution: null, strings: { upNext: 'Next up: Ann +1' } });
});

test.each<[string, { trouble?: Trouble; fireOn?: 'start'; engine?: string }, number[]]>([
  ['after the landing and their delay', {}, [7900, 8000, 8100]],
  ['half a round trip later', { trouble: { afterMs: 400 } }, [8100, 8200, 8300]],
  ['although the post was refused', { trouble: { answer: fail('UNAUTHORIZED', '') } }, [8400, 8500, 8600]],
  ['apart after a post that timed out', { fireOn: 'start', trouble: TIMED_OUT }, [4000, 4100, 4200]],
  ['once on Roblox', { engine: 'roblox' }, [7900]],
])('repetitions fire %s', async (_, { trouble = {}, fireOn, engine }, times) => {
  const entries = [entry('tornado', { recurrence: 3, delayMs: 2000 })];
  const { gift, clock, sent, troubles, cancelled } = await liveLuckyDesk({
    entries,
    engine,
    playConfig: { fireOn },
  });
  troubles.set('play', trouble);
  gift('wheel');
  await clock.advance(TURN_MS);
  expect(sent.map(({ at }) => at)).toEqual(times);
  expect(cancelled).toHaveLength(trouble === TIMED_OUT ? 1 : 0);
});

test('a post that never settles frees the stage, and its play still fires when it does', async () => {
  const { gift, clock, troubles, posted, fires } = await liveLuckyDesk();
  troubles.set('play', { afterMs: 60_000 });
  gift('wheel', 2);
  await clock.advance(0);
  troubles.clear();
  await clock.advance(60_000);
  expect(posted.map(({ at }) => at)).toEqual([0, 15_000]);
  expect(fires()).toEqual([`tornado ${15_000 + FIRE_MS}`, 'tornado 60000']);
});

test('a system clock set back during the post does not freeze the stage', async () => {
  const { gift, clock, troubles, posted, sent } = await liveLuckyDesk();
  troubles.set('play', { afterMs: 100 });
  gift('wheel', 2);
  await clock.advance(50);
  const { now } = clock;
  clock.now = () => now() - 3_600_000;
  await clock.advance(TURN_MS + 100);
  expect([sent.length, posted.length]).toEqual([1, 2]);
});

test('on a keyboard game only a challenge can win, and it fires nothing', async () => {
  const entries = [entry('tornado', { weight: 100 }), { ...CHALLENGE, weight: 1 }];
  const { gift, clock, posted, sent, playLines } = await liveLuckyDesk({ entries, engine: 'keyboard' });
  gift('wheel');
  await clock.advance(FIRE_MS);
  expect(posted[0]?.items).toMatchObject([{ label: 'Sing' }]);
  expect(playLines()).toEqual(['Verer Edive → Sing (Ann, Rose)']);
  expect(sent).toEqual([]);
});

test.each([
  ['unity', 250],
  ['roblox', 3000],
])(
  'on %s, gifts that find the queue full fire %i ms apart, and never a harsh command',
  async (engine, stagger) => {
    const entries = [
      entry('tornado', { weight: 1 }),
      entry('wipe', { weight: 100, delayMs: 60_000 }),
      CHALLENGE,
    ];
    const playConfig = { maxQueue: 1, maxInstantBacklog: 3 };
    const { gift, clock, fires, state, troubles, playLines } = await liveLuckyDesk({
      entries,
      engine,
      playConfig,
    });
    troubles.set('play', { afterMs: 60_000 });
    for (let count = 0; count < 7; count++) {
      gift('wheel');
      await clock.advance(10);
    }
    expect(state()).toMatchObject({ queuedTotal: 1, instantBacklog: 3, dropped: 1 });
    await clock.advance(10_000);
    expect(fires()).toEqual([0, 1, 2, 3].map((n) => `tornado ${20 + n * stagger}`));
    expect(playLines()[0]).toBe('Verer Edive (queue full) → Tornado (Ann, Rose)');
    expect(playLines().at(-1)).toBe('Verer Edive: 1 play dropped, queue full');
  },
);

test('a game switch in mid-play picks again for the same viewer, and drops a Play now', async () => {
  const { gift, clock, posted, cancelled, manager, fires, playNow, notices } = await liveLuckyDesk();
  gift('wheel');
  gift('cards', 1, 'Ben');
  await playNow('wheel', GAME, true);
  await clock.advance(1000);
  manager.updateConfig({ gameId: OTHER_GAME });
  await clock.advance(FIRE_MS);
  const [first, second] = posted;
  expect(cancelled).toEqual([first?.playId]);
  expect(second).toMatchObject({
    replacesPlayId: first?.playId,
    winnerId: 'rain',
    attribution: { nickname: 'Ann' },
  });
  expect(fires()).toEqual([`rain ${1000 + FIRE_MS}`]);
  expect(notices()).toEqual([{ type: 'manual_dropped', kind: 'wheel', reason: 'game_changed' }]);
});

test('a game switch after the first repetition drops the others', async () => {
  const entries = [entry('tornado', { recurrence: 3 })];
  const { gift, clock, manager, sent, posted, playLines } = await liveLuckyDesk({ entries });
  gift('wheel');
  await clock.advance(FIRE_MS);
  manager.updateConfig({ gameId: OTHER_GAME });
  await clock.advance(TURN_MS);
  expect([sent.length, posted.length]).toEqual([1, 1]);
  expect(playLines().at(-1)).toBe('Verer Edive → Tornado skipped (game changed)');
});

test('"DISABLED" ends the viewers’ plays of that kind; a waiting Play now still plays', async () => {
  const { gift, clock, troubles, stored, playNow, posted, sent, playLines } = await liveLuckyDesk();
  troubles.set('play', { afterMs: 100, answer: ok({ dispatched: false, reason: 'DISABLED' }) });
  for (const widget of stored.widgets) widget.enabled = false;
  gift('wheel', 3);
  await clock.advance(0);
  troubles.clear();
  expect(await playNow('wheel', GAME, true)).toEqual({ status: 'queued', ahead: 3 });
  await clock.advance(100);
  gift('wheel');
  await clock.advance(3 * TURN_MS);
  expect(posted.map(({ manual }) => manual)).toEqual([false, true]);
  expect(sent).toHaveLength(1);
  expect(playLines()).toEqual(['Verer Edive: play refused (turned off)', 'Verer Edive → Tornado (mira)']);
});

const ENDINGS: [string, (desk: Desk) => unknown, string][] = [
  ['Clear', ({ orchestrator }) => orchestrator.clear('wheel'), 'Verer Edive: 3 queued plays discarded'],
  [
    'turning it off',
    ({ records }) => records.updateWidget('wheel', { enabled: false }),
    'Verer Edive: 3 queued plays discarded',
  ],
  ['ending the live', ({ manager }) => manager.disconnect(), '3 queued Vizar plays discarded'],
  [
    'losing the flag',
    ({ flag, flagsChanged }) => {
      flag.isOn = false;
      flagsChanged();
    },
    '3 queued Vizar plays discarded',
  ],
];

test.each(ENDINGS)('%s ends the play on stage and those that wait', async (_, end, line) => {
  for (const hasFired of [false, true]) {
    const desk = await liveLuckyDesk();
    desk.gift('wheel', 3);
    await desk.clock.advance(hasFired ? FIRE_MS : 0);
    await end(desk);
    await desk.clock.advance(3 * TURN_MS);
    expect(desk.sent).toHaveLength(hasFired ? 1 : 0);
    expect(desk.cancelled).toEqual(desk.posted.map(({ playId }) => playId));
    expect(desk.playLines().at(-1)).toBe(hasFired ? line.replace('3', '2') : line);
    expect(desk.states().at(-1)).toMatchObject({ state: 'idle', queuedTotal: 0 });
  }
});

test('Skip starts the next play at once, and says "skipped" only when something was', async () => {
  const { gift, clock, orchestrator, troubles, fires, cancelled, playLines } = await liveLuckyDesk();
  troubles.set('play', { afterMs: 100 });
  gift('wheel', 2);
  await clock.advance(0);
  troubles.clear();
  orchestrator.skipCurrent('cards');
  orchestrator.skipCurrent('wheel');
  await clock.advance(FIRE_MS);
  orchestrator.skipCurrent('wheel');
  await clock.advance(TURN_MS);
  expect(fires()).toEqual([`tornado ${FIRE_MS}`]);
  expect(cancelled).toHaveLength(2);
  expect(playLines()).toEqual(['Verer Edive → Tornado skipped', 'Verer Edive → Tornado (Ann, Rose)']);
});

test('plays whose trigger was deleted while they waited are dropped', async () => {
  const { gift, clock, stored, loader, sent, playLines } = await liveLuckyDesk();
  gift('wheel', 3);
  await clock.advance(0);
  stored.triggers = [];
  await loader.refresh();
  await clock.advance(3 * TURN_MS);
  expect(sent).toHaveLength(1);
  expect(playLines().at(-1)).toBe('Verer Edive: 2 plays dropped, trigger removed');
});
