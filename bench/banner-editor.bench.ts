/*
 * Times how long one step of the "Gift size" slider keeps the page busy, first in the editor with
 * many cards and then on a bare page with a single stage. The bare page is served the style and
 * items of the edited banner, so both draw the same content. `timeSteps` works on both because
 * their sliders carry the same label.
 */
import type { Page } from 'puppeteer-core';
import { test } from 'vitest';
import { bannerEditor, ISLES, setCardCount } from '#e2e/harness/banner-editor.ts';
import { liveDesk } from '#e2e/harness/signed-in-app.ts';
import { startBroadcaster } from '#e2e/harness/stream-page.ts';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { barePage } from './bare-page.ts';
import { reportTimes } from './figure.ts';
import { serve } from './serve.ts';

const CARDS = 100;
/**
 * On the bare page's slider, which ends at 160, a start of up to 100 leaves room for all of them.
 */
const STEPS = 60;

/** Each step's render, style and layout. */
async function timeSteps(page: Page): Promise<number[]> {
  const slider = await page.waitForSelector('input[aria-label="Gift size"]');
  const times = await slider?.evaluate(async (input, steps) => {
    const took: number[] = [];
    for (let step = 0; step < steps; step++) {
      // A task queued in a frame's callback runs after that frame, so the previous step is painted
      // before the clock starts.
      await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
      const startedAt = performance.now();
      input.stepUp();
      input.dispatchEvent(new Event('input', { bubbles: true }));
      // React renders an update from an `input` event in a microtask at the latest, so this lets
      // it finish.
      await Promise.resolve();
      // Reading a box forces style and layout now. Otherwise they would wait for the next frame
      // and be missing from the time.
      document.body.getBoundingClientRect();
      took.push(performance.now() - startedAt);
    }
    return took;
  }, STEPS);
  return times ?? [];
}

test('a step of a slider in the banner editor', async (context) => {
  const [desk, broadcaster, html] = await Promise.all([
    liveDesk(),
    startBroadcaster(),
    barePage('bare-banner.tsx'),
  ]);
  const { screen, control } = desk;
  control.edit(SEEDED_LOGIN.email, (account) => {
    account.giftNotices = [];
    setCardCount(account, CARDS);
  });
  await screen.page.reload();
  const editor = await bannerEditor(desk);
  // The one layout that draws all cards.
  await editor.choose('Carousel');
  await screen.page.click('::-p-text(Fine-tune)');
  await screen.sees('Saved automatically');
  const answer = await desk.ask('getBannerOverlayGameState', {
    bannerOverlayId: 'banner-mira',
    gameId: ISLES,
  });
  if (!answer.ok) throw new Error(answer.message);
  // Put together before the steps, so that the bare stage doesn't start from a size that they have
  // changed.
  const banner = JSON.stringify({ style: editor.stored().style, items: answer.data.state.v2?.items });
  const times = await timeSteps(screen.page);
  await editor.back();

  const origin = await serve(({ url }, response) => response.end(url === '/banner.json' ? banner : html));
  const bare = await broadcaster.open(origin);
  await reportTimes(
    context,
    0.5,
    { what: `A step of "Gift size" in the banner editor with ${CARDS} cards`, times },
    { what: 'that on one bare stage', times: await timeSteps(bare.page) },
  );
});
