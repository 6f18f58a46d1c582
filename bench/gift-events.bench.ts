import { test } from 'vitest';
import { startApp } from '#e2e/harness/app.ts';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { seededRules } from '#local-service/seed/rules.ts';
import { realClock, wait } from '#shared/clock.ts';
import { reportTimes } from './figure.ts';

const ROUNDS = 7;
/** For the page's pictures, and for what it preloads in idle moments. */
const SETTLE_MS = 1000;
const SEEDED = seededRules('skyward-isles', 'bench').filter(({ platform }) => platform === 'tiktok');

/** The seeded rules over and over, so that both lists have the same kinds of row. */
const rules = (count: number) =>
  Array.from({ length: Math.ceil(count / SEEDED.length) }, () => SEEDED)
    .flat()
    .slice(0, count)
    .map((rule, n) => ({ ...rule, id: `bench-${n}` }));

/** Runs in the page: from a click on the button until the first rows have been painted. */
const timeUntilRows = (button: Element) =>
  new Promise<number>((resolve) => {
    const startedAt = performance.now();
    new MutationObserver((_, observer) => {
      if (!document.querySelector('[data-mapping-id]')) return;
      observer.disconnect();
      // A task queued in a frame's callback runs once that frame is painted.
      requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - startedAt)));
    }).observe(document, { childList: true, subtree: true });
    button.dispatchEvent(new MouseEvent('click', { bubbles: true }));
  });

test('opening many gift events', async (context) => {
  const { control, screen } = await startApp({ signedIn: true });
  const { page } = screen;
  await page.setViewport({ width: 1536, height: 960 });

  async function open(count: number): Promise<number> {
    control.edit(SEEDED_LOGIN.email, (account) => {
      account.giftNotices = [];
      account.mappings = rules(count);
    });
    await page.reload();
    await screen.makeLive('Skyward Isles');
    const button = await page.waitForSelector('::-p-aria([name="Edit gift events"][role="button"])');
    await wait(realClock, SETTLE_MS);
    const took = (await button?.evaluate(timeUntilRows)) ?? Number.NaN;
    await page.waitForFunction(
      (all) => document.querySelectorAll('[data-mapping-id]').length === all,
      {},
      count,
    );
    return took;
  }

  await open(20);
  const few: number[] = [];
  const many: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    few.push(await open(20));
    many.push(await open(200));
  }
  await reportTimes(
    context,
    0.5,
    { what: 'The first screenful of 200 gift events', times: many },
    { what: 'that of 20', times: few },
  );
});
