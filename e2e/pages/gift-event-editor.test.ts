/*
 * Walks a gift event through the editor dialog and compares what the dialog shows with what
 * `events.stored()` holds at the service. Each test opens its own desk for one game, works in the
 * dialog by visible text or label, and reads the newest stored entries from the end of the list.
 * Saving and firing happen outside the page, so results are polled with `until` before they are
 * asserted. Faults set through `control` decide which request fails and for how long.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { KEYBOARD_SHARE_CODE, SEEDED_LOGIN } from '#local-service/index.ts';
import type { Screen } from '../harness/app.ts';
import { until } from '../harness/app.ts';
import { dropFiles } from '../harness/drop-files.ts';
import { giftEvents, giftEventsDesk } from '../harness/gift-events-page.ts';

const GAME = 'game-skyward-isles';

/** Presses the editor's button whose text begins so. */
const pressInDialog = ({ page }: Screen, text: string): Promise<void> =>
  page.locator(`dialog ::-p-xpath(.//button[starts-with(normalize-space(), "${text}")])`).click();
/**
 * Resolves only once no dialog is open, so whatever follows an awaited call can rely on the page
 * beneath.
 */
const isClosed = ({ page }: Screen) =>
  until('the dialog to close', async () => !(await page.$('dialog[open]')));

test('a new gift event is tried before it is saved, and fires with the next gift', async () => {
  const { screen, control, events, goLive } = await giftEventsDesk('Skyward Isles');
  const { page } = screen;
  // The desk already has gift events, so the later checks count from these two numbers and not
  // from zero.
  const storedBefore = events.stored().length;
  const rowsBefore = (await events.names()).length;
  // Reads the command log afresh on each call and never resets it, so the trial's command is still
  // counted when the real gift arrives.
  const fired = () => control.mod(GAME).commands.filter(({ code }) => code === 'spawn_sheep');
  await screen.press('Add gift event');
  // Keyboard typing goes to whatever has the focus, so the search field must hold it before the
  // first letter.
  await page.waitForSelector('dialog [aria-label="Search gifts"]:focus');
  await page.keyboard.type('lollipop');
  await until(
    'the search to narrow the gifts',
    async () => (await page.$$('dialog [data-item]')).length === 2,
  );
  await pressInDialog(screen, 'Lollipop');
  await pressInDialog(screen, 'Rain of sheep');
  await page.locator('dialog input[aria-label=Amount]').fill('7');
  await pressInDialog(screen, 'Fires once per gift');
  await page.locator('dialog input[aria-label^="Times"]').fill('2');
  await pressInDialog(screen, 'Test');
  await until('the test command', () => fired().length);
  expect(fired()).toMatchObject([{ params: { amount: '7' } }]);
  // The trial has reached the game by now, yet the stored count is unchanged: testing does not
  // save.
  expect(events.stored()).toHaveLength(storedBefore);

  await page.click('dialog [data-part=sound]');
  await dropFiles(screen, { 'Baa.wav': await readFile('launcher/features/sound/connection/connected.wav') });
  await page.locator('dialog aside input[maxlength]').fill('Sheep!');
  await pressInDialog(screen, 'Add gift event');
  await isClosed(screen);
  // While there is no row the optional call gives undefined, which keeps the polling going. The
  // threshold asks for 90% of the row to be in view, so the list must have scrolled to it.
  await until('the new gift event in sight', async () =>
    (await page.$('[data-mapping-id]:last-child'))?.isIntersectingViewport({ threshold: 0.9 }),
  );
  expect(events.stored().at(-1)).toMatchObject({
    giftId: 'tiktok-lollipop',
    recurrence: 2,
    audioUploadId: expect.any(String),
  });

  // `nth-child` counts from 1, so with 8 rows before, the new one is number 9.
  await page.locator(`[data-mapping-id]:nth-child(${rowsBefore + 1}) strong`).click();
  await until('the stored banner name', () => page.$('dialog input[value="Sheep!"]'));
  await page.keyboard.press('Escape');
  await isClosed(screen);

  await goLive(GAME);
  control.relay.gift('Lollipop');
  // One command from the trial plus two from a single Lollipop, whose recurrence is 2, makes 3.
  await until('both repeats', () => fired().length === 3);
});

test('a code with Win+R arrives with that rule switched off', async () => {
  const { screen, events } = await giftEventsDesk('Pocket Rally');
  await screen.press('Share');
  await screen.page.locator('::-p-text(Import a code…)').click();
  await screen.page.waitForSelector('dialog input:focus');
  // The code goes in lower case with a space at either end, so the import has to tolerate both.
  await screen.page.keyboard.sendCharacter(` ${KEYBOARD_SHARE_CODE.toLowerCase()} `);
  await screen.page.keyboard.press('Enter');
  await screen.press('Import 3 mappings');
  await screen.sees('1 mapping uses a Windows shortcut and was imported disabled.');
  await screen.press('Done');
  // `match` gives null while no row is marked, and the comparison with 3 then simply fails and is
  // tried again.
  await until('the imported rows, marked', async () => (await screen.text()).match(/NEW/g)?.length === 3);
  const imported = events.stored().slice(-3);
  // Keys are stored as JSON text, hence the comparison with strings. Only the combination with
  // `meta` is switched off; Alt+F4 stays on.
  expect(imported.map(({ keyboardKeys, enabled }) => [keyboardKeys, enabled])).toEqual([
    ['["meta","r"]', false],
    ['["alt","f4"]', true],
    ['["space"]', true],
  ]);
});

test('an expired sign-in keeps the gift event that is being written, for its account only', async () => {
  const { screen, control, events } = await giftEventsDesk('Skyward Isles');
  const { page } = screen;
  const bannerName = 'dialog aside input[maxlength]';
  // Only the save is refused: anything else that the window asks would end the sign-in before the press.
  async function expire(button: string, save: string): Promise<void> {
    // The fault stays until the login prompt is visible. Lifting it earlier could let the save
    // through, and lifting it later would refuse the retry after the login.
    const lift = control.fault(save, { code: 'UNAUTHORIZED', status: 401 });
    await pressInDialog(screen, button);
    await screen.sees('Log in again to continue');
    lift();
  }

  await screen.press('Add gift event');
  await pressInDialog(screen, 'Rose');
  await pressInDialog(screen, 'Rain of sheep');
  await page.locator(bannerName).fill('Sheep!');
  await expire('Add gift event', 'POST /api/user-trigger-mappings');
  await page.type('input[autocomplete=current-password]', SEEDED_LOGIN.password);
  await page.keyboard.press('Enter');
  // The banner name was never saved, so finding it here shows that the draft survived the login.
  await page.waitForSelector(`${bannerName}[value="Sheep!"]`);
  await pressInDialog(screen, 'Add gift event');
  await isClosed(screen);
  expect(events.stored().at(-1)).toMatchObject({ giftId: 'tiktok-rose', commandId: expect.any(String) });

  await page.click('[data-mapping-id]:last-child strong');
  await page.locator(bannerName).fill('Private');
  await expire('Save changes', 'PATCH /api/banner-overlays/*');
  // Leaving the account and discarding must drop the draft: after the next login the gift events
  // page has to open without a dialog.
  await screen.press('Not you?');
  await screen.press('Discard');
  await screen.logIn();
  await giftEvents({ screen, control }, 'Skyward Isles');
  expect(await page.$('dialog[open]')).toBeNull();
});
