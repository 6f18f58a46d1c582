/*
 * Sets up one overlay with a like goal, sends room totals over the relay and compares the bars
 * that the application posts for the stream pages. The steps build on one another: the expected
 * numbers carry over from the likes, edits and lost connections before them.
 */
import { expect, test } from 'vitest';
import { until } from '../harness/app.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

const ISLES = 'game-skyward-isles';

test('a like goal fires once, also across a lost connection and a failed read, and follows its edits', async () => {
  const { ask, control, goLive, ran } = await liveDesk();
  const trigger = { enabled: true, gameId: ISLES, commandId: 'skyward-isles.storm' };
  const goal = (baseTarget: number) => ({
    type: 'like_goal',
    config: JSON.stringify({ baseTarget, incrementValue: 10_000, trigger }),
  });
  const created = await ask('createOverlay', { name: 'Likes' });
  const id = created.ok ? created.data.id : '';
  await ask('updateOverlay', { id, elements: [goal(100)] });
  /** The target of each bar, as the stream pages were told last. */
  const targets = () =>
    control.requests
      .filter(({ path }) => path === '/api/overlay-likes-goal')
      .map(({ body }) => (body as { goals: { target: number; current: number }[] }).goals)
      .at(-1);
  const like = (roomTotal: number) => control.relay.send('like', { likeCount: 5, roomTotal, user: null });
  const shows = (current: number, target: number) =>
    until(`${current} of ${target} likes`, () =>
      targets()?.some((bar) => bar.current === current && bar.target === target),
    );

  await goLive(ISLES);
  like(40);
  await shows(40, 100);
  like(140);
  // 140 passes the target of 100, so the next one is 100 + 10,000 = 10,100, and the goal's command
  // runs.
  await shows(140, 10_100);
  await until('the storm', () => ran(ISLES).length > 0);
  expect(ran(ISLES)).toEqual(['storm']);

  control.relay.cut();
  like(150);
  await shows(150, 10_100);
  const lift = control.fault('GET /api/overlays', { code: 'DB_ERROR' });
  await ask('updateOverlay', { id, elements: [goal(500)] });
  like(160);
  // While the list cannot be read, the goal as last known stays in force: 160 likes still count
  // towards 10,100.
  await shows(160, 10_100);
  lift();
  // No like comes in between, so the new target must arrive by a later read.
  await shows(160, 500);

  // The broadcast is begun anew, and its likes count from 0.
  control.relay.cut();
  like(30);
  // 190 is the 160 from before the cut plus the 30 of the new count.
  await shows(190, 500);
  expect(ran(ISLES)).toEqual(['storm']);
});
