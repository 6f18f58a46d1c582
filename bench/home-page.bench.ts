import type { Page } from 'puppeteer-core';
import { test } from 'vitest';
import { liveDesk } from '#e2e/harness/signed-in-app.ts';
import { realClock, wait } from '#shared/clock.ts';
import { viewer } from './audience.ts';
import { report } from './figure.ts';

const GIFTS = 200;
const APART_MS = 25;

/** The processor time of the window's own thread for each of a flood's gifts. */
async function msPerGift(page: Page, send: (n: number) => void): Promise<number> {
  const session = await page.createCDPSession();
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const busyMs = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN) * 1000;
  };
  const before = await busyMs();
  for (let n = 0; n < GIFTS; n++) {
    send(n);
    await wait(realClock, APART_MS);
  }
  await wait(realClock, 500);
  const took = (await busyMs()) - before;
  await session.detach();
  return took / GIFTS;
}

test('the home page in a flood of gifts', async (context) => {
  const { screen, control, goLive } = await liveDesk();
  await screen.page.setViewport({ width: 1536, height: 960 });
  await goLive('game-skyward-isles');
  await screen.modConnected();
  const flood = () =>
    msPerGift(screen.page, (n) => control.relay.gift('Hand Hearts', { user: viewer(n % 20) }));

  await flood();
  const value = await flood();
  await screen.press('TTS');
  await screen.page.waitForSelector('[aria-label="This stream"]', { hidden: true });
  const floor = { what: 'a page without a feed', value: await flood() };
  await report(context, { what: "The window's time for a gift on the home page", value, unit: 'ms', floor });
});
