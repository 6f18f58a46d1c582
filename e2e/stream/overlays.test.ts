/*
 * Listens to the states that overlay pages are sent, without opening a page, while gifts, likes
 * and other events come in through the relay. `watch` gets a link from the service, takes the
 * first state and then keeps collecting in the background; `shows` polls until the latest state
 * matches. The tests use this to follow live streams, goal steps, restarts and slow or refused
 * posts.
 */
import { expect, onTestFinished, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { statesOf } from '#local-service/testing/stream-states.ts';
import type { StreamOverlayType } from '#shared/stream-overlays/types.ts';
import { STREAM_OVERLAY_TYPES } from '#shared/stream-overlays/types.ts';
import { until } from '../harness/app.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

const GAME = 'game-skyward-isles';
const ANN = { id: '1', handle: 'ann', displayName: 'Ann', avatar: null };

type Desk = Awaited<ReturnType<typeof liveDesk>>;

/** A time zone in which it is noon: a test that runs at midnight would lose the day's tops. */
function zoneAtNoon(): string {
  // The signs in `Etc/GMT` names run the other way: `+3` lies three hours behind UTC. At 15:00 UTC
  // the difference is 3 and `Etc/GMT+3` reads 12:00; at 05:00 it is -7 and `Etc/GMT-7` reads 12:00
  // too.
  const behind = new Date().getUTCHours() - 12;
  return `Etc/GMT${behind < 0 ? behind : `+${behind}`}`;
}

/** Everything that a page is sent from now on. */
async function watch({ service, control }: Desk, route: string) {
  const headers = { cookie: `dn_session=${control.token(SEEDED_LOGIN.email)}` };
  const { data } = await (await fetch(`${service.origin}/api${route}`, { headers })).json();
  const states = statesOf(data.obsUrl);
  // The first state is awaited, so callers of `watch` have one to compare with before they change
  // anything.
  const events = [(await states.next()).value];
  const follow = async () => {
    for await (const event of states) events.push(event);
  };
  // Left running for the rest of the test. The stream may break off when the service stops, and an
  // unhandled rejection would then fail the run.
  follow().catch(() => {});
  // Looks at the newest state alone, so one that is quickly followed by another can pass unseen
  // between two polls.
  const shows = (wanted: object) =>
    expect.poll(() => events.at(-1), { timeout: 20_000 }).toMatchObject(wanted);
  return { events, shows };
}

const watchOverlay = (desk: Desk, type: StreamOverlayType) =>
  watch(desk, `/stream-overlays/overlay-${type}/obs-url`);

test('every overlay moves with the audience, and rests when the platform ends the stream', async () => {
  const desk = await liveDesk();
  const { control, goLive, ask } = desk;
  const pages = await Promise.all(STREAM_OVERLAY_TYPES.map((type) => watchOverlay(desk, type)));
  const [likeGoal, jar] = await Promise.all([
    watchOverlay(desk, 'like_goal'),
    watchOverlay(desk, 'coin_jar'),
  ]);
  await goLive(GAME);
  // A non-empty `stream` shows that going live has reached the service.
  await jar.shows({ state: { stream: expect.stringMatching(/./) } });
  // A second set of watchers records the states once the stream is live. Measured against these,
  // the change from offline to live does not count as movement.
  const atStart = await Promise.all(STREAM_OVERLAY_TYPES.map((type) => watchOverlay(desk, type)));

  // The states arrive also when the service refuses their first posts.
  control.fault('POST /api/stream-overlays/progress', { code: 'DB_ERROR', times: 2 });
  control.relay.gift('Rose', { user: ANN, count: 3 });
  control.relay.send('like', { user: ANN, likeCount: 60, roomTotal: 60 });
  control.relay.send('follow', { user: ANN });
  control.relay.send('share', { user: ANN });
  // Both arrays follow the order of `STREAM_OVERLAY_TYPES`, so one index serves for all three. A
  // type stays in the list while its newest state equals the one at the start, so a failure names
  // the overlays that did not move.
  const unmoved = () =>
    STREAM_OVERLAY_TYPES.filter(
      (_, at) => JSON.stringify(pages[at]?.events.at(-1)) === JSON.stringify(atStart[at]?.events[0]),
    );
  await expect.poll(unmoved, { timeout: 20_000 }).toEqual([]);
  await jar.shows({ state: { seq: 3, gifts: [{ image: expect.stringContaining('/art/gift/'), value: 1 }] } });

  control.relay.end({ message: 'Over', retryable: false });
  await jar.shows({ state: { stream: '', drops: [] } });
  // With the stream over, the goal must rest at 0 with the target and label of the game chosen
  // here.
  await ask('setStreamOverlaysOfflineGame', { gameId: 'game-moss-and-mire' });
  await likeGoal.shows({ state: { current: 0, goal: 2000, label: 'Make it rain' } });
});

test('a goal runs its event once for each step, and the day’s tops outlast a restart', async () => {
  const desk = await liveDesk({ env: { TZ: zoneAtNoon() } });
  const { control, goLive, ask, ran } = desk;
  const id = 'overlay-coin_goal';
  const event = { commandCode: 'spawn_whale', times: 2 };
  await ask('saveStreamOverlayGame', { id, gameId: GAME, config: { goal: 5, event } });
  const [goal, top] = await Promise.all([watchOverlay(desk, 'coin_goal'), watchOverlay(desk, 'top_gifters')]);
  const whales = () => ran(GAME).filter((code) => code === 'spawn_whale').length;
  await goLive(GAME);
  // Six coins pass the step at 5 once, so the event runs a single time, and its `times: 2` makes
  // two whales. The next step is then 10.
  control.relay.gift('Rose', { user: ANN, count: 6 });
  await until('the event at the mod', () => whales() === 2);

  await ask('updateStreamOverlay', { id, patch: { style: { design: 'line' } } });
  // The patch named just the design, so the palette has to survive it.
  await goal.shows({ style: { design: 'line', palette: 'gold' }, state: { current: 6, goal: 10 } });
  // With steps of 4, a total of 6 already lies past the first one, so the goal moves to 8. That
  // step must not run the event again.
  await ask('saveStreamOverlayGame', { id, gameId: GAME, config: { goal: 4, event } });
  await goal.shows({ state: { current: 6, goal: 8 } });
  // The next Rose follows a cut connection. It brings the total to 7, still short of 8, so the
  // whales must stay at two.
  control.relay.cut();
  control.relay.gift('Rose', { user: ANN });
  await goal.shows({ state: { current: 7 } });
  expect(whales()).toBe(2);
  expect(goal.events.filter(({ justCompleted }) => justCompleted)).toHaveLength(1);

  await desk.quit();
  await goal.shows({ state: { current: 0 } });
  // Counted before the restart, so that the wait below needs a newly sent state and cannot be met
  // by one from the first run.
  const before = top.events.length;
  await desk.reopen();
  await until('the resting states', () => top.events.length > before);
  // The 6 coins and the later 1 are both there, so the day's total was carried over the restart.
  await top.shows({ state: { entries: [{ viewer: { name: 'Ann' }, value: 7 }] } });
});

test('the mute wheel keeps its queue’s limit, and leaves an empty page behind a slow service', async () => {
  const desk = await liveDesk();
  const { control, goLive, ask } = desk;
  const triggers = [{ id: 'rose', trigger: 'gift', giftId: 'tiktok-rose' }];
  await ask('updateMuteWheel', { config: { triggers, play: { spinMs: 3000, queueMax: 5 } } });
  const page = await watch(desk, '/mute-wheel');

  // The post is dropped without an answer, and the streamer's test has to report that instead of
  // failing.
  const lift = control.fault('POST /api/mute-wheel/live', { drop: true });
  const frame = {
    v: 1,
    seq: 1,
    spin: null,
    result: null,
    mute: { remainingMs: 9000, totalMs: 9000 },
    queued: 0,
    sound: { enabled: false, volume: 0 },
  } as const;
  expect(await ask('muteWheelTestFrame', frame)).toMatchObject({ data: { status: 'unavailable' } });
  lift();

  await goLive(GAME);
  // `fault` returns the function that lifts it, which runs here when the test ends, even a failed
  // one. Until then each post to the page is 400 ms late.
  onTestFinished(control.fault('POST /api/mute-wheel/live', { delayMs: 400 }));
  control.relay.gift('Rose', { user: ANN, count: 100 });
  // A hundred Roses arrive at once, but no more than `queueMax` may wait behind the spin in
  // progress.
  await page.shows({ frame: { spin: { viewer: 'Ann' }, queued: 5 } });
  await page.shows({ frame: { mute: { totalMs: expect.any(Number) } } });
  // Quitting in the middle of a mute must still get the empty frame through, behind posts that are
  // slow to arrive. Otherwise the page would go on showing the mute.
  await desk.quit();
  await page.shows({ frame: null });
});
