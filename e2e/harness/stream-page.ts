import puppeteer from 'puppeteer-core';
import { onTestFinished } from 'vitest';
import { findBrowser, findHeadlessShell } from '#runtime/chromium/find-browser.mjs';
import { Screen } from './app.ts';

/** What lies under a source on stream: a sunny landscape, or a night with a few lights. */
const PICTURES = {
  bright: `radial-gradient(circle at 78% 18%, #fffde8 7%, transparent 26%),
    radial-gradient(90% 45% at 20% 100%, #b5e07a 99%, transparent),
    radial-gradient(90% 55% at 85% 105%, #f3e3a1 99%, transparent), linear-gradient(#8fd0ff, #fff)`,
  dark: `radial-gradient(circle at 22% 70%, #7a3b12, transparent 22%),
    radial-gradient(90% 45% at 80% 100%, #04060a 99%, transparent), linear-gradient(#070b1c, #1b2340)`,
};

interface SourceOptions {
  /** Without a picture the ground stays transparent. */
  over?: keyof typeof PICTURES;
  width?: number;
  height?: number;
}

/** A browser that stands in for the broadcasting program: no bridge, no sign-in. It ends with the test. */
export async function startBroadcaster() {
  const browser = await puppeteer.launch({
    executablePath: process.env.KELVORI_STREAM_BROWSER ?? findHeadlessShell() ?? findBrowser() ?? undefined,
    pipe: true,
    args: ['--no-sandbox', '--autoplay-policy=no-user-gesture-required'],
  });
  onTestFinished(() => browser.close());

  /** Shows a stream page as a browser source does. */
  async function open(
    link: string,
    { over, width = 800, height = 600 }: SourceOptions = {},
  ): Promise<Screen> {
    // A tab behind another one would be hidden, and not animate.
    const page = await browser.newPage({ type: 'window' });
    await page.setViewport({ width, height });
    if (over) {
      await page.evaluateOnNewDocument((picture) => {
        const sheet = new CSSStyleSheet();
        sheet.replaceSync(`html { height: 100%; background: ${picture} }`);
        document.adoptedStyleSheets = [sheet];
      }, PICTURES[over]);
    }
    await page.goto(link);
    return new Screen(page);
  }
  return { open };
}
