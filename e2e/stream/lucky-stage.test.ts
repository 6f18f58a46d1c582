/*
 * Posts composed plays straight to a local service, without the app, and checks what open stream
 * pages show and sound. Two clocks are at work: the service runs on a virtual one that tests can
 * advance, while the pages keep real time, which `freezeTime` can hold still. A fixed winner and
 * seed make the plays repeatable, so positions, start times and tones can be compared with exact
 * values.
 */
import { join } from 'node:path';
import type { Page } from 'puppeteer-core';
import { assert, expect, test } from 'vitest';
import { startForTest } from '#local-service/testing/start.ts';
import { luckyFixtureEntries } from '#scenes/lucky/fixtures.ts';
import { composeLuckyPlay } from '#shared/lucky/compose-play.ts';
import type { LuckyDesign } from '#shared/lucky/designs.ts';
import { LUCKY_CARD_DESIGNS, LUCKY_WHEEL_DESIGNS } from '#shared/lucky/designs.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { until } from '../harness/app.ts';
import { heardSounds, heardTones } from '../harness/heard-sounds.ts';
import { startBroadcaster } from '../harness/stream-page.ts';

const streamPageDir = join(process.env.KELVORI_BUILD ?? '', 'stream-page');

async function startStream(kind: LuckyKind) {
  const clock = virtualClock();
  const { call } = await startForTest({ clock, streamPageDir });
  const link: string = (await call('GET /lucky-widgets')).data.widgets[kind].obsUrl;
  const broadcaster = await startBroadcaster();
  // `change` is laid over the finished message, so it can hold what composing would not produce,
  // such as a winner that is not among the entries. The value returned is the composition without
  // those changes.
  async function play(design: LuckyDesign, change: Partial<LuckyPlayMessage> = {}, style = {}) {
    const composed = composeLuckyPlay({
      playId: crypto.randomUUID(),
      kind,
      profileGameId: 'game',
      style: { design, ...style },
      entries: luckyFixtureEntries(8),
      winnerId: 'fx-4',
      seed: 7,
      randomInt: () => 0,
    });
    assert(composed);
    await call(`POST /lucky-widgets/${kind}/play`, { ...composed.message, ...change });
    return composed;
  }
  return {
    clock,
    play,
    open: async () => (await broadcaster.open(link)).page,
    cancel: (playId: string) => call(`POST /lucky-widgets/${kind}/cancel`, { playId }),
  };
}

const HOUR_MS = 3_600_000;
/** A play that lands, and outlasts the test. */
const staying = (landMs: number) => ({ timeline: { landMs, fireMs: landMs, durationMs: HOUR_MS } });
/**
 * The attribute names what is really drawn, which is `fallback` when the design asked for cannot
 * be used.
 */
const shows = (page: Page, renderer: string) => page.waitForSelector(`[data-renderer="${renderer}"]`);
const empties = (page: Page) => page.waitForFunction(() => !document.querySelector('.lucky-stage'));

/** By the page's `performance.now()`. */
const startOf = (page: Page) =>
  page.$eval('.lucky-design', (root) => Number(root.getAnimations()[0]?.startTime));

/** Stops `performance.now()`, so that no stall of the machine makes a play late. Timers and motion go on. */
const freezeTime = (page: Page) =>
  page.evaluate(() => {
    const now = performance.now();
    performance.now = () => now;
    return now;
  });

