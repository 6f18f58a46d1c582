/*
 * Drags rows with a real mouse in lists that differ in where a dropped row lands: between two
 * rows, in whole rows, or onto another. Every drag begins with hold, which leaves the button down,
 * so the test decides whether to let go, press Escape or wait for scrolling.
 */
import { expect, test } from 'vitest';
import { until } from '../harness/app.ts';
import { openKitSection } from '../harness/kit-page.ts';
import { wideDesk } from '../harness/signed-in-app.ts';

test('a held row follows the pointer through scrolling, lands by its rule, and Escape cancels', async () => {
  const { screen } = await wideDesk();
  await openKitSection(screen, 'lists');
  const { page } = screen;
  const list = (title: string) => `ul[aria-label^="${title}"]`;
  const order = (title: string) =>
    page.$$eval(`${list(title)} li`, (rows) =>
      rows.map((row) => Number(row.dataset.sortId?.slice('Row '.length))),
    );
  // Takes the row by the middle of its grip and returns the pointer's height, for comparing it
  // with the row.
  async function hold(title: string, row: number, down: number): Promise<number> {
    const box = await (await page.$(`${list(title)} [aria-label="Move Row ${row}"]`))?.boundingBox();
    if (!box) throw new Error('No grip');
    const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
    await page.mouse.move(x, y);
    await page.mouse.down();
    await page.mouse.move(x, y + down, { steps: 3 });
    return y + down;
  }

  // Rows are 50 px apart: the upper half of the third.
  await hold('Dropped between', 1, 90);
  await page.mouse.up();
  // From the middle of the first row, at 25, the pointer comes to 115. That is above the third
  // row's middle at 125, so the row lands before it.
  await expect.poll(() => order('Dropped between').then((rows) => rows.slice(0, 3))).toEqual([2, 1, 3]);

  await hold('Whole rows', 1, 240);
  await page.mouse.up();
  await expect.poll(() => order('Whole rows').then((rows) => rows.slice(0, 5))).toEqual([2, 3, 4, 1, 5]);

  await hold('Dropped onto', 2, 100);
  await page.keyboard.press('Escape');
  // Letting go after Escape must not drop the row. The full order at the end would show it.
  await page.mouse.up();

  const pointerY = await hold('Dropped onto', 1, 260);
  await until('the list to scroll to its end', () => page.$('[data-sort-id="Row 14"][data-drop]'));
  const held = await (await page.$('[data-dragged]'))?.boundingBox();
  // The held row's middle, about 22 px below its top, stays near the pointer while the list
  // scrolls. With the pointer at 300, a top between 253 and 303 passes.
  expect(Math.abs((held?.y ?? 0) + 22 - pointerY)).toBeLessThan(25);
  await page.mouse.up();
  await expect.poll(() => order('Dropped onto')).toEqual([2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 1]);
});
