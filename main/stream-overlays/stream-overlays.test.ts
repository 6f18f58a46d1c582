/*
 * Tests the engine, the poster and the offline publisher together, as `createStreamOverlays`
 * connects them. The service is played by the test: reads return what `served.config` holds, and
 * each post stays open until the test answers it. Time moves only through `pass`, so retries and
 * throttling run without real waiting. Most tests then count the posts or compare their items.
 */
import { expect, test } from 'vitest';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { settled, virtualClock } from '#shared/testing/virtual-clock.ts';
import { createStreamOverlays } from './stream-overlays.ts';
import { dayStoreInMemory, GAME, overlay, viewer } from './testing/overlay-desk.ts';

function desk() {
  const clock = virtualClock();
  // In the order of sending; `answer` settles the promise that the poster is waiting for.
  const posts: { items: unknown; answer(result: ApiResult): void }[] = [];
  const snapshots: unknown[] = [];
  const served = {
    config: ok({ overlays: [overlay('share_goal', { defaultConfig: { goal: 2 } })] }) as ApiResult,
  };
  const overlays = createStreamOverlays({
    service: {
      // Reads the field at each call, so a test changes what the next read returns by assigning
      // `served.config`.
      get: async () => served.config as never,
      post: (_, body) =>
        new Promise(
          (resolve) => void posts.push({ ...(body as { items: unknown }), answer: resolve as never }),
        ),
    },
    dayStore: dayStoreInMemory(clock.now),
    isLive: () => false,
    applyConfig() {},
    pushSnapshot: (snapshot) => void snapshots.push(snapshot),
    clock,
    log() {},
  });
  /** Resolves the newest post with `result` first, if there is one. */
  async function pass(ms: number, result?: ApiResult): Promise<void> {
    if (result) posts.at(-1)?.answer(result);
    await clock.advance(ms);
    await settled();
  }
  return { ...overlays, posts, snapshots, served, pass };
}

// The first post is held open while three shares come in. The second share reaches the goal of 2,
// the third makes the state 3, and the one waiting item has to carry both the newest state and the
// celebration.
test('behind a held answer only the newest state goes, and its celebration goes once', async () => {
  const { engine, loader, posts, pass } = desk();
  engine.setConfig(await loader.load());
  engine.postProgress(engine.startStream(GAME, true).progress);
  for (let share = 0; share < 3; share++) {
    // A full second between shares, so that the engine's throttle lets each state through and only
    // the open post holds them back.
    await pass(1000);
    engine.postProgress(engine.onShare(viewer('ann')).progress);
  }
  await pass(0);
  expect(posts).toHaveLength(1);
  await pass(0, ok({ success: true }));
  expect(posts[1]?.items).toMatchObject([{ state: { current: 3 }, justCompleted: true }]);

  // The failed post marks its overlay as unsent, so the next sample returns the same state, now
  // without the celebration.
  await pass(0, fail('NETWORK_ERROR', 'down'));
  expect(engine.sample().progress).toMatchObject([{ state: { current: 3 }, justCompleted: false }]);
});

// Of 50 pushes at the same instant the first runs at once and the rest become one at the end of
// the gap. By then the stream has ended, so that snapshot says `live: false`.
test('the interface gets the first and the last snapshot of a burst', async () => {
  const { engine, snapshots, pass } = desk();
  engine.startStream(GAME, true);
  for (let event = 0; event < 50; event++) engine.pushSnapshot();
  engine.endStream();
  await pass(1000);
  expect(snapshots).toMatchObject([{ live: true }, { live: false }]);
});

