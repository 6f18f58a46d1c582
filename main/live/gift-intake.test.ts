import { expect, test } from 'vitest';
import type { LiveSessionStats } from '#shared/live/session.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { idleEngines } from './testing/idle-engines.ts';
import { ANN, command, gift, liveSession, rule } from './testing/live-session.ts';

test('rules run in the order of the list, those for any gift included', async () => {
  const session = liveSession({
    config: {
      aliases: { '5655': 'rose' },
      gifts: [gift('rose')],
      commands: ['any', 'rose', 'later', 'off', 'twitch'].map((id) => command(id)),
      mappings: [
        rule({ commandId: 'any' }),
        rule({ commandId: 'rose', giftId: 'rose' }),
        rule({ commandId: 'off', giftId: 'rose', enabled: false }),
        rule({ commandId: 'twitch', platform: 'twitch' }),
        rule({ commandId: 'later' }),
      ],
    },
  });
  await session.connect();
  session.sendGift('5655');
  session.sendGift('999');
  expect(session.sent.map(({ code }) => code)).toEqual(['any', 'rose', 'later', 'any', 'later']);
});

test('units and repetitions of one rule follow each other, its delay comes on top', async () => {
  const mappings = [rule({ commandId: 'a', recurrence: 2, delayMs: 500 })];
  const session = liveSession({ config: { commands: [command('a')], mappings } });
  await session.connect();
  session.sendGift('rose', { repeatCount: 3 });
  await session.clock.advance(5000);
  expect(session.sent.map(({ at }) => at)).toEqual([500, 600, 700, 800, 900, 1000]);
});

test.each([
  ['slept for an hour', 3_600_000],
  ['was set back by an hour', -3_600_000],
])('a rule keeps its pace when the machine %s', async (_, jumpMs) => {
  const virtual = virtualClock(0);
  let jumped = 0;
  const clock = { ...virtual, now: () => virtual.now() + jumped };
  const mappings = [rule({ commandId: 'a', recurrence: 100 })];
  const session = liveSession({ clock, config: { commands: [command('a')], mappings } });
  await session.connect();
  session.sendGift('rose');
  await virtual.advance(450);
  jumped = jumpMs;
  await virtual.advance(500);
  expect(session.sent).toHaveLength(10);
});

test('nothing follows after the end of the session', async () => {
  const mappings = [rule({ commandId: 'a', recurrence: 100 })];
  const session = liveSession({ config: { commands: [command('a')], mappings } });
  await session.connect();
  session.sendGift('rose');
  await session.clock.advance(950);
  session.manager.disconnect();
  await session.clock.advance(60_000);
  expect(session.sent).toHaveLength(10);
});

test.each([
  ['once for a combo', false, 1],
  ['for every unit when the rule says so', true, 4],
])('the rule’s sound plays %s', async (_, repeatSoundOnCombo, sounds) => {
  const audioUploads = [
    { id: 'bell', url: 'https://x/bell.mp3', originalName: '', sizeBytes: 1, createdAt: '' },
  ];
  const mappings = [rule({ audioUploadId: 'bell', repeatSoundOnCombo })];
  const session = liveSession({ config: { audioUploads, mappings } });
  await session.connect();
  session.sendGift('rose', { repeatCount: 2, repeatEnd: false });
  session.sendGift('rose', { repeatCount: 4, repeatEnd: true });
  await session.clock.advance(1000);
  expect(session.pushes('LIVE_PLAY_AUDIO')).toHaveLength(sounds);
});

test('totals count units once, and are told once a second', async () => {
  const session = liveSession();
  await session.connect();
  const before = session.pushes('LIVE_STATS').length;
  session.sendGift('rose', { repeatCount: 2, repeatEnd: false });
  session.sendGift('rose', { repeatCount: 5, repeatEnd: true });
  session.sendGift('money', { value: { amount: 9, unit: 'currency' }, user: null });
  await session.clock.advance(1000);
  const told = session.pushes('LIVE_STATS').slice(before) as LiveSessionStats[];
  expect(told).toHaveLength(1);
  expect(told[0]).toMatchObject({ gifts: 6, giftValue: 25, topGifters: [{ nickname: 'Ann', value: 25 }] });
});

test('without ids, the closing frame of a single gift is no second one', async () => {
  const session = liveSession();
  await session.connect();
  const counted = [false, true, true, false, true].map((repeatEnd) => {
    session.sendGift('rose', { repeatEnd });
    return session.manager.sessionStats.gifts;
  });
  expect(counted).toEqual([1, 1, 2, 3, 3]);
});

test('a combo goes on when the catalogue learns its gift in the middle', async () => {
  const session = liveSession();
  await session.connect();
  session.sendGift('5655', { repeatCount: 4, repeatEnd: false });
  session.manager.updateConfig({ aliases: { '5655': 'rose' }, gifts: [gift('rose')] });
  session.sendGift('5655', { repeatCount: 6 });
  expect(session.manager.sessionStats.gifts).toBe(6);
});

test('a gift without value or count is one gift, and reaches every effect', async () => {
  const shown: unknown[] = [];
  const errors: unknown[] = [];
  const streamOverlays = {
    ...idleEngines.streamOverlays,
    onGift(overlayGift: { units: number }) {
      shown.push(overlayGift.units);
      return { progress: [], fires: [], snapshotChanged: false };
    },
  };
  const session = liveSession({
    streamOverlays,
    log: (level, message) => level === 'error' && errors.push(message),
  });
  await session.connect();
  session.sendGift('rose', { value: null, repeatCount: 'many', giftImageUrl: undefined });
  expect(shown).toEqual([1]);
  expect(errors).toEqual([]);
});

test('a gift with malformed members still counts, for whoever can be told', async () => {
  const session = liveSession();
  await session.connect();
  const user = { ...ANN, id: 7, avatar: ['none'] };
  session.sendGift('rose', {
    user,
    giftImageUrl: 7,
    eventId: 7,
    value: { amount: 'much' },
    repeatCount: 1e15,
  });
  session.sendGift('rose', { giftId: null });
  expect(session.lines()).toEqual(['ann sent rose']);
  expect(session.manager.sessionStats).toMatchObject({ gifts: 1, giftValue: 0 });
});

test('a rule that fails takes no other rule with it', async () => {
  const eventPool = { pick: 1 } as never;
  const session = liveSession({
    config: {
      commands: [command('a'), command('b')],
      mappings: [rule({ commandId: 'a', eventPool }), rule({ commandId: 'b' })],
    },
    isEnabled: () => true,
  });
  await session.connect();
  session.sendGift('rose');
  expect(session.sent.map(({ code }) => code)).toEqual(['b']);
});
