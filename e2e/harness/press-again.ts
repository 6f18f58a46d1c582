import type { Page } from 'puppeteer-core';
import { expect } from 'vitest';

/** Presses a button that fails, and the same spot again as soon as a toast tells it. */
export async function pressAgain(page: Page, selector: string): Promise<void> {
  // Waits until the button stands still.
  await page.locator(selector).click();
  const button = await page.waitForSelector(selector);
  const { x, y } = (await button?.clickablePoint()) ?? { x: 0, y: 0 };
  const toast = await page.waitForSelector('[data-sonner-toast][data-type=error]');
  const box = await toast?.boundingBox();
  const isClear = box && (y < box.y || y > box.y + box.height || x < box.x || x > box.x + box.width);
  await page.mouse.click(x, y);
  // The press alone would also pass through a toast that is still appearing.
  expect(isClear).toBe(true);
}
