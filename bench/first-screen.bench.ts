/*
 * Times the application's start until its `nav` is there, against a browser window with an empty
 * page, and then a start in Japanese against one in English. `timeStart` takes all of these times,
 * and whatever has to be closed is closed outside it. The two sides of a comparison take turns, so
 * that a slow spell of the machine doesn't fall on one side alone.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'puppeteer-core';
import { onTestFinished, test } from 'vitest';
import { startApp } from '#e2e/harness/app.ts';
import { launchBrowser } from '#runtime/chromium/browser.ts';
import { emptyPageScript } from './empty-page.ts';
import { reportTimes } from './figure.ts';
import { serve } from './serve.ts';

const STARTS = 7;

interface Start {
  /** From the start of the program. */
  whole: number;
  /** From the request for the page. */
  page: number;
}

/** Opens a window and waits until it has a `nav`, which comes with the top bar and its "Go LIVE". */
async function timeStart(open: () => Promise<Page>): Promise<Start> {
  const startedAt = performance.now();
  const window = await open();
  // The page's `performance.now()` counts from its own navigation and `startedAt` from the clock
  // of the test's process, so the two must not be mixed. As a number above zero, it also ends the
  // wait.
  const shown = await window.waitForFunction(() => document.querySelector('nav') && performance.now(), {
    polling: 'mutation',
  });
  // `whole` is read first, so it doesn't include fetching the page's value.
  return { whole: performance.now() - startedAt, page: Number(await shown.jsonValue()) };
}

/** Resolves to what starts the application's browser with an empty page. */
async function emptyWindow(): Promise<() => Promise<Start>> {
  const script = await emptyPageScript();
  const origin = await serve(({ url }, response) => {
    const isScript = url === '/page.js';
    response.setHeader('content-type', isScript ? 'text/javascript' : 'text/html');
    response.end(isScript ? script : '<div id="root"></div><script type="module" src="/page.js"></script>');
  });
  // All empty starts share this profile, so only the first of them has to create it.
  const profile = await mkdtemp(join(tmpdir(), 'kelvori-empty-'));
  onTestFinished(() => rm(profile, { recursive: true, force: true, maxRetries: 5 }));

  return async () => {
    // Does nothing until a browser is there. Keeping the function out here lets the browser close
    // after the time is taken.
    let close = async () => {};
    const start = await timeStart(async () => {
      const browser = await launchBrowser(profile, true);
      close = browser.close;
      const page = await browser.openPage();
      await page.goto(origin);
      return page;
    });
    await close();
    return start;
  };
}

test('the start', async (context) => {
  const app = await startApp({ signedIn: true, fullBrowser: true });
  await app.screen.sees('Skyward Isles');
  const startEmpty = await emptyWindow();
  // A new profile takes longer than one that is there already.
  await startEmpty();

  const starts: Start[] = [];
  const floors: Start[] = [];
  for (let n = 0; n < STARTS; n++) {
    // Before the empty window is timed, so that the application doesn't run beside it, and because
    // `reopen` needs a closed one.
    await app.quit();
    floors.push(await startEmpty());
    starts.push(await timeStart(async () => (await app.reopen()).page));
  }
  for (const [part, what, floor] of [
    ['whole', 'From the start to the usable screen', 'a window with an empty page'],
    ['page', 'From the page’s request to the usable screen', 'an empty page'],
  ] as const) {
    const timesOf = (runs: Start[]) => runs.map((run) => run[part]);
    await reportTimes(
      context,
      0.5,
      { what, times: timesOf(starts) },
      { what: floor, times: timesOf(floors) },
    );
  }
});

test('the start in Japanese', async (context) => {
  // The first start is not timed: it leaves a signed-in application that only has to be reopened.
  // Each language has an application and a list of times of its own.
  async function closedApp(locale: string) {
    const app = await startApp({ signedIn: true, locale });
    await app.quit();
    return { app, times: [] as number[] };
  }
  const english = await closedApp('en-US');
  const japanese = await closedApp('ja-JP');
  for (let n = 0; n < STARTS; n++) {
    for (const { app, times } of [english, japanese]) {
      // Opening and waiting are timed, while quitting comes after and isn't.
      times.push((await timeStart(async () => (await app.reopen()).page)).whole);
      await app.quit();
    }
  }
  const floor = { what: 'that in English', times: english.times };
  await reportTimes(context, 0.5, { what: 'The start in Japanese', times: japanese.times }, floor);
});
