import { expect, test } from 'vitest';
import { luckyProfileSchema } from '#shared/lucky/records-schema.ts';
import { fail, ok } from '#shared/result.ts';
import { GAME } from '../live/testing/live-session.ts';
import { createLuckyOrchestrator } from './orchestrator.ts';
import { entry, FIRE_MS, liveLuckyDesk, TURN_MS } from './testing/lucky-desk.ts';

const MINUTE = 60_000;
const UNREACHABLE = fail('MOD_UNREACHABLE', 'no mod');

test('plays outwait the rest of the only, harsh entry, one rest after another', async () => {
  const { gift, clock, state, posted, notices } = await liveLuckyDesk({ entries: [entry('wipe')] });
  gift('wheel', 10);
  await clock.advance(10 * MINUTE - 1);
  expect(state()).toMatchObject({
    pausedReason: 'no_profile',
    pausedUntil: 10 * MINUTE,
    resting: [{ gameId: GAME, entryId: 'wipe', until: 10 * MINUTE }],
    queuedTotal: 9,
  });
  await clock.advance(11 * MINUTE);
  expect(posted.map(({ at }) => at)).toEqual([0, 10 * MINUTE, 20 * MINUTE]);
  expect(state()).toMatchObject({ queuedTotal: 7, dropped: 0 });
  expect(notices()).toEqual([{ type: 'no_profile', kind: 'wheel', gameId: GAME, resting: true }]);
});

test('a rest is given back when its command never ran, and otherwise outlives the session', async () => {
  const { gift, clock, orchestrator, posted, manager, connect, state } = await liveLuckyDesk({
    entries: [entry('wipe')],
  });
  gift('wheel', 2);
  await clock.advance(1000);
  orchestrator.skipCurrent('wheel');
  await clock.advance(FIRE_MS);
  manager.disconnect();
  await connect();
  gift('wheel');
  await clock.advance(0);
  expect(posted).toHaveLength(2);
  expect(state()).toMatchObject({ state: 'paused', pausedUntil: 1000 + 10 * MINUTE });
});

test('a rest that ends while the mod is failing leaves the kind free to play', async () => {
  const { gift, clock, orchestrator, posted } = await liveLuckyDesk({ entries: [entry('wipe')] });
  gift('wheel', 2);
  await clock.advance(9 * MINUTE);
  for (const result of [UNREACHABLE, UNREACHABLE]) orchestrator.noteModResult(GAME, result);
  await clock.advance(2 * MINUTE);
  orchestrator.noteModHealthy();
  await clock.advance(0);
  expect(posted.map(({ at }) => at)).toEqual([0, 11 * MINUTE]);
});

test('without entries plays wait five minutes, however often the streamer saves, and go on with the first entry', async () => {
  const { gift, clock, records, state, playLines, posted, notices } = await liveLuckyDesk({ entries: [] });
  const save = (entries: object[]) =>
    records.saveProfile(luckyProfileSchema.parse({ kind: 'wheel', gameId: GAME, enabled: true, entries }));
  gift('wheel', 2);
  await clock.advance(4 * MINUTE);
  gift('wheel', 1, 'Ben');
  await save([entry('tornado', { weight: 0 }), entry('unknown')]);
  await clock.advance(MINUTE + 10_000);
  expect(state()).toMatchObject({ state: 'paused', queued: [{ nickname: 'Ben' }] });
  expect(playLines()).toEqual(['Verer Edive: 2 plays dropped, waited too long']);
  await save([entry('tornado')]);
  await clock.advance(0);
  expect(posted).toHaveLength(1);
  expect(notices()).toEqual([{ type: 'no_profile', kind: 'wheel', gameId: GAME }]);
});

test('a combo that takes longer than the time limit to play out loses nothing', async () => {
  const { gift, clock, sent } = await liveLuckyDesk({ playConfig: { fastMode: false } });
  gift('wheel', 40);
  await clock.advance(40 * TURN_MS);
  expect(sent).toHaveLength(40);
});

