/*
 * Checks the arithmetic of the goals first, then the bars' course through a whole session,
 * including edits, lost connections and new broadcasts. `watched` connects a session with one bar;
 * `likes` reports a room total and lets 4 seconds pass, in which the bars are sampled; `shown`
 * reads the newest post to the overlay. Every goal reached sends its command twice, so the length
 * of `sent` is twice the number of goals that fired.
 */
import { expect, test } from 'vitest';
import type { LiveLikeGoalBar } from '#shared/rules/likes-goal.ts';
import { LIKES_GOAL_TRIGGER_DEFAULT } from '#shared/rules/likes-goal.ts';
import { ANN, command, GAME, liveSession } from '../testing/live-session.ts';
import { seedStateToTotal, segmentSize } from './like-goals.ts';

/**
 * Its goals lie at 1000, 2000, 3000 and so on, and the trigger belongs to the game that the
 * session plays.
 */
const bar: LiveLikeGoalBar = {
  elementId: 'bar',
  baseTarget: 1000,
  incrementMode: 'add',
  incrementValue: 1000,
  trigger: { ...LIKES_GOAL_TRIGGER_DEFAULT, enabled: true, gameId: GAME, commandId: 'party', recurrence: 2 },
};

test.each([
  ['add', [1000, 2000, 3000, 4000]],
  ['double', [1000, 2000, 4000, 8000]],
] as const)('goals that %s', (incrementMode, targets) => {
  const goal = { ...bar, incrementMode };
  // One like short of a target leaves that goal open, so the index of the state equals the
  // position in the list. Doubling at 7999 has passed 1000, 2000 and 4000; the open segment starts
  // at 4000, is 4000 long and ends at 8000.
  const reached = targets.map((total) => seedStateToTotal(goal, total - 1));
  expect(reached.map((state, index) => state.likesAtSegmentStart + segmentSize(goal, index))).toEqual(
    targets,
  );
});

async function watched(more: Partial<Parameters<typeof liveSession>[0]> = {}) {
  const session = liveSession({ config: { commands: [command('party')], likeGoalBars: [bar] }, ...more });
  await session.connect();
  const likes = async (roomTotal: number) => {
    // The viewer's own count stays at 1 throughout, as the bars follow `roomTotal` alone.
    session.send('like', { user: ANN, likeCount: 1, roomTotal });
    await session.clock.advance(4000);
  };
  const shown = () => {
    const post = session.posts.findLast(({ path }) => path === '/api/overlay-likes-goal');
    return (post?.body as { goals: object[] } | undefined)?.goals;
  };
  return { ...session, likes, shown };
}

test('a stream that is joined midway reaches only new goals, a few at a time', async () => {
  const { likes, shown, sent, clock, lines } = await watched();
  // The first total only seeds: 2000 is passed silently, and 500 of the next 1000 likes give the
  // fraction 0.5.
  await likes(2500);
  expect(shown()).toEqual([
    {
      elementId: 'bar',
      current: 2500,
      target: 3000,
      fillFraction: 0.5,
      segmentIndex: 2,
      justCompleted: false,
    },
  ]);
  // This passes five goals, 3000 to 7000, but one sample fires three at most: the bar stops at the
  // target 6000 after six commands. The next sample takes the other two, which makes ten.
  await likes(7200);
  expect(shown()).toMatchObject([{ current: 7200, target: 6000, justCompleted: true }]);
  await clock.advance(500);
  expect(sent.map(({ at }) => at)).toEqual([8000, 8100, 8200, 8300, 8400, 8500]);
  expect(lines()[0]).toBe('Likes goal reached');

  // Nobody has to like again for the rest.
  await clock.advance(4000);
  expect(shown()).toMatchObject([{ target: 8000, justCompleted: true }]);
  expect(sent).toHaveLength(10);
});

test('an edited goal shows its new target at once, and fires nothing for it', async () => {
  const { likes, shown, manager, sent } = await watched();
  await likes(1500);
  // With a base of 300 the goals are 300, 1300 and 2300, so at 1500 likes the edited bar aims at
  // 2300.
  manager.updateConfig({
    likeGoalBars: [
      { ...bar, baseTarget: 300 },
      { ...bar, elementId: 'new' },
    ],
  });
  expect(shown()).toMatchObject([
    { elementId: 'bar', target: 2300 },
    { elementId: 'new', target: 2000 },
  ]);
  await likes(1501);
  expect(sent).toEqual([]);
  // The trigger still names the former game, so the bar completes its goal at 2000 but sends no
  // command.
  manager.updateConfig({ likeGoalBars: [bar], gameId: 'another' });
  await likes(2100);
  expect(shown()).toMatchObject([{ elementId: 'bar', justCompleted: true }]);
  expect(sent).toEqual([]);
});

test('a goal that was reached before a lost connection isn’t reached again after it', async () => {
  const { likes, connectors, clock, sent, manager } = await watched();
  await likes(900);
  await likes(1100);
  connectors[0]?.emit('dropped', undefined);
  await clock.advance(60_000);
  expect(connectors).toHaveLength(2);
  // A total of 1200 is no less than half of 1100, so it is read as the same broadcast, and the
  // goal at 1000 stays passed.
  await likes(1200);
  expect(sent).toHaveLength(2);
  manager.disconnect();
  await clock.advance(60_000);
  expect(sent).toHaveLength(2);
});

test('a goal goes on when the broadcast is begun anew, and counts nothing twice after a short break', async () => {
  const { likes, shown, connectors, clock, sent, manager } = await watched();
  const reconnect = async () => {
    connectors.at(-1)?.emit('dropped', undefined);
    await clock.advance(60_000);
  };
  await likes(900);
  await reconnect();
  // 40 is less than half of 900, so a new broadcast is assumed and the 900 are kept as earlier
  // likes: 940.
  await likes(40);
  expect(shown()).toMatchObject([{ current: 940, target: 1000 }]);
  await likes(110);
  await reconnect();
  // The present broadcast had told 110, and 130 isn't below half of that, so the earlier 900 are
  // added once: 1030, not 1140.
  await likes(130);
  expect(shown()).toMatchObject([{ current: 1030, target: 2000 }]);
  expect(sent).toHaveLength(2);
  expect(manager.sessionStats.likes).toBe(1030);
});
