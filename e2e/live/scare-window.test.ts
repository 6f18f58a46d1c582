/*
 * Checks the window that lays pictures over the game: gifts and test calls make scares appear, and
 * the tests look at that window from outside through the browser's debugging protocol. What counts
 * as seen is a picture in the page together with a window that is not minimised. The window may
 * not exist yet and can be replaced, so each test finds its page by its address.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Page } from 'puppeteer-core';
import { expect, onTestFinished, test } from 'vitest';
import { until } from '../harness/app.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

type Desk = Awaited<ReturnType<typeof liveDesk>>;

const scarePages = async ({ screen }: Desk): Promise<Page[]> =>
  (await screen.page.browser().pages()).filter((page) => page.url().includes('jumpscare-overlay'));
const scarePage = (desk: Desk) => until('the scare window', async () => (await scarePages(desk))[0]);

/** A browser's hidden window is a minimised one. */
async function isShown(page: Page): Promise<boolean> {
  // The window's state is had over the protocol by its id. The session is detached again because
  // this runs in a polling loop.
  const session = await page.createCDPSession();
  const { windowId } = await session.send('Browser.getWindowForTarget');
  const { bounds } = await session.send('Browser.getWindowBounds', { windowId });
  await session.detach();
  return bounds.windowState !== 'minimized';
}

/** The picture on the screen: its name, and how far it is from each edge. */
const seen = (page: Page) =>
  page.evaluate(() => {
    // Without data-phase on the holder nothing is being shown, even if an img is still in the
    // page, and the answer is null.
    const picture = document.querySelector<HTMLImageElement>('#holder[data-phase] img');
    if (!picture) return null;
    const { left, top, right, bottom } = picture.getBoundingClientRect();
    const margins = [left, top, innerWidth - right, innerHeight - bottom].map(Math.round);
    return { name: picture.src.split('/').at(-1), margins };
  });

const shows = (page: Page, name: string) =>
  until(`the picture ${name}`, async () => (await seen(page))?.name === name && (await isShown(page)));

/** A drawn picture of this size. */
const drawing = (width: number, height: number): string =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><rect width="100%" height="100%" fill="#a12"/><circle cx="50%" cy="50%" r="30%" fill="#111"/></svg>`)}`;

test('a viewer’s gift puts its picture over the game, also after the window’s page has crashed', async () => {
  const desk = await liveDesk();
  await desk.goLive('game-skyward-isles');
  desk.control.relay.gift('Galaxy');
  const first = await scarePage(desk);
  await shows(first, 'attic.png');
  expect(await first.title()).toBe('Kelvori Overlay');
  await until('the end of it', async () => !(await isShown(first)));

  // The promise is made before the crash so that the close event cannot slip by. The second gift
  // then has to bring a new window.
  const closed = new Promise((resolve) => first.once('close', resolve));
  // The crashing page may leave this call without a proper answer, so it is neither awaited nor
  // allowed to reject.
  void (await first.createCDPSession()).send('Page.crash').catch(() => {});
  await closed;
  desk.control.relay.gift('Galaxy');
  await shows(await scarePage(desk), 'attic.png');
});

test('a scare that is sent as the last one ends is seen in full', async () => {
  const desk = await liveDesk();
  const show = (name: string, displayDurationMs: number) =>
    desk.ask('testJumpscare', {
      mediaUrl: `${desk.service.origin}/art/scare/${name}`,
      mediaType: 'image',
      displayDurationMs,
    });
  await show('attic.png', 100);
  const page = await scarePage(desk);
  await page.waitForSelector('#holder');
  await page.evaluate(() => {
    // The moment in which the window's page has said that it is done.
    const holder = document.querySelector('#holder') as Element;
    new MutationObserver(() => {
      if (!holder.hasAttribute('data-phase')) Object.assign(window, { isOver: true });
    }).observe(holder, { attributes: true });
  });
  // The first one may have ended before anybody looked.
  await show('attic.png', 100);
  await until('the end', () => page.evaluate(() => 'isOver' in window));
  // Sent in the gap between the page's end and the hiding of the window; that late hiding must not
  // take the new picture with it.
  await show('cellar.png', 1500);
  await shows(page, 'cellar.png');
  await until('its end', async () => !(await isShown(page)));
  // A hidden window is not enough: the picture must no longer be shown in the page either.
  expect(await seen(page)).toBeNull();
});

/** One pixel that is red for some seconds, and blue from then on. */
const RED_THEN_BLUE = Buffer.from(
  [
    '474946383961 0100 0100 80 00 00 ff0000 0000ff',
    '21f904 04 9001 00 00 2c 0000 0000 0100 0100 00 02 02 4401 00',
    '21f904 04 0a00 00 00 2c 0000 0000 0100 0100 00 02 02 4c01 00',
    '3b',
  ]
    .join('')
    .replaceAll(' ', ''),
  'hex',
);

