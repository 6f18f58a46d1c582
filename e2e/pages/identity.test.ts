/*
 * Checks two sheets that open over the app: the choice of a country for the gift list, and the
 * notice about changed gifts. Both tests alter the account at the service and reload the page to
 * see whether a sheet comes back. The first starts from a fresh login and passes through terms and
 * setup before the sheet appears, so its steps have to keep their order.
 */
import { expect, test } from 'vitest';
import { FRESH_LOGIN, SEEDED_LOGIN } from '#local-service/index.ts';
import type { Screen } from '../harness/app.ts';
import { startApp, until } from '../harness/app.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

/**
 * Reads the open sheet only; `$eval` throws if there is none.
 */
const sheetText = ({ page }: Screen) => page.$eval('dialog[open]', (sheet) => sheet.innerText);

test('the country sheet stays until it has saved, and asks again with a country that is new', async () => {
  const { screen, control } = await startApp({
    prepare: ({ control }) =>
      control.edit(FRESH_LOGIN.email, ({ giftSettings }) => {
        // Nepal is taken out before the start, so that putting it back later makes it a country
        // the account hasn't been offered yet.
        giftSettings.availableMarkets = giftSettings.availableMarkets.filter(({ code }) => code !== 'NP');
      }),
  });
  const { page } = screen;
  await screen.logIn(FRESH_LOGIN);
  await screen.sees('We’ve updated our Terms');
  await page.click('input[type=checkbox]');
  await screen.press('Agree and continue');
  await screen.press('Set up later');
  await screen.sees('Where do you go LIVE from?');
  const countRows = () => page.$$eval('[data-fold-item]', (rows) => rows.length);
  const folded = await countRows();
  await page.locator('dialog ::-p-text( more)').click();
  // Folding is tried from the far end of the long list, and the row count must return to what it
  // was before unfolding.
  await page.$$eval('[data-fold-item]', (rows) => rows.at(-1)?.scrollIntoView());
  await screen.press('Show fewer');
  expect(await countRows()).toBe(folded);
  // A question that flashes up briefly could slip between two polls. The observer leaves a lasting
  // mark in the title instead, which is read once the shell is there.
  await page.evaluate(() =>
    new MutationObserver(() => {
      if (document.body.textContent.includes("What's your TikTok username?")) document.title = 'asked again';
    }).observe(document.body, { childList: true, subtree: true }),
  );
  // Slows the gift list by 1.5 seconds, which stretches the moment in which the wrong question
  // could appear.
  control.fault('GET /api/gifts*', { delayMs: 1500 });
  await page.locator('::-p-text(Use the standard gift list)').click();
  await screen.press('Use the standard list');
  await until('the bare shell', async () => !(await page.$('dialog[open]')));
  await screen.sees('Which game are you playing?');
  expect(await page.title()).not.toBe('asked again');

  control.edit(FRESH_LOGIN.email, ({ giftSettings }) => {
    giftSettings.availableMarkets.push({ code: 'NP', name: 'Nepal' });
  });
  await page.reload();
  await screen.press('Set up later');
  await screen.sees("Nepal's gift list is here");
  // `textContent` joins the name, the "New" mark and the code without spaces, giving "NepalNewNP".
  expect(
    await page.$eval('dialog label', (row) => [row.textContent, Boolean(row.querySelector('img'))]),
  ).toEqual(['NepalNewNP', true]);
  await screen.press('Ask me later');
  await until('the bare shell', async () => !(await page.$('dialog[open]')));
});

test('the change notice says what a gift drives; only "Got it" ends it for good', async () => {
  const { screen, control, wasAsked } = await liveDesk({
    prepare: ({ control }) => control.flags({ 'gifts.removal-notice-on-open': false }),
  });
  const { page } = screen;
  control.edit(SEEDED_LOGIN.email, (account) => {
    // Takes a gift that a rule of this game really uses and lists it as removed, so the notice has
    // an event to name.
    const giftId =
      account.mappings.find((rule) => rule.gameId === 'game-skyward-isles' && rule.giftId)?.giftId ?? '';
    account.giftCatalogChanges?.removed.unshift({
      platformGiftId: giftId,
      logicalGiftId: giftId,
      name: 'Rose',
      coinValue: 1,
    });
    account.giftNotices = [];
  });

  await page.reload();
  await screen.sees('2 gifts are back, 4 are paused');
  await expect.poll(() => sheetText(screen)).toContain('Skyward Isles → Send angry gulls');
  // Leaving through "Swap gift" doesn't count as having read the notice: it must be back after the
  // reload below.
  await screen.press('Swap gift');
  await screen.sees('Game setup');

  await page.reload();
  await page.locator('dialog ::-p-text(Got it)').click();
  // The button alone proves little; the request has to reach the service for the notice to stay
  // away.
  await until('the service to know', () => wasAsked('seen'));
});
