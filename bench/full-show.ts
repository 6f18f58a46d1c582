import type { Page } from 'puppeteer-core';
import type { AppOptions, Screen } from '#e2e/harness/app.ts';
import { liveDesk } from '#e2e/harness/signed-in-app.ts';
import { startBroadcaster } from '#e2e/harness/stream-page.ts';
import { tool } from '#e2e/harness/tool.ts';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { realClock, wait } from '#shared/clock.ts';
import { STREAM_OVERLAY_TYPES } from '#shared/stream-overlays/types.ts';

const HEAP_READINGS = 8;
export const GAME = 'game-skyward-isles';

/** The seeded streamer, who has every effect, both pickers, the mute wheel, the banner and each overlay switched on. */
export async function fullShow(options?: AppOptions) {
  const { url } = await tool();
  const desk = await liveDesk({
    ...options,
    prepare: ({ control }) =>
      control.edit(SEEDED_LOGIN.email, (account) => {
        account.giftNotices = [];
        for (const webhook of account.webhooks) webhook.url = url;
      }),
  });
  await desk.screen.page.setViewport({ width: 1536, height: 960 });

  const headers = { cookie: `dn_session=${desk.control.token(SEEDED_LOGIN.email)}` };
  const routes = [
    '/lucky-widgets',
    '/mute-wheel',
    '/banner-overlays/current',
    ...STREAM_OVERLAY_TYPES.map((type) => `/stream-overlays/overlay-${type}/obs-url`),
  ];
  const links = new Map<string, string>();
  for (const route of routes) {
    const answer = await (await fetch(`${desk.service.origin}/api${route}`, { headers })).text();
    for (const [link, page = ''] of answer.matchAll(/http[^"]+\/stream\/([\w-]+)\/[^"]+/g))
      links.set(/overlay-(\w+)/.exec(route)?.[1] ?? page, link);
  }

  return {
    ...desk,
    /** By the overlay's type, or the page's name. */
    links,
    /** Shows these pages, or all, as a broadcasting program would. */
    async openPages(names = [...links.keys()]): Promise<Map<string, Screen>> {
      const broadcaster = await startBroadcaster();
      const pages = new Map<string, Screen>();
      for (const name of names) pages.set(name, await broadcaster.open(links.get(name) ?? ''));
      return pages;
    },
    async start(): Promise<void> {
      await desk.goLive(GAME);
      await desk.screen.modConnected();
    },
  };
}

/** A page's own counters: the processor time of its thread and of its process, and what it holds. */
export async function gaugesOf(page: Page) {
  const session = await page.createCDPSession();
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  async function read(metric: string): Promise<number> {
    const { metrics } = await session.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === metric)?.value ?? Number.NaN;
  }
  return {
    async busyMs(metric: 'TaskDuration' | 'ProcessTime', work: () => Promise<unknown>): Promise<number> {
      const before = await read(metric);
      await work();
      return ((await read(metric)) - before) * 1000;
    },
    /** The least of several readings: a page that goes on working has new garbage at once. */
    async heldMegabytes(): Promise<number> {
      const readings: number[] = [];
      for (let n = 0; n < HEAP_READINGS; n++) {
        await session.send('HeapProfiler.collectGarbage');
        const { usedSize, embedderHeapUsedSize } = await session.send('Runtime.getHeapUsage');
        readings.push((usedSize + embedderHeapUsedSize) / 1e6);
        await wait(realClock, 200);
      }
      return Math.min(...readings);
    },
  };
}
