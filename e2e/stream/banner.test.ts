/*
 * Checks the banner overlay from both ends: the page that a broadcaster opens as a source, and the
 * card on the game page in the app. Both tests start from `bannerDesk`, which opens the source at
 * the link the app hands out. What is then changed in the app, or through `restyle`, has to reach
 * that open page without a reload.
 */
import { expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import type { Screen } from '../harness/app.ts';
import { until } from '../harness/app.ts';
import { giftEvents } from '../harness/gift-events-page.ts';
import { liveDesk } from '../harness/signed-in-app.ts';
import { startBroadcaster } from '../harness/stream-page.ts';

const CARD = 'section[aria-label="Banner overlay"]';
const ROSE = 'rule-skyward-isles-1';

async function bannerDesk() {
  const [desk, broadcaster] = await Promise.all([liveDesk(), startBroadcaster()]);
  desk.control.edit(SEEDED_LOGIN.email, (account) => {
    account.giftNotices = [];
  });
  const answer = await desk.ask('getBannerOverlay');
  if (!answer.ok || !answer.data.obsUrl) throw new Error('There is no banner');
  const { obsUrl: link, bannerOverlay } = answer.data;
  const restyle = (v2: object) =>
    desk.ask('updateBannerOverlayStyle', { bannerOverlayId: bannerOverlay.id, style: { v2: { ...v2 } } });
  return { ...desk, link, restyle, source: await broadcaster.open(link) };
}

const cardIds = ({ page }: Screen) =>
  page.$$eval('[data-card-id]', (cards) => cards.map((card) => card.getAttribute('data-card-id')));

test('the source shows the cards in their font, turns its pages, plays an effect and follows the gift events', async () => {
  const { source, restyle, goLive, control, screen } = await bannerDesk();
  await expect.poll(() => cardIds(source)).toContain(ROSE);
  await until('the font', () =>
    source.page.evaluate(() =>
      [...document.fonts].some(({ family, status }) => /Luckiest Guy/.test(family) && status === 'loaded'),
    ),
  );
  // A browser that draws outlines over the letters has shadows in their place.
  const outline = await source.page.$eval(
    '.bv2-obs-label',
    (label) => getComputedStyle(label).webkitTextStrokeWidth,
  );
  // Support for this property tells the two kinds of browser apart. Where it exists the outline
  // must have a width, elsewhere it must be 0, so the check means something in both.
  const drawsBehind = await source.page.evaluate(() => CSS.supports('field-sizing: content'));
  expect(Number.parseFloat(outline) > 0).toBe(drawsBehind);
  // Short scenes bring the other page's text round within the wait.
  await restyle({ sceneDuration: 3 });
  await source.sees('YOUR OWN GOLEM');

  await restyle({ layout: 'carousel', carouselSpeed: 60 });
  await goLive('game-skyward-isles');
  control.relay.gift('Rose');
  await source.page.waitForSelector(`.bv2-obs-fx-pulse-a[data-card-id="${ROSE}"]`);

  // At ten times the speed, the strip goes on from the same pixel.
  const jump = source.page.$eval('.bv2-obs-marquee-track', async (track) => {
    // This callback is not awaited where it starts, because its loop ends when the restyle below
    // changes the duration. Awaiting it at once would hang the test. It returns how many pixels
    // the strip moved across that change.
    const [animation] = track.getAnimations();
    if (!animation) throw new Error('The strip stands still');
    animation.pause();
    // The animation is paused, so the page has to move its time along with the duration. If the
    // duration falls to a tenth, 20,000 ms must become 2,000 ms to keep the strip on the same
    // pixel.
    animation.currentTime = 20_000;
    const duration = () => animation.effect?.getTiming().duration;
    const [slow, left] = [duration(), track.getBoundingClientRect().left];
    while (duration() === slow) await new Promise(requestAnimationFrame);
    return track.getBoundingClientRect().left - left;
  });
  // The restyle has to wait for the pause. Sent earlier, it could change the duration before
  // `slow` is read, and the loop would then wait for a change that has already happened.
  await source.page.waitForFunction(() =>
    document.getAnimations().some(({ playState }) => playState === 'paused'),
  );
  await restyle({ layout: 'carousel', carouselSpeed: 6 });
  expect(await jump).toBeCloseTo(0);

  const events = await giftEvents({ screen, control }, 'Skyward Isles');
  await events.press('Rose', 'Enabled');
  await expect.poll(() => cardIds(source)).not.toContain(ROSE);
});

test('the game page’s card copies the link without showing it, and its layout outlasts a restart', async () => {
  const desk = await bannerDesk();
  const { screen, source, link, control } = desk;
  await giftEvents(desk, 'Skyward Isles');
  await screen.page.click(`${CARD} input[value="vertical"]`);
  // The source changes after the choice has left the app, so the crash further down cannot come
  // too early for it.
  await source.page.waitForSelector('.bv2-obs-vcard');
  await screen.press('Copy');
  await screen.sees('Copied');
  // The last part of the link is searched for, so a shortened link on the page would be found too.
  expect(await screen.page.content()).not.toContain(link.split('/').at(-1));

  // Pasting into a field of the test's own reads the clipboard back, which proves what was copied
  // without the app showing it.
  await screen.page.evaluate(() => document.body.appendChild(document.createElement('textarea')).focus());
  await screen.page.keyboard.press('v', { commands: ['paste'] });
  expect(await screen.page.$eval('body > textarea', ({ value }) => value)).toBe(link);

  await desk.crash();
  const again = await desk.reopen();
  await giftEvents({ screen: again, control }, 'Skyward Isles');
  await again.page.waitForSelector(`${CARD} .bv2-obs-vcard`);
  // Without this wait the search below could pass merely because no log had been sent yet.
  await until('the log of the first run', () =>
    control.requests.some(({ path }) => path === '/api/desktop/logs'),
  );
  expect(JSON.stringify(control.requests.map(({ body }) => body))).not.toContain(link.split('/').at(-1));
});
