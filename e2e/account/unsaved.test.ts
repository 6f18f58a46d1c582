/*
 * Checks that edits survive a refused save or an expired sign-in until they are stored or given
 * up. The tests make the service refuse through `control.fault`, type something, and let the
 * service answer again before they go on. What counts in the end is the stored account, not the
 * field on the screen.
 */
import { expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import type { Screen } from '../harness/app.ts';
import { until } from '../harness/app.ts';
import { openLuckyPage } from '../harness/lucky-page.ts';
import { liveDesk } from '../harness/signed-in-app.ts';
import { speechDesk } from '../harness/speech-desk.ts';
import { storedAccount } from '../harness/stored-account.ts';
import { webhooksDesk } from '../harness/webhooks-desk.ts';

async function titleDesk() {
  const desk = await liveDesk();
  const ui = await openLuckyPage(desk.screen, 'wheel');
  // Once it is there, the page has asked for everything: a fault then meets the edit first.
  await ui.find('textbox', 'Title on stream');
  return {
    ...desk,
    typeTitle: (text: string) => ui.type('textbox', 'Title on stream', text),
    // Looks the account up anew on each call, so it can be polled. Without a stored wheel the
    // title is undefined.
    storedTitle: () => storedAccount(desk.control).lucky.widgets.wheel?.style.title,
  };
}

/**
 * Types only the password, and first waits for the notice that changes are kept. It therefore fits
 * the form after an expiry, not the first log-in.
 */
async function logInAgain({ page, sees }: Screen): Promise<void> {
  await sees('Keep Kelvori open: your unsaved changes wait.');
  await page.type('input[autocomplete=current-password]', SEEDED_LOGIN.password);
  await page.keyboard.press('Enter');
}

test('a log-out asks before it loses an edit that is refused', async () => {
  const { screen, control, typeTitle, storedTitle } = await titleDesk();
  const { page } = screen;
  async function logOut(): Promise<void> {
    await page.locator('header button[aria-label^="Account"]').click();
    await page.locator('::-p-aria([name="Log Out"][role="menuitem"])').click();
  }
  // While this stands no save can succeed, so the first log-out has to stop and ask. After `lift`
  // the second one saves the title without any new typing.
  const lift = control.fault('PUT /api/lucky-widgets/*', { code: 'DB_ERROR', status: 500 });
  await typeTitle('Last words');
  await logOut();
  await screen.press('Keep editing');
  lift();
  await logOut();
  await screen.sees('Welcome back');
  expect(storedTitle()).toBe('Last words');
});

test('the edit that meets an expired sign-in is saved after the next one', async () => {
  const { screen, control, typeTitle, storedTitle } = await titleDesk();
  const lift = control.fault('*', { code: 'UNAUTHORIZED', status: 401 });
  await typeTitle('Last words');
  await screen.sees('Log in again to continue');
  // The fault covers every request, the log-in too, so it has to go before the streamer signs in
  // again.
  lift();
  await logInAgain(screen);
  await until('the edit', () => storedTitle() === 'Last words');
});

test('what stands in a field when the sign-in expires waits too, until the streamer gives it up', async () => {
  const desk = await liveDesk();
  const { screen, control, ask } = desk;
  const { open, fill, settings } = speechDesk(desk);
  // Ends with the question behind "Not you?" on the screen and the service answering again. From
  // there "Cancel" leads back to the password with the words kept, and "Discard" leads to the full
  // log-in.
  const expire = async () => {
    const lift = control.fault('*', { code: 'UNAUTHORIZED', status: 401 });
    await ask('getMe');
    await screen.sees('Keep Kelvori open: your unsaved changes wait.');
    await screen.press('Not you?');
    lift();
  };
  const WORDS = 'Blocked words, separated by commas';
  await open();
  await fill(WORDS, 'plot twist');
  await expire();
  await screen.press('Cancel');
  await logInAgain(screen);
  // The words stood only in the field when the sign-in expired, so it is the log-in that gets them
  // stored.
  await until('the words', () => settings().blocked_words === 'plot twist');

  await open();
  await fill(WORDS, 'given up');
  await expire();
  await screen.press('Discard');
  await screen.logIn();
  await open();
  // The value of the first round still stands, which shows that "given up" was never sent.
  expect(settings().blocked_words).toBe('plot twist');
});

test('a webhook that is being written when the sign-in expires opens again', async () => {
  const { screen, control, ask, click, type, stored } = await webhooksDesk((account) => {
    // Starts without webhooks, so that the single one found at the end can only be the one written
    // here.
    account.webhooks = [];
  });
  await screen.press('Start from scratch');
  await type('Address', 'http://lamp.lan/half');
  const lift = control.fault('GET /api/me', { code: 'UNAUTHORIZED', status: 401 });
  await ask('getMe');
  await screen.sees('Log in again to continue');
  lift();
  await logInAgain(screen);
  // Nothing is typed again: the form must have come back with its address.
  await click('Create webhook');
  await until('the webhook', () => stored().length === 1);
  expect(stored()[0]?.url).toBe('http://lamp.lan/half');
});
