import type { ElementHandle, Page } from 'puppeteer-core';
import { expect } from 'vitest';

/** Presses a button that fails, and the same spot again as soon as a toast tells it. */
export async function pressAgain(page: Page, button: ElementHandle | null): Promise<void> {
  if (!button) throw new Error('There is no such button');
  const { x, y } = await button.clickablePoint();
  await page.mouse.click(x, y);
  const toast = await page.waitForSelector('[data-sonner-toast][data-type=error]');
  const box = await toast?.boundingBox();
  await page.mouse.click(x, y);
  // The press alone would also pass through a toast that is still appearing.
  expect(box && (box.y > y || box.y + box.height < y || box.x > x)).toBe(true);
}
