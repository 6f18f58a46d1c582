import { test } from 'vitest';
import type { Screen } from '#e2e/harness/app.ts';
import { until } from '#e2e/harness/app.ts';
import { liveDesk } from '#e2e/harness/signed-in-app.ts';
import { startBroadcaster } from '#e2e/harness/stream-page.ts';
import type { Control } from '#local-service/control.ts';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { noRecords } from '#local-service/records.ts';
import { statesOf } from '#local-service/testing/stream-states.ts';
import { wait } from '#shared/clock.ts';
import { viewer } from './audience.ts';
import { report, reportTimes } from './figure.ts';
import { fullShow, GAME, gaugesOf } from './full-show.ts';
import { preciseClock as clock } from './precise-clock.ts';

const GIFTS = 500;
const GAP_MS = 20;
const FIRST_EVENTS = 500;
const ALL_EVENTS = 20_000;
const EVENTS_AT_ONCE = 20;
const SETTLE_MS = 5000;
const IDLE_MS = 10_000;

/** How long each of the measuring gifts took; its rule names the viewer. */
async function roadTimes(control: Control, sent: number[]): Promise<number[]> {
  const named = () => control.mod(GAME).commands.filter(({ params }) => /^Viewer /.test(String(params.name)));
  await until('the last gift', () => named().length >= sent.length);
  return named().map(({ at, params }) => at - (sent[Number(String(params.name).split(' ')[1])] ?? 0));
}

test('a gift’s road with everything on', async (context) => {
  const full = await fullShow({ clock });
  // Sockets in place of pages: 23 pages drawn without a graphics card would measure this machine's queue.
  for (const link of full.links.values()) {
    const drain = async () => {
      for await (const _ of statesOf(link));
    };
    drain().catch(() => {});
  }
  const bare = await liveDesk({
    clock,
    prepare: ({ control }) =>
      control.edit(SEEDED_LOGIN.email, (account) => {
        const { legal, userGames, mappings } = account;
        Object.assign(account, noRecords(), {
          legal,
          userGames,
          mappings: mappings.filter(
            ({ gameId, giftId }) => gameId === GAME && giftId === 'tiktok-hand-hearts',
          ),
        });
      }),
  });
  await full.start();
  await bare.goLive(GAME);
  await bare.screen.modConnected();
  for (const gift of ['Lucky Clover', 'Card Trick']) full.control.relay.gift(gift, { count: 20 });
  await wait(clock, SETTLE_MS);

  const sides = [full, bare].map(({ control }) => ({ control, sent: [] as number[] }));
  for (let n = 0; n < GIFTS; n++) {
    for (const { control, sent } of sides) {
      sent.push(clock.now());
      control.relay.gift('Hand Hearts', { user: viewer(n) });
      await wait(clock, GAP_MS);
    }
  }
  const [times = [], floor = []] = await Promise.all(
    sides.map(({ control, sent }) => roadTimes(control, sent)),
  );
  const one = { what: 'one rule alone', times: floor };
  await reportTimes(context, 0.5, { what: 'A gift to the game with everything on', times }, one);
  await reportTimes(context, 0.99, { what: 'Its 99th percentile', times }, one);
});

test('memory after many events', async (context) => {
  const { screen, control, start, openPages, ask } = await fullShow();
  const pages = [['the window', screen] as const, ...(await openPages(['coin_jar', 'top_gifters']))];
  const gauges = await Promise.all(pages.map(([, { page }]) => gaugesOf(page)));
  await start();

  let sent = 0;
  async function heldAfter(events: number): Promise<number[]> {
    for (; sent < events; sent++) {
      const user = viewer(sent % 2000);
      if (sent % 4 === 0) control.relay.gift('Hand Hearts', { user });
      else if (sent % 4 === 1) control.relay.send('like', { user, likeCount: 5, roomTotal: sent * 5 });
      else if (sent % 4 === 2) control.relay.send(sent % 8 === 2 ? 'follow' : 'share', { user });
      else control.relay.send('chat', { user, comment: `Hello ${sent}`, atUser: false, isFollower: true });
      // The answer waits behind what the window has been sent.
      if (sent % EVENTS_AT_ONCE === 0) await Promise.all([ask('getLiveStats'), wait(clock, 50)]);
    }
    await wait(clock, SETTLE_MS);
    return Promise.all(gauges.map(({ heldMegabytes }) => heldMegabytes()));
  }
  const early = await heldAfter(FIRST_EVENTS);
  const late = await heldAfter(ALL_EVENTS);
  for (const [index, [name]] of pages.entries()) {
    await report(context, {
      what: `Memory of ${name} after ${ALL_EVENTS} events`,
      value: late[index] ?? Number.NaN,
      unit: 'MB',
      floor: { what: `that after ${FIRST_EVENTS}`, value: early[index] ?? Number.NaN },
    });
  }
});

test('doing nothing', async (context) => {
  const { screen, openPages } = await fullShow();
  const empty = await (await startBroadcaster()).open('data:text/html,');
  // Each in a browser of its own, or they would share a process.
  const shown: [string, Screen][] = [['window', screen]];
  for (const name of ['wheel', 'mute-wheel', 'like_goal', 'coin_jar'])
    shown.push(...(await openPages([name])));
  await wait(clock, SETTLE_MS * 2);

  const idleMs = async ({ page }: Screen) =>
    (await (await gaugesOf(page)).busyMs('ProcessTime', () => wait(clock, IDLE_MS))) / (IDLE_MS / 1000);
  const [floor = 0, ...values] = await Promise.all([empty, ...shown.map(([, page]) => page)].map(idleMs));
  for (const [index, [name]] of shown.entries()) {
    await report(context, {
      what: `The idle ${name}`,
      value: values[index] ?? Number.NaN,
      unit: 'ms a second',
      floor: { what: 'an empty page', value: floor },
    });
  }
});
