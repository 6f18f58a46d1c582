import { test } from 'vitest';
import { newsPage, TEAM_LANE } from '#e2e/harness/news-page.ts';
import { liveDesk } from '#e2e/harness/signed-in-app.ts';
import { changelogs } from '#local-service/seed/changelogs.ts';
import { reportTimes } from './figure.ts';

const ROUNDS = 9;

test('opening the news with many release notes', async (context) => {
  const { screen, control } = await liveDesk();
  const { page } = screen;
  const news = newsPage(screen);
  await page.setViewport({ width: 1536, height: 960 });

  /** From the press to the frame that shows the fitted page; its code and data are there already. */
  async function openings(copies: number): Promise<number[]> {
    const releases = Array.from({ length: copies }, (_, copy) =>
      changelogs(Date.now()).map((release) => ({ ...release, id: `${release.id}-${copy}` })),
    );
    control.fault('GET /api/changelogs', { data: { changelogs: releases.flat() } });
    await page.reload();
    await news.open();
    const times: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      await news.shows(TEAM_LANE, 'older releases');
      await news.click('main header ::-p-text(Play)');
      await news.click('header button[aria-label^="Account"]');
      const item = await page.locator('[role=menu] ::-p-text(News & updates)').waitHandle();
      times.push(
        await item.evaluate(async (element, lane) => {
          const frame = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
          const start = performance.now();
          element.closest('button')?.click();
          do await frame();
          while (!document.querySelector(lane));
          return performance.now() - start;
        }, TEAM_LANE),
      );
    }
    return times;
  }

  const floor = { what: 'the seeded ones', times: await openings(1) };
  const many = { what: 'Opening the news with ten times the release notes', times: await openings(10) };
  await reportTimes(context, 0.5, many, floor);
});
