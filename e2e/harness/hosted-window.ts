import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Browser, Page } from 'puppeteer-core';
import puppeteer from 'puppeteer-core';
import { onTestFinished } from 'vitest';
import type { WebhookLiveEvent } from '#shared/games/hosted-games.ts';
import { until } from './app.ts';

/** The browsers of the web sessions that windows other than the interface's live in. */
async function partitionBrowsers(userData: string): Promise<Browser[]> {
  const folder = join(userData, 'partitions');
  const names = await readdir(folder).catch(() => []);
  const connecting = names.map(async (name) => {
    const [port] = (await readFile(join(folder, name, 'DevToolsActivePort'), 'utf8')).split('\n');
    return puppeteer.connect({ browserURL: `http://127.0.0.1:${port}`, defaultViewport: null });
  });
  const browsers = (await Promise.allSettled(connecting)).flatMap((one) =>
    one.status === 'fulfilled' ? [one.value] : [],
  );
  onTestFinished(() => void Promise.all(browsers.map((browser) => browser.disconnect())).catch(() => {}));
  return browsers;
}

/** The window of a web game, by its title. */
export const hostedPage = (userData: string, title: string): Promise<Page> =>
  until(`the window of ${title}`, async () => {
    for (const browser of await partitionBrowsers(userData)) {
      for (const page of await browser.pages()) if ((await page.title()) === title) return page;
    }
    return null;
  });

/** What the game's page has listed of the stream, the oldest first. */
export const listed = (page: Page): Promise<WebhookLiveEvent[]> =>
  page.$$eval('.events li', (entries) =>
    entries.map((entry) => JSON.parse((entry as HTMLElement).dataset.event ?? 'null')),
  );
