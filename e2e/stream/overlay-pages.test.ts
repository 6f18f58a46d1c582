/*
 * Runs the app, the service and a broadcaster's pages together to check what viewers see of the
 * like goal and the coin jar. `startStream` goes live first, and `open` then asks the app for an
 * overlay's link and loads it. One test follows a single page through a celebration and a restyle;
 * the other compares the canvases of two pages.
 */
import { expect, test } from 'vitest';
import { statesOf } from '#local-service/testing/stream-states.ts';
import type { Plain } from '#shared/plain.ts';
import { sanitizeCoinJarLiveState } from '#shared/stream-overlays/sanitize-states.ts';
import { until } from '../harness/app.ts';
import { heardSounds } from '../harness/heard-sounds.ts';
import { liveDesk } from '../harness/signed-in-app.ts';
import { startBroadcaster } from '../harness/stream-page.ts';

async function startStream() {
  const desk = await liveDesk();
  const broadcaster = await startBroadcaster();
  await desk.goLive('game-skyward-isles');
  async function linkOf(type: string) {
    const link = await desk.ask('getStreamOverlayUrl', { id: `overlay-${type}` });
    if (!link.ok) throw new Error(link.message);
    return link.data.obsUrl;
  }
  return { ...desk, linkOf, open: async (type: string) => broadcaster.open(await linkOf(type)) };
}

test('a passed goal celebrates once, with its sound, and not again in a new look', async () => {
  const { ask, control, open } = await startStream();
  const restyle = (style: Plain) => ask('updateStreamOverlay', { id: 'overlay-like_goal', patch: { style } });
  // The room's total is what the goal must show. `likeCount` stays at 5 throughout, so adding it
  // up would give other numbers.
  const like = (roomTotal: number) => control.relay.send('like', { likeCount: 5, roomTotal, user: null });
  await restyle({ sound: { id: 'sound-bell', url: '/art/sound/Bell.wav', name: 'Bell' } });
  const goal = await open('like_goal');
  const heard = await heardSounds(goal.page);
  like(400);
  await goal.sees('400 / 500');

  // The wait starts before the like because the confetti disappears again and could be missed
  // afterwards.
  const confetti = goal.page.waitForSelector('.kvrlg-confetti');
  like(520);
  await confetti;
  await goal.sees('520 / 1,000');
  // The first celebration has to be over before the restyle, so that whatever shows up later could
  // only come from the new look.
  await until('the end of the confetti', async () => !(await goal.page.$('.kvrlg-confetti')));
  await restyle({ design: 'card', celebrate: 'bounce' });
  // The next step is 1,000, and 1,000 - 520 leaves 480. The goal stays passed in the new design,
  // yet neither the bounce nor a second sound may follow.
  await goal.sees('480 to go');
  expect(await goal.page.$('.is-celebrate-bounce')).toBeNull();
  expect(await heard()).toMatchObject([{ name: 'Bell.wav', volume: 0.8 }]);
});

test('gifts drop into the jar, and pages that open later show one and the same pile', async () => {
  const { control, linkOf, open } = await startStream();
  control.relay.gift('Rose', { count: 20 });
  // Listens to the overlay's states directly until all 20 Roses are in. The pages open after that,
  // so they have to build the pile from the state they are given, not from gifts arriving live.
  for await (const { state } of statesOf(await linkOf('coin_jar'))) {
    if (sanitizeCoinJarLiveState(state)?.drops.length === 20) break;
  }

  const jars = [await open('coin_jar'), await open('coin_jar')];
  const piles = () =>
    Promise.all(
      jars.map(({ page }) =>
        page.evaluate(() => {
          const canvas = document.querySelector('canvas');
          const pixels = canvas?.getContext('2d')?.getImageData(0, 0, 800, 600).data;
          // A blank canvas counts as null, so two jars that have drawn nothing are not taken for
          // the same pile.
          return pixels?.some(Boolean) ? canvas?.toDataURL() : null;
        }),
      ),
    );
  const isOnePile = async (other?: string | null) => {
    const [first, second] = await piles();
    // Yields the picture itself once both pages agree on it, and a falsy value until then, which
    // makes `until` try again. While Roses are still falling the two pictures may differ.
    return first !== other && first === second && first;
  };
  const before = await until('the same pile twice', () => isOnePile(null));
  control.relay.gift('Rose');
  // The earlier picture is ruled out, or the old pile would satisfy the wait before the new Rose
  // has landed.
  await until('the new gift in both', () => isOnePile(before || null));
});
