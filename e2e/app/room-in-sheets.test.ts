/*
 * Carries the search for cramped translations into dialogs, sheets and lists that have to be
 * opened or emptied first. It walks through one signed-in application, waits for each state to be
 * shown before calling `look`, and closes what would cover the next page. The findings gather in
 * `found` and are compared once, at the end.
 */
import { expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { everyPage, pressIn } from '../harness/every-page.ts';
import { lookForRoom } from '../harness/room-for-words.ts';

test('in narrow sheets and short lists, every language has the room that English has', async () => {
  const { page, pages, screen, control } = await everyPage();
  const { found, look } = await lookForRoom(page);
  // Waits until no dialog is left, since the next click could otherwise land on the one that is
  // closing.
  const close = async () => {
    await page.keyboard.press('Escape');
    await page.waitForFunction(() => !document.querySelector('dialog[open], [role=dialog]'));
  };

  await page.locator('header [aria-haspopup=dialog]').click();
  await page.waitForSelector('[role=dialog] form');
  await look('username');
  await close();

  await pages.game();
  await pressIn(screen, 'main', 'Add gift event');
  await page.waitForSelector('dialog[open] [data-item]');
  await look('new gift event');
  await close();

  await pages.banner();
  await pressIn(screen, 'main', 'Look');
  await screen.sees('Fine-tune');
  await look("banner's look");

  await pages.muteWheel();
  await pressIn(screen, 'main', 'Copy link');
  await page.waitForSelector('dialog[open]');
  await look('link guide');
  await close();

  await pages.speech();
  await pressIn(screen, 'main', 'Change voice');
  await screen.sees('Choose a voice');
  await look('voices');

  // Leaves at most one sound, triggered by a follower, and only the first overlay, so that both
  // lists are short. The reload below makes the page fetch the changed account.
  control.edit(SEEDED_LOGIN.email, (account) => {
    account.sounds = account.sounds.filter(({ trigger }) => trigger === 'follower').slice(0, 1);
    account.streamOverlays.splice(1);
  });
  await page.reload();
  await screen.sees('Skyward Isles');
  await pages.overlays();
  await look('one overlay');
  await pages.sounds();
  await look('one sound');
  await pressIn(screen, 'main', 'Add sound');
  await page.waitForSelector('dialog[open] [data-item]');
  await look('new sound');
  // This choice brings up a number field, which is waited for so that the look includes it.
  await page.locator('dialog label ::-p-text(By coin value)').click();
  await page.waitForSelector('dialog[open] [inputmode=numeric]');
  await look('sound by coin value');
  expect(found).toEqual({});
});
