import { expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { startApp, until } from '../harness/app.ts';
import { axeFindings } from '../harness/axe.ts';

test('log-in mends its mistakes by keyboard, and no first screen or menu has a serious flaw', async () => {
  const { screen } = await startApp();
  const { page } = screen;
  await screen.sees('Welcome back');
  expect(await axeFindings(page)).toEqual([]);
  await page.keyboard.press('Enter');
  await screen.sees('Enter a valid email address.');
  await page.keyboard.type(`${SEEDED_LOGIN.email}\n`);
  await screen.sees('Enter your password.');
  await page.keyboard.type(`${SEEDED_LOGIN.password}x\n`);
  await page.waitForSelector('[aria-invalid=true]:focus');
  await page.keyboard.press('Backspace');
  await page.keyboard.press('Enter');

  await page.setViewport({ width: 1920, height: 1080 });
  await screen.sees('Skyward Isles');
  expect(await axeFindings(page)).toEqual([]);
  for (const opener of await page.$$('header [aria-haspopup]')) {
    await opener.click();
    await page.waitForSelector('[role=menu], [role=dialog]');
    expect(await axeFindings(page)).toEqual([]);
    await page.keyboard.press('Escape');
    await until('the menu to close', async () => !(await page.$('[role=menu], [role=dialog]')));
  }
});
