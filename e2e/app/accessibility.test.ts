/*
 * Examines the application with axe and by its own measurements, for keyboard use, small windows
 * and enlarged screens. The first test logs in by keyboard and opens the menus of the header; the
 * others walk through the pages that `everyPage` provides. Findings are compared with an exact
 * list, so a new flaw fails the test, and so does an expected one that is gone.
 */
import type { Page } from 'puppeteer-core';
import { expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { startApp, until } from '../harness/app.ts';
import { axeFindings } from '../harness/axe.ts';
import { everyPage } from '../harness/every-page.ts';

test('log-in mends its mistakes by keyboard, and no first screen or menu has a serious flaw', async () => {
  const { screen } = await startApp();
  const { page } = screen;
  await screen.sees('Welcome back');
  expect(await axeFindings(page)).toEqual([]);
  await page.keyboard.press('Enter');
  await screen.sees('Enter a valid email address.');
  // The line break is typed as Enter. No field is clicked, so the text arrives only if the refused
  // form has put the focus on the field at fault.
  await page.keyboard.type(`${SEEDED_LOGIN.email}\n`);
  await screen.sees('Enter your password.');
  await page.keyboard.type(`${SEEDED_LOGIN.password}x\n`);
  await page.waitForSelector('[aria-invalid=true]:focus');
  // Removes just the "x" too many, which works only if the refused password is still in the field.
  await page.keyboard.press('Backspace');
  await page.keyboard.press('Enter');

  await page.setViewport({ width: 1920, height: 1080 });
  await screen.sees('Skyward Isles');
  expect(await axeFindings(page)).toEqual([]);
  for (const opener of await page.$$('header [aria-haspopup]')) {
    await opener.click();
    await page.waitForSelector('[role=menu], [role=dialog]');
    expect(await axeFindings(page)).toEqual([]);
    await page.keyboard.press('Escape');
    // The next opener is pressed only when nothing is open, or the wait above would find the old
    // menu.
    await until('the menu to close', async () => !(await page.$('[role=menu], [role=dialog]')));
  }
});

/** What scrolls as a whole or sideways. A list in a panel may scroll down. */
const wrongScrollers = (page: Page) =>
  page.evaluate(() =>
    [document.documentElement, ...document.querySelectorAll('main, main *')].flatMap((box) => {
      const { overflowX } = getComputedStyle(box);
      // The document and `main` may scroll in neither direction; other boxes count only sideways,
      // and only with `overflow-x: auto`. One pixel is allowed for rounding: 1101 in a box of 1100
      // passes, 1102 doesn't.
      const isWhole = box.matches('html, main');
      const down = isWhole && box.scrollHeight > box.clientHeight + 1;
      const sideways = (isWhole || overflowX === 'auto') && box.scrollWidth > box.clientWidth + 1;
      return down || sideways ? `${box.localName} scrolls ${down ? 'down' : 'sideways'}` : [];
    }),
  );

test('every page fits the smallest window, and has no serious flaw', async () => {
  const { page, pages } = await everyPage();
  await page.setViewport({ width: 1100, height: 720 });
  // Collected over all pages, so that one run names every page with a flaw instead of stopping at
  // the first.
  const flaws: Record<string, string[]> = {};
  for (const [name, open] of Object.entries(pages)) {
    await open();
    // The colours on the banner's stage are the viewers'.
    const findings = (await axeFindings(page)).filter((finding) => !finding.includes('bv2-obs'));
    const found = [...findings, ...(await wrongScrollers(page))];
    if (found.length) flaws[name] = found;
  }
  expect(flaws).toEqual({ library: ['main scrolls down'] });
}, 600_000);

test('on an enlarged screen each switch of the home page takes its own press, and the next page begins at its top', async () => {
  const { page, pages } = await everyPage();
  const switches = '[aria-label="Stream extras"] input';
  const states = () =>
    page.$$eval(switches, (found) => found.map((one) => (one as HTMLInputElement).checked));
  for (const [width, height] of [
    [1097, 569],
    [960, 492],
  ] as const) {
    await page.setViewport({ width, height });
    const wanted = await states();
    expect(wanted).toHaveLength(7);
    for (const [index, one] of (await page.$$(switches)).entries()) {
      await one.click();
      // Only the pressed switch is flipped in the expected list. Comparing all seven also shows a
      // press that landed on a neighbour.
      wanted[index] = !wanted[index];
      await expect.poll(states).toEqual(wanted);
    }
  }
  const scrolled = () => page.$eval('main', ({ scrollTop }) => scrollTop);
  // Pressing the switches must have scrolled the page, or the 0 after the change of page would
  // prove nothing.
  expect(await scrolled()).toBeGreaterThan(0);
  await pages.overlays();
  expect(await scrolled()).toBe(0);
});
