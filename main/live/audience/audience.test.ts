/*
 * Sends follows, memberships, shares and likes through a session on a virtual clock and checks
 * what comes out: commands with their times, log lines, statistics and posts to the overlays.
 * `started` connects a session whose mappings all lead to the one command "a", so the number of
 * sent commands shows how often mappings fired. Time passes only where a test advances the clock,
 * and `stats` does so too.
 */
import { expect, test } from 'vitest';
import type { LiveSessionStats } from '#shared/live/session.ts';
import { ANN, command, liveSession, rule } from '../testing/live-session.ts';

const BEN = { id: '2', handle: 'ben', displayName: 'Ben', avatar: null };
const SECOND = 1000;
const HOUR = 3600 * SECOND;

async function started(mappings: Parameters<typeof rule>[0][], engine = 'unity') {
  const session = liveSession({
    config: {
      engine,
      commands: [command('a')],
      mappings: mappings.map((m) => rule({ commandId: 'a', ...m })),
    },
  });
  await session.connect();
  // Lets a second pass before it takes the newest push, so later times in a test must allow for
  // that second.
  const stats = async () => {
    await session.clock.advance(SECOND);
    return session.pushes('LIVE_STATS').at(-1) as LiveSessionStats;
  };
  return { ...session, stats, times: () => session.sent.map(({ at }) => at) };
}

test('a viewer’s follow fires once within an hour, and again for another game', async () => {
  // Ann's repeat at 59:59 is refused and doesn't renew her hour: at 1:05:01 she fires again,
  // though a renewed hour would have lasted until 1:59:59. Ben's entry is only minutes old, so his
  // second follow fires because of the new game.
  const { send, lines, sent, clock, stats, manager } = await started([
    { trigger: 'follower', recurrence: 2 },
  ]);
  send('follow', { user: ANN });
  await clock.advance(HOUR - SECOND);
  send('follow', { user: ANN });
  send('follow', { user: BEN });
  await clock.advance(SECOND);
  // Two viewers with a recurrence of 2 each; Ann's repeat adds none.
  expect(sent).toHaveLength(4);
  expect(lines()).toEqual([
    'ann followed',
    "ann followed again (only a viewer's first follow each hour fires)",
    'ben followed',
  ]);
  expect((await stats()).followers).toBe(2);

  await clock.advance(5 * 60 * SECOND);
  send('follow', { user: ANN });
  expect(lines()).toHaveLength(4);
  expect(lines()[3]).toBe('ann followed');
  manager.updateConfig({ gameId: 'another' });
  send('follow', { user: BEN });
  expect(lines()[4]).toBe('ben followed');
});

// A direction mark and half a surrogate pair are dropped, and a name of nothing but invisible
// characters becomes "Unknown". The joiner inside the astronaut emoji must stay, or it would fall
// apart into two signs.
test.each([
  ['Ann\u202E', 'Ann followed'],
  ['Ann\ud83d', 'Ann followed'],
  ['\u200B\u3164 ', 'Unknown followed'],
  ['👩‍🚀', '👩‍🚀 followed'],
])('the name %j reads "%s"', async (displayName, line) => {
  const { send, lines } = await started([]);
  // Without a handle the line has to use the display name; otherwise it would read "ann followed".
  send('follow', { user: { ...ANN, handle: null, displayName } });
  expect(lines()).toEqual([line]);
});

test('a membership counts once, however often it is told', async () => {
  const { send, lines, sent } = await started([{ trigger: 'subscribe' }]);
  send('subscribe', { user: BEN });
  send('subscribe', { user: BEN });
  expect(lines()).toEqual(['ben subscribed']);
  expect(sent).toHaveLength(1);
});

// Ann's pause runs from 0 to 60 s. Had the refused share at 30 s started it anew, the one at 61 s
// would be refused as well. Refused shares still count in the statistics, hence 5 in all and 4 for
// Ann.
test('a refused share doesn’t prolong the viewer’s pause', async () => {
  const { send, clock, stats, times } = await started([{ trigger: 'share', userCooldownMs: 60 * SECOND }]);
  for (const user of [ANN, BEN, ANN]) send('share', { user });
  await clock.advance(30 * SECOND);
  send('share', { user: ANN });
  await clock.advance(31 * SECOND);
  send('share', { user: ANN });
  expect(times()).toEqual([0, 0, 61 * SECOND]);
  expect(await stats()).toMatchObject({
    shares: 5,
    topSharers: [{ nickname: 'Ann', value: 4 }, { value: 1 }],
  });
});

// Ann's 10 + 10 + 30 make 50, twice the required 25, and each time sends two commands 100 ms
// apart. Ben stays one short at 24, and his lower room total of 4000 doesn't pull the 5000 down.
test('likes are counted for each viewer until they are enough', async () => {
  const { send, clock, lines, times, stats } = await started([
    { trigger: 'like', likesRequired: 25, recurrence: 2 },
  ]);
  for (const likeCount of [10, 10, 30]) send('like', { user: ANN, likeCount, roomTotal: 5000 });
  send('like', { user: BEN, likeCount: 24, roomTotal: 4000 });
  await clock.advance(SECOND);
  expect(times()).toEqual([0, 100, 200, 300]);
  expect(lines()).toEqual(Array(4).fill('ann liked ×25'));
  expect(await stats()).toMatchObject({
    likes: 5000,
    topLikers: [{ nickname: 'Ann', value: 50 }, { value: 24 }],
  });
});

// Ben takes the lead with a mere tie at 300 and is told at once, but his growth to 310 waits. The
// viewer with id 3 has a single like and causes no post; Ann's 350 overtakes Ben and is told
// without a wait.
test('the overlays hear of the most eager viewer: a new one at once, growth every two seconds', async () => {
  const { send, clock, posts } = await started([]);
  const like = (user: typeof ANN, likeCount: number) => send('like', { user, likeCount });
  like(ANN, 300);
  like(BEN, 300);
  like(BEN, 10);
  await clock.advance(2 * SECOND);
  like({ ...BEN, id: '3' }, 1);
  like(ANN, 50);
  const told = posts.filter(({ path }) => path === '/api/overlay-top-liker').map(({ body }) => body);
  expect(told).toMatchObject([
    { nickname: 'Ann', count: 300 },
    { nickname: 'Ben', count: 300 },
    { nickname: 'Ben', count: 310 },
    { nickname: 'Ann', count: 350 },
  ]);
});