test('a page opened in mid-play joins in, and a cancel fades both', async () => {
  const stream = await startStream('wheel');
  const first = await stream.open();
  // Frozen before the post, so the play has to start at exactly this reading.
  const postedAt = await freezeTime(first);
  const { message } = await stream.play('reel', staying(500));
  await shows(first, 'reel');
  const ageMs = HOUR_MS / 6;
  // Ten minutes pass for the service alone: 3,600,000 / 6 = 600,000 ms, well inside the play's
  // hour. A page that joins late must set its start that far back. If the play reached it at 800
  // ms, the start is -599,200, and adding the age gives 800 again.
  await stream.clock.advance(ageMs);
  const late = await stream.open();
  await shows(late, 'reel');
  // The play reached it at some time since it was opened.
  const receivedAt = (await startOf(late)) + ageMs;
  expect(receivedAt).toBeGreaterThan(0);
  expect(receivedAt).toBeLessThan(await late.evaluate(() => performance.now()));

  // Another play's cancel repeats the running one.
  await stream.cancel('another');
  for (const page of [first, late]) {
    await until('the landing', () =>
      page.$eval('.lucky-band__win', (win) => getComputedStyle(win).opacity !== '0'),
    );
    // Picks the first tile whose right edge lies beyond the middle of the window. In a window
    // 1,000 wide, a tile ending at 480 is passed over and the next one, ending at 620, is the one
    // under the marker.
    const underMarker = await page.$$eval(
      '.lucky-band__slot',
      (tiles) =>
        tiles
          .find((tile) => tile.getBoundingClientRect().right > innerWidth / 2)
          ?.querySelector('.lucky-label')?.textContent,
    );
    expect(underMarker).toBe('Spawn Zombies');
  }
  // No decimals are compared, so the start may differ by less than half a millisecond.
  expect(await startOf(first)).toBeCloseTo(postedAt, 0);
  // This time the id is that of the running play, so both pages have to clear.
  await stream.cancel(message.playId);
  await Promise.all([first, late].map(empties));
});

test.each([
  ['wheel', LUCKY_WHEEL_DESIGNS],
  ['cards', LUCKY_CARD_DESIGNS],
] as const)(
  'each design of the %s replaces the one before, an unknown one is a plain card, and nothing stays behind',
  async (kind, designs) => {
    const stream = await startStream(kind);
    const page = await stream.open();
    // No cancel is sent in between: a new play has to push out the running one, although that
    // would last an hour.
    for (const design of designs) {
      await stream.play(design, staying(500));
      await shows(page, design);
    }
    // The winner's id matches none of the entries, so the plain card has to step in for the
    // design.
    await stream.play(designs[0], { ...staying(500), winnerId: 'gone' });
    await shows(page, 'fallback');
    // This play ends by itself after 900 ms, without a cancel. An animation left over from an
    // earlier design would show up in the count below.
    await stream.play(designs[0], { timeline: { landMs: 500, fireMs: 500, durationMs: 900 } });
    await empties(page);
    expect(await page.evaluate(() => document.getAnimations().length)).toBe(0);
  },
);

test('ticks keep time with the motion, a winner’s sound replaces the chime, and a muted play is silent', async () => {
  const stream = await startStream('wheel');
  const page = await stream.open();
  await freezeTime(page);
  // Both recorders must be in place before the first play, or its early ticks would go unheard.
  const [clips, tones] = [await heardSounds(page), await heardTones(page)];
  // The wave form tells the chime's tones from the ticks.
  const chimes = async () => (await tones()).filter(({ wave }) => wave === 'sine');

  const landMs = 5000;
  const { plan } = await stream.play('classic', staying(landMs));
  await until('the chime', async () => (await chimes()).length > 0);
  const startedAt = await startOf(page);
  const ticks = plan.cues.filter(({ cue }) => cue === 'tick');
  const heard = await tones();
  // The plan's times belong to its own landing, while this play lands at 5,000 ms, so they are
  // scaled. A tick planned at 2,000 with a landing at 8,000 is due at 2,000 / 8,000 * 5,000 =
  // 1,250. The landing itself closes the list with the chime's first tone; its second tone is what
  // `slice` leaves out.
  expect(heard.slice(0, -1).map(({ atMs }) => atMs - startedAt)).toEqual(
    [...ticks.map(({ atMs }) => (atMs / plan.landMs) * landMs), landMs].map((ms) => expect.closeTo(ms, 0)),
  );

  await stream.play('orbit', staying(landMs), { sound: { enabled: false } });
  await shows(page, 'orbit');
  await stream.play('reel', { ...staying(500), winnerAudioUploadId: 'sound-bell' });
  await until('the clip', async () => (await clips()).length > 0);
  expect(await clips()).toMatchObject([{ name: 'Bell.wav', volume: 0.5 }]);
  // The two tones of the first play's chime are still the whole count, so neither the muted play
  // nor the one with a clip added a chime.
  expect(await chimes()).toHaveLength(2);
});