test('resting states are retried, and sent again only when they change or a go-live replaced them', async () => {
  const { offline, posts, served, pass } = desk();
  const configure = (shares: number, followers: number) => {
    const goals = { share_goal: shares, follower_goal: followers } as const;
    const overlays = (['share_goal', 'follower_goal'] as const).map((type) =>
      overlay(type, { defaultConfig: { goal: goals[type] } }),
    );
    served.config = ok({ overlays });
  };
  // Reduces each post to its overlay ids, to show which overlays were sent and not just how many
  // posts there were.
  const sent = () =>
    posts.map(({ items }) => (items as { overlayId: string }[]).map((item) => item.overlayId));
  const both = ['share_goal', 'follower_goal'];
  configure(2, 2);
  offline.setGame(GAME, 'tiktok');
  await pass(0);
  // The first post fails, and within these 30 seconds it is tried again with both overlays.
  await pass(30_000, fail('NETWORK_ERROR', 'down'));
  // Once delivered, the unchanged states cause no third post in ten minutes.
  await pass(600_000, ok({ success: true }));
  expect(sent()).toEqual([both, both]);

  // Only the share goal differs from what was delivered, so the post leaves the follower goal out.
  configure(5, 2);
  offline.refresh();
  await pass(0);
  // Taken back while it is on its way, it is sent again.
  configure(2, 2);
  offline.refresh();
  await pass(0, ok({ success: true }));
  expect(sent().slice(2)).toEqual([['share_goal'], ['share_goal']]);

  offline.holdForLive();
  await pass(600_000, ok({ success: true }));
  // Two posts for both goals and two for the share goal make four; none was added while held for
  // the live stream.
  expect(posts).toHaveLength(4);
  offline.endLive();
  await pass(0);
  expect(sent()[4]).toEqual(both);
});

// A config that changes without `refresh` counts as edited elsewhere and causes no post, even
// after a failed read in between. After `refresh` the new goal is posted.
test('resting states leave alone what was edited elsewhere, and overtake a stream’s last ones', async () => {
  const { offline, posts, served, pass } = desk();
  const delivered = ok({ success: true });
  offline.setGame(GAME, 'tiktok');
  await pass(0);
  await pass(0, delivered);
  served.config = ok({ overlays: [overlay('share_goal', { defaultConfig: { goal: 5 } })] });
  await pass(600_000);
  expect(posts).toHaveLength(1);
  served.config = fail('NETWORK_ERROR', 'down');
  await pass(180_000);
  served.config = ok({ overlays: [overlay('share_goal', { defaultConfig: { goal: 9 } })] });
  await pass(600_000);
  expect(posts).toHaveLength(1);

  // What was edited here is told, also when the service can't be read at first.
  served.config = fail('NETWORK_ERROR', 'down');
  offline.refresh();
  await pass(0);
  served.config = ok({ overlays: [overlay('share_goal', { defaultConfig: { goal: 12 } })] });
  await pass(30_000);
  await pass(0, delivered);
  // `splice(1)` checks the later posts and removes them, so one post is left for the count below.
  expect(posts.splice(1)).toMatchObject([{ items: [{ state: { goal: 12 } }] }]);

  offline.holdForLive();
  offline.liveStarted();
  offline.endLive();
  await pass(0);
  await pass(180_000, delivered);
  await pass(600_000, delivered);
  // The one post left above plus two after the stream: the resting state is sent a second time,
  // although the first was answered with success.
  expect(posts).toHaveLength(3);
});

// `endLive` without a preceding `refresh` posts nothing, though the goal is now 5. With a
// `refresh` whose read failed, the edit is still owed, and `endLive` posts the goal of 12.
test('quitting between streams tells the pages what was edited here, and nothing else', async () => {
  const { offline, posts, served, pass } = desk();
  const edit = (goal: number) => {
    served.config = ok({ overlays: [overlay('share_goal', { defaultConfig: { goal } })] });
  };
  offline.setGame(GAME, 'tiktok');
  await pass(0);
  await pass(0, ok({ success: true }));
  edit(5);
  offline.endLive();
  await pass(0);
  expect(posts).toHaveLength(1);

  served.config = fail('NETWORK_ERROR', 'down');
  offline.refresh();
  await pass(0);
  edit(12);
  offline.endLive();
  await pass(0);
  expect(posts.splice(1)).toMatchObject([{ items: [{ state: { goal: 12 } }] }]);
});

// One `UNAUTHORIZED` answer ends the reading for good here: a config that is available again
// brings no second post in ten minutes.
test('after a sign-out no resting states go out', async () => {
  const { offline, posts, served, pass } = desk();
  offline.setGame(GAME, 'tiktok');
  await pass(0);
  served.config = fail('UNAUTHORIZED', 'Sign in');
  await pass(180_000, ok({ success: true }));
  served.config = ok({ overlays: [overlay('follower_goal')] });
  await pass(600_000);
  expect(posts).toHaveLength(1);
});
