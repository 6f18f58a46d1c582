/*
 * Signs in with a fresh account, answers its three first questions in order, then restarts to
 * prove that the answers were kept and none is asked again.
 */
import { expect, test } from 'vitest';
import { FRESH_LOGIN } from '#local-service/index.ts';
import { startApp, until } from '../harness/app.ts';

test('new terms, the username and the country are asked for one after another, and once', async () => {
  const { screen, quit, reopen } = await startApp();
  const { page } = screen;
  await screen.logIn(FRESH_LOGIN);
  await screen.sees('We’ve updated our Terms');
  await page.click('input[type=checkbox]');
  await screen.press('Agree and continue');

  await screen.sees('1 of 2');
  // Typed to whatever has the focus, so the dialog must place it in the field by itself. The name
  // is given with its '@' and must later show with just one.
  await page.keyboard.type('@fresh.one');
  await page.keyboard.press('Enter');
  await screen.sees('2 of 2');
  await page.click('input[type=radio]');
  await screen.press('Use United States');
  await until('the bare shell', async () => !(await page.$('dialog[open]')));

  await quit();
  const again = await reopen();
  await again.press('TikTok username @fresh.one. Click to edit');
  expect(await again.page.$$('dialog[open]')).toHaveLength(0);
});