/** What is seen in the middle. */
async function colourOf(page: Page): Promise<string> {
  const screenshot = await page.screenshot({ encoding: 'base64' });
  // The screenshot goes back into the page to be decoded there, as Node has no canvas of its own.
  // Green is skipped, and alpha is not looked at.
  const [red = 0, , blue = 0] = await page.evaluate(async (encoded) => {
    const bytes = Uint8Array.from(atob(encoded), (byte) => byte.charCodeAt(0));
    const seen = await createImageBitmap(new Blob([bytes]));
    const canvas = new OffscreenCanvas(1, 1).getContext('2d');
    // Shifts the picture by half its size, so its centre falls on the single pixel: at 400 by 400,
    // pixel 200, 200 is read.
    canvas?.drawImage(seen, -seen.width / 2, -seen.height / 2);
    return [...(canvas?.getImageData(0, 0, 1, 1).data ?? [])];
  }, screenshot);
  if (red > 200 && blue < 50) return 'red';
  return blue > 200 && red < 50 ? 'blue' : 'other';
}

test('an animation begins at its beginning with every gift, also while the service is away', async () => {
  const service = createServer((_, response) =>
    response
      .writeHead(200, { 'content-type': 'image/gif', 'access-control-allow-origin': '*' })
      .end(RED_THEN_BLUE),
  );
  await new Promise<void>((done) => service.listen(0, '127.0.0.1', done));
  // Ends kept-open connections as well, so that the service is truly gone. It runs in the middle
  // of the test and again at its end.
  const close = () => void service.close().closeAllConnections();
  onTestFinished(close);
  const desk = await liveDesk();
  const mediaUrl = `http://127.0.0.1:${(service.address() as AddressInfo).port}/once.gif`;
  const show = () =>
    desk.ask('testJumpscare', { mediaUrl, mediaType: 'image', mediaSize: 5000, displayDurationMs: 60_000 });
  await show();
  const page = await scarePage(desk);
  await page.setViewport({ width: 400, height: 400 });
  const becomes = (colour: string) => until(colour, async () => (await colourOf(page)) === colour);
  await becomes('blue');
  close();
  // With the server gone, the picture has to come from what the application kept. Blue was the
  // last colour, so red proves a fresh start.
  for (const _ of ['second', 'third']) {
    await show();
    await becomes('red');
    await becomes('blue');
  }
});

test('pictures stand in the middle: small ones as they are, large ones fitted', async () => {
  const desk = await liveDesk();
  const show = (width: number, height: number, mediaSize?: number) =>
    desk.ask('testJumpscare', { mediaUrl: drawing(width, height), mediaType: 'image', mediaSize });
  await show(10, 10);
  const page = await scarePage(desk);
  for (const [width, height] of [
    [1100, 720],
    [1536, 960],
  ] as const) {
    await page.setViewport({ width, height });
    await show(300, 200);
    // At 1100 by 720 a picture of 300 by 200 leaves 400 at the sides and 260 above and below.
    const [x, y] = [(width - 300) / 2, (height - 200) / 2];
    await until('the small one', async () => String((await seen(page))?.margins) === String([x, y, x, y]));
    // mediaSize is a percentage: 150 makes it 450 by 300, with margins of 325 and 210.
    await show(300, 200, 150);
    const [left, top] = [(width - 450) / 2, (height - 300) / 2];
    await until(
      'it enlarged',
      async () => String((await seen(page))?.margins) === String([left, top, left, top]),
    );
    await show(4000, 1000);
    // 4000 by 1000 shrinks to the window's width, 1100 by 275, which leaves 222.5 above, rounded
    // to 223 as in seen.
    const above = Math.round((height - width / 4) / 2);
    await until(
      'the large one',
      async () => String((await seen(page))?.margins) === String([0, above, 0, above]),
    );
  }
});

test('a broadcasting program finds the window by its name, with or without a picture', async () => {
  const desk = await liveDesk();
  // This refusal nests its code under error, unlike the flat answers in the other live tests; the
  // cast lets a wrong mode past the compiler.
  expect(await desk.ask('setJumpscareDisplayMode', 'fullscreen' as 'external')).toEqual({
    ok: false,
    error: { code: 'INVALID_MODE', message: 'Invalid display mode' },
  });
  expect(await desk.ask('setJumpscareDisplayMode', 'external')).toMatchObject({ ok: true });
  const page = await scarePage(desk);
  const isThere = async () => (await page.title()) === 'Kelvori Jumpscare Window' && (await isShown(page));
  await until('the window under its name', isThere);
  await desk.quit();
  const again = await desk.reopen();
  await again.sees('Skyward Isles');
  // The choice outlives a restart, and the window is there without a scare having been sent.
  await until('the window after a start', async () => {
    const pages = await again.page.browser().pages();
    const titles = await Promise.all(pages.map((found) => found.title()));
    return titles.includes('Kelvori Jumpscare Window');
  });
});
