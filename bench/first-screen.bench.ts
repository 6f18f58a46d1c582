import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import puppeteer from 'puppeteer-core';
import { build } from 'vite';
import { onTestFinished, test } from 'vitest';
import type { Screen } from '#e2e/harness/app.ts';
import { startApp } from '#e2e/harness/app.ts';
import { findBrowser } from '#runtime/chromium/find-browser.mjs';
import { median, report } from './figure.ts';

const folder = process.env.KELVORI_BUILD ?? '';
const STARTS = 7;

async function emptyWindow(userDataDir: string): Promise<number> {
  const startedAt = performance.now();
  const browser = await puppeteer.launch({
    executablePath: findBrowser() ?? undefined,
    userDataDir,
    pipe: true,
    args: process.getuid?.() === 0 ? ['--no-sandbox'] : [],
  });
  const [page] = await browser.pages();
  await page?.goto('about:blank');
  const took = performance.now() - startedAt;
  await browser.close();
  return took;
}

/** What a page costs that shows nothing, with the same library. */
async function emptyPage(): Promise<number> {
  const page = 'virtual:page';
  const built = await build({
    configFile: false,
    logLevel: 'warn',
    build: { write: false, target: 'chrome120', rolldownOptions: { input: page } },
    plugins: [
      {
        name: 'empty-page',
        resolveId: (id) => (id === page ? id : null),
        load: (id) =>
          id === page
            ? "import { createRoot } from 'react-dom/client'; createRoot(document.body).render(null);"
            : null,
      },
    ],
  });
  const outputs = [built].flat().flatMap((result) => ('output' in result ? result.output : []));
  return outputs.reduce((sum, file) => sum + (file.type === 'chunk' ? Buffer.byteLength(file.code) : 0), 0);
}

/** How much of the interface a window needs to show this element, in kB. What it loads later in idle moments is extra. */
async function neededCode({ page }: Screen, selector: string): Promise<number> {
  await page.evaluateOnNewDocument((wanted) => {
    new MutationObserver((_, observer) => {
      if (!document.querySelector(wanted)) return;
      observer.disconnect();
      performance.mark('shown');
    }).observe(document, { childList: true, subtree: true });
  }, selector);
  await page.reload();
  await page.waitForFunction(() => performance.getEntriesByName('shown').length > 0);
  const paths = await page.evaluate(() => {
    const shownAt = performance.getEntriesByName('shown')[0]?.startTime ?? 0;
    const needed = performance.getEntriesByType('resource').filter(({ startTime }) => startTime < shownAt);
    return needed.map(({ name }) => new URL(name).pathname);
  });
  const code = [...new Set(paths)].filter((path) => /\.(js|css)$/.test(path));
  const files = await Promise.all(code.map((path) => readFile(join(folder, 'launcher', path))));
  return files.reduce((sum, { length }) => sum + length, 0) / 1000;
}

test('the first screen', async (context) => {
  const app = await startApp();
  await app.screen.sees('Welcome back');
  const logInCode = await neededCode(app.screen, 'form');
  await app.screen.logIn();
  let { screen } = app;
  const ready = () => screen.page.waitForSelector('::-p-aria([name="Go LIVE"][role="button"])');
  await ready();

  const userDataDir = await mkdtemp(join(tmpdir(), 'kelvori-empty-'));
  onTestFinished(() => rm(userDataDir, { recursive: true, force: true }));
  // A new profile takes longer than one that is there already.
  await emptyWindow(userDataDir);

  const starts: number[] = [];
  const windows: number[] = [];
  for (let n = 0; n < STARTS; n++) {
    await app.quit();
    windows.push(await emptyWindow(userDataDir));
    const startedAt = performance.now();
    screen = await app.reopen();
    await ready();
    starts.push(performance.now() - startedAt);
  }
  await report(context, {
    what: 'Start to the first usable screen',
    value: median(starts),
    unit: 'ms',
    floor: { what: 'an empty window', value: median(windows) },
  });

  const floor = { what: 'an empty page', value: (await emptyPage()) / 1000 };
  await report(context, { what: 'Code of the log-in screen', value: logInCode, unit: 'kB', floor });
  await report(context, {
    what: 'Code of the first screen after it',
    value: await neededCode(screen, 'nav'),
    unit: 'kB',
    floor,
  });
});
