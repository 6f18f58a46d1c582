import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'puppeteer-core';
import { afterAll, assert, beforeAll, expect, test } from 'vitest';
import { startForTest } from '#local-service/testing/start.ts';
import { luckyFixtureEntries } from '#scenes/lucky/fixtures.ts';
import { composeLuckyPlay } from '#shared/lucky/compose-play.ts';
import { LUCKY_CARD_DESIGNS, LUCKY_WHEEL_DESIGNS, type LuckyDesign } from '#shared/lucky/designs.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import { buildStreamPage } from '#start/build.mjs';
import { until } from '../harness/app.ts';
import { heardSounds, heardTones } from '../harness/heard-sounds.ts';
import { startBroadcaster } from '../harness/stream-page.ts';

let built = '';
beforeAll(async () => {
  built = await mkdtemp(join(tmpdir(), 'kelvori-lucky-stage-'));
  await buildStreamPage(built);
});
afterAll(() => rm(built, { recursive: true }));

async function startStream(kind: LuckyKind) {
  const { call } = await startForTest({ streamPageDir: join(built, 'stream-page') });
  const link: string = (await call('GET /lucky-widgets')).data.widgets[kind].obsUrl;
  const broadcaster = await startBroadcaster();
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
    play,
    open: async () => (await broadcaster.open(link)).page,
    cancel: (playId: string) => call(`POST /lucky-widgets/${kind}/cancel`, { playId }),
  };
}

const SHORT = { timeline: { landMs: 500, fireMs: 500, durationMs: 900 } };
const shows = (page: Page, renderer: string) => page.waitForSelector(`[data-renderer="${renderer}"]`);
const empties = (page: Page) => page.waitForFunction(() => !document.querySelector('.lucky-stage'));

/** By the machine's clock, which all pages share. */
const startOf = (page: Page) =>
  page.$eval('.lucky-design', (root) => performance.timeOrigin + Number(root.getAnimations()[0]?.startTime));

test('a page opened in mid-play joins in, and a cancel fades both', async () => {
  const stream = await startStream('wheel');
  const first = await stream.open();
  const { message } = await stream.play('reel', {
    timeline: { landMs: 3000, fireMs: 3000, durationMs: 60_000 },
  });
  await shows(first, 'reel');
  const startedAt = await startOf(first);
  const pages = [first, await stream.open()];

  // Another play's cancel repeats the running one.
  await stream.cancel('another');
  for (const page of pages) {
    await page.waitForFunction(() => {
      const plate = document.querySelector('.lucky-plate');
      return plate && getComputedStyle(plate).opacity !== '0';
    });
    expect(Math.abs((await startOf(page)) - startedAt)).toBeLessThan(page === first ? 1 : 500);
    const underMarker = await page.$$eval(
      '.lucky-band__slot',
      (tiles) =>
        tiles
          .find((tile) => tile.getBoundingClientRect().right > innerWidth / 2)
          ?.querySelector('.lucky-label')?.textContent,
    );
    expect(underMarker).toBe('Spawn Zombies');
  }
  await stream.cancel(message.playId);
  await Promise.all(pages.map(empties));
});

test.each([
  ['wheel', LUCKY_WHEEL_DESIGNS],
  ['cards', LUCKY_CARD_DESIGNS],
] as const)(
  'each design of the %s replaces the one before, an unknown one is a plain card, and nothing stays behind',
  async (kind, designs) => {
    const stream = await startStream(kind);
    const page = await stream.open();
    for (const design of designs) {
      await stream.play(design);
      await shows(page, design);
    }
    await stream.play(designs[0], { ...SHORT, winnerId: 'gone' });
    await shows(page, 'fallback');
    await empties(page);
    expect(await page.evaluate(() => document.getAnimations().length)).toBe(0);
  },
);

test('ticks keep time with the motion, a winner’s sound replaces the chime, and a muted play is silent', async () => {
  const stream = await startStream('wheel');
  const page = await stream.open();
  const [clips, tones] = [await heardSounds(page), await heardTones(page)];
  const chimes = async () => (await tones()).filter(({ wave }) => wave === 'sine');

  await stream.play('orbit', {}, { sound: { enabled: false } });
  await shows(page, 'orbit');
  const { plan } = await stream.play('classic');
  await shows(page, 'classic');
  await until('the chime', async () => (await chimes()).length > 0);
  const heard = await tones();
  const dueAfterLanding = (ms: number) => expect.closeTo(ms - plan.landMs, -2);
  const lastTicks = plan.cues.filter(({ cue }) => cue === 'tick').slice(-5);
  const landedAt = heard.at(-2)?.atMs ?? 0;
  expect(heard.slice(-7, -2).map(({ atMs }) => atMs - landedAt)).toEqual(
    lastTicks.map(({ atMs }) => dueAfterLanding(atMs)),
  );
  const startedAt = await page.$eval('[data-renderer="classic"] > *', (root) =>
    Number(root.getAnimations()[0]?.startTime),
  );
  expect(Math.abs(landedAt - startedAt - plan.landMs)).toBeLessThan(150);

  await stream.play('reel', { ...SHORT, winnerAudioUploadId: 'sound-bell' });
  await until('the clip', async () => (await clips()).length > 0);
  expect(await clips()).toMatchObject([{ name: 'Bell.wav', volume: 0.5 }]);
  expect(await chimes()).toHaveLength(2);
});
