/*
 * Checks two long lists for what a keyboard user depends on: a single stop for the Tab key, and a
 * chosen entry that is scrolled into view. Both tests sign in, open a section of the kit page and
 * measure the list in the browser itself, because positions and focus exist nowhere else.
 */
import { expect, test } from 'vitest';
import { startApp, until } from '../harness/app.ts';
import { openKitSection } from '../harness/kit-page.ts';

const GRID = '[role=group][aria-label=Gifts]';

test('the gift catalogue fails, is read again, and is walked page by page with the keyboard', async () => {
  const { screen, control } = await startApp({ signedIn: true });
  const { page } = screen;
  await screen.sees('Skyward Isles');
  const mend = control.fault('GET /api/gifts*', { code: 'FORBIDDEN', status: 403 });
  await openKitSection(screen, 'gifts');
  await screen.sees("Couldn't load the gifts");
  mend();
  await screen.press('Try again');
  const grid = await page.waitForSelector(GRID);
  // Reads the grid anew at each call. A tile counts as in view when its top and bottom both lie
  // within the grid's box, and with no chosen tile the answer is false.
  const look = async () =>
    grid?.evaluate((tiles) => {
      const chosen = tiles.querySelector('[aria-pressed=true]');
      const [box, tile] = [tiles, chosen].map((element) => element?.getBoundingClientRect());
      return {
        tiles: tiles.children.length,
        tabStops: [...tiles.querySelectorAll('button')].filter(({ tabIndex }) => tabIndex === 0).length,
        chosen: chosen?.querySelector('strong')?.textContent,
        isChosenInView: Boolean(box && tile && tile.top >= box.top && tile.bottom <= box.bottom),
      };
    });
  // One tab stop for 61 tiles: Tab enters the grid once, and the arrow keys do the rest.
  expect(await look()).toMatchObject({ tiles: 61, tabStops: 1 });

  await page.focus('[aria-label^="Sort gifts"]');
  await page.keyboard.press('Tab');
  // Going to the last tile brings in the next page, 60 tiles more.
  await page.keyboard.press('End');
  await until('a second page', async () => (await look())?.tiles === 121);
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  // Read from the focused element, so the test needn't know which gift lies below.
  const focused = await page.evaluate(() => document.activeElement?.querySelector('strong')?.textContent);
  expect(await look()).toMatchObject({ chosen: focused, isChosenInView: true, tabStops: 1 });
});

test('a command far down a long list is in view when the list opens', async () => {
  const { screen } = await startApp({ signedIn: true });
  await screen.sees('Skyward Isles');
  await openKitSection(screen, 'commands');
  await screen.page.waitForFunction(() => {
    const list = document.querySelector('[role=group][aria-label=Events]');
    const row = list?.querySelector('[aria-pressed=true]')?.getBoundingClientRect();
    // Requires a list that has really scrolled, since a row near the top would be visible anyway.
    return list && row && list.scrollTop > 0 && row.bottom <= list.getBoundingClientRect().bottom;
  });
});
