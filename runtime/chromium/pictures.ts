/*
 * Borrows a hidden page of the browser for what the main process can't do itself: scale a picture
 * down to a JPEG, and measure the screen. The functions given to `inHiddenPage` run in that page,
 * so they work with their arguments and the page's globals alone. Picture bytes travel as base64
 * both ways.
 */
import type { Display } from '../runtime.ts';
import type { Browser } from './browser.ts';
import { inHiddenPage } from './hidden-page.ts';

export async function thumbnail(
  browser: Browser,
  picture: Uint8Array,
  maxWidth: number,
  quality: number,
): Promise<Uint8Array | null> {
  const shrink = async (base64: string, widest: number, share: number) => {
    const bytes = Uint8Array.from(atob(base64), (char) => char.charCodeAt(0));
    // Bytes that the browser can't decode as a picture end in null, not in an error.
    const bitmap = await createImageBitmap(new Blob([bytes])).catch(() => null);
    if (!bitmap) return null;
    // Never enlarges: at a widest of 400, a width of 1600 gives 0.25, while a width of 300 gives
    // 1.
    const scale = Math.min(1, widest / bitmap.width);
    // A flat picture of 4000 by 2 at a scale of 0.1 would round to a height of 0; it keeps one
    // pixel.
    const [width, height] = [bitmap.width, bitmap.height].map((side) =>
      Math.max(1, Math.round(side * scale)),
    ) as [number, number];
    const canvas = new OffscreenCanvas(width, height);
    const context = canvas.getContext('2d');
    if (!context) return null;
    context.imageSmoothingQuality = 'high';
    context.drawImage(bitmap, 0, 0, width, height);
    const jpeg = await canvas.convertToBlob({ type: 'image/jpeg', quality: share });
    const small = new Uint8Array(await jpeg.arrayBuffer());
    let text = '';
    for (const byte of small) text += String.fromCharCode(byte);
    return btoa(text);
  };
  const base64 = Buffer.from(picture).toString('base64');
  // The caller counts quality up to 100, the canvas up to 1.
  const small = await inHiddenPage(browser, shrink, base64, maxWidth, quality / 100);
  return small === null ? null : new Uint8Array(Buffer.from(small, 'base64'));
}

export const primaryDisplay = (browser: Browser): Promise<Display> =>
  inHiddenPage(browser, () => {
    const { width, height, availWidth, availHeight } = screen;
    const { availLeft = 0, availTop = 0 } = screen as { availLeft?: number; availTop?: number };
    // Another screen on the left moves the free area, but so does a task bar, by no more than it takes.
    const start = (free: number, taken: number) => (free > taken ? free : 0);
    // If 1860 of 1920 are free from 60 on, 60 are taken, so x is 0. If all 1920 are free from 1920
    // on, nothing is taken and x is 1920.
    return {
      x: start(availLeft, width - availWidth),
      y: start(availTop, height - availHeight),
      width,
      height,
      workArea: { x: availLeft, y: availTop, width: availWidth, height: availHeight },
    };
  });