test.each([
  ['two hard failures', [UNREACHABLE, UNREACHABLE], 'paused'],
  ['another failure between them', [UNREACHABLE, fail('COMMAND_ERROR', ''), UNREACHABLE], 'paused'],
  ['a success between them', [UNREACHABLE, ok({}), UNREACHABLE], 'idle'],
])('the pause after %s', async (_, results, expected) => {
  const { orchestrator, state } = await liveLuckyDesk();
  for (const result of results) orchestrator.noteModResult(GAME, result);
  expect([state('wheel').state, state('cards').state]).toEqual([expected, expected]);
});

test.each(['Resume', 'a success'])(
  'a failing mod holds the viewers’ plays, not the streamer’s, until %s',
  async (cure) => {
    let isDown = true;
    const desk = await liveLuckyDesk({ answer: () => (isDown ? UNREACHABLE : ok({ success: true })) });
    const { gift, clock, state, posted, playNow, notices, orchestrator } = desk;
    gift('wheel', 3);
    await clock.advance(3 * TURN_MS);
    gift('cards');
    expect(await playNow('wheel', GAME, true)).toEqual({ status: 'playing' });
    await clock.advance(2 * TURN_MS);
    expect(posted.map(({ manual }) => manual)).toEqual([false, false, true]);
    expect(state('cards')).toMatchObject({ pausedReason: 'mod_failing', queuedTotal: 1 });
    expect(notices()).toEqual([{ type: 'mod_failing', kind: null, gameId: GAME }]);

    isDown = false;
    if (cure === 'Resume') orchestrator.resume('cards');
    else await playNow('wheel', GAME, true);
    await clock.advance(4 * TURN_MS);
    expect(posted.slice(-2)).toMatchObject([
      { kind: 'wheel', manual: false },
      { kind: 'cards', manual: false },
    ]);
  },
);

/** Six plays, of which the first two find no mod. */
async function pausedDesk() {
  const mod = { answers: false, takesCommands: false };
  const desk = await liveLuckyDesk({
    answer: () => (mod.takesCommands ? ok({ success: true }) : UNREACHABLE),
    createLucky: (host) => createLuckyOrchestrator(host, async () => ({ ok: mod.answers })),
  });
  desk.gift('wheel', 6);
  await desk.clock.advance(TURN_MS + FIRE_MS);
  return { ...desk, mod };
}

test('once a minute a held play tries a game whose mod answers, and its success ends the pause', async () => {
  const { mod, clock, posted, state, notices } = await pausedDesk();
  await clock.advance(MINUTE);
  expect(posted).toHaveLength(2);
  mod.answers = true;
  await clock.advance(MINUTE);
  expect(posted).toHaveLength(3);
  expect(state()).toMatchObject({ pausedReason: 'mod_failing', queuedTotal: 3 });
  mod.takesCommands = true;
  await clock.advance(MINUTE + 3 * TURN_MS);
  expect(posted).toHaveLength(6);
  expect(state()).toMatchObject({ state: 'idle', dropped: 0 });
  expect(notices()).toHaveLength(1);
});

test('a held play that fails gives the others no longer to wait', async () => {
  const { mod, clock, posted, state } = await pausedDesk();
  mod.answers = true;
  await clock.advance(3.5 * MINUTE);
  mod.answers = false;
  await clock.advance(1.5 * MINUTE);
  expect(posted).toHaveLength(5);
  expect(state()).toMatchObject({ queuedTotal: 0, dropped: 1 });
});

test.each(['RATE_LIMITED', 'MOD_UNREACHABLE'])(
  'after %s held plays of a relayed game go on by themselves',
  async (code) => {
    const createLucky: typeof createLuckyOrchestrator = (host) =>
      createLuckyOrchestrator(host, async () => ({ ok: true }));
    const { gift, clock, orchestrator, posted, state } = await liveLuckyDesk({
      engine: 'roblox',
      createLucky,
    });
    for (const result of [fail(code, ''), fail(code, '')]) orchestrator.noteModResult(GAME, result);
    gift('wheel', 3);
    await clock.advance(2 * MINUTE);
    expect(posted).toHaveLength(3);
    expect(state()).toMatchObject({ state: 'idle', dropped: 0 });
  },
);
