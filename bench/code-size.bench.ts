/*
 * Adds up the code that the log-in screen and the first signed-in screen ask for before they
 * appear, and reports the bridge alone as well. A probe marks the moment when a chosen element is
 * there, and files requested later don't count. The paths found are looked up in the build folder,
 * so the sizes are those on disk.
 */
import { stat } from 'node:fs/promises';
import { join } from 'node:path';
import { test } from 'vitest';
import type { Screen } from '#e2e/harness/app.ts';
import { startApp } from '#e2e/harness/app.ts';
import { emptyPageScript } from './empty-page.ts';
import { report } from './figure.ts';

const folder = process.env.KELVORI_BUILD ?? '';
const BRIDGE = join('bridge', 'launcher.js');

/**
 * In units of 1000 bytes. A path that isn't in the build folder makes `stat` reject, which fails
 * the test instead of lowering the sum.
 */
async function kilobytes(files: readonly string[]): Promise<number> {
  const found = await Promise.all(files.map((file) => stat(join(folder, file))));
  return found.reduce((sum, { size }) => sum + size, 0) / 1000;
}

/** The scripts and style sheets that a window has asked for by the time it shows this element. */
async function neededCode({ page }: Screen, selector: string): Promise<string[]> {
  // Runs on the next load before the page's own scripts, so they already find the replaced
  // `requestIdleCallback`.
  const { identifier } = await page.evaluateOnNewDocument((wanted) => {
    // No screen waits for what idle moments preload.
    window.requestIdleCallback = () => 0;
    new MutationObserver((_, observer) => {
      if (!document.querySelector(wanted)) return;
      observer.disconnect();
      performance.mark('shown');
    }).observe(document, { childList: true, subtree: true });
  }, selector);
  await page.reload();
  await page.waitForFunction(() => performance.getEntriesByName('shown').length > 0);
  // Otherwise the probe for `form` would still run when the one for `nav` is measured, and could
  // set the mark for the wrong element.
  await page.removeScriptToEvaluateOnNewDocument(identifier);
  const paths = await page.evaluate(() => {
    const shownAt = performance.getEntriesByName('shown')[0]?.startTime ?? 0;
    const needed = performance.getEntriesByType('resource').filter(({ startTime }) => startTime < shownAt);
    return needed.map(({ name }) => new URL(name).pathname);
  });
  // A file requested twice counts once. "/assets/a.js" becomes "launcher/assets/a.js" within the
  // build folder.
  return [...new Set(paths)].filter((path) => /\.(js|css)$/.test(path)).map((path) => join('launcher', path));
}

test('the code of the first screens', async (context) => {
  const { screen } = await startApp();
  await screen.sees('Welcome back');
  const logIn = await neededCode(screen, 'form');
  await screen.logIn();
  await screen.sees('Skyward Isles');
  const signedIn = await neededCode(screen, 'nav');

  const floor = { what: 'an empty page', value: Buffer.byteLength(await emptyPageScript()) / 1000 };
  for (const [what, files] of [
    ['Code of the bridge', []],
    ['Code of the log-in screen, with the bridge', logIn],
    ['Code of the first signed-in screen, with the bridge', signedIn],
  ] as const) {
    await report(context, { what, value: await kilobytes([BRIDGE, ...files]), unit: 'kB', floor });
  }
});
