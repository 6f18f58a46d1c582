/*
 * Drives the signed-out side of the application: sign-up, log-in, address verification, password
 * reset, log-out and change of account. The tests act through the page as a user would, while
 * `control` makes the service refuse, hands out its mails and lists the requests it got. Tests on
 * timing start with `startAppOnLine`, whose `hold` keeps an answer back until the test releases
 * it. A test that expects nothing to change first waits for the late event, or for a later round
 * trip, and only then looks.
 */
import { expect, test } from 'vitest';
import { maskEmail } from '#launcher/features/identity/mask-email.ts';
import type { Control } from '#local-service/index.ts';
import { SEEDED_LOGIN, UNVERIFIED_LOGIN } from '#local-service/index.ts';
import type { Screen } from '../harness/app.ts';
import { startApp, until } from '../harness/app.ts';
import { answerQuestion } from '../harness/dialogs.ts';
import { liveDesk } from '../harness/signed-in-app.ts';
import { startAppOnLine } from '../harness/slow-proxy.ts';

/** A tab of the signed-in window. */
const SHELL = 'Library';
const NEW_PASSWORD = 'another-stream';

const openTab = async ({ page }: Screen, name: string): Promise<void> =>
  (await page.waitForSelector(`::-p-aria([name="${name}"][role="tab"])`))?.click();

/**
 * Fills the form but doesn't send it, so that each test decides when to press the button. The
 * password goes into every new-password field, one after the other, because typing moves the one
 * focus of the page.
 */
async function fillSignup(screen: Screen, email: string, password: string): Promise<void> {
  await openTab(screen, 'Create account');
  await screen.sees('Create your account');
  const { page } = screen;
  await page.type('input[type=email]', email);
  for (const field of await page.$$('input[autocomplete=new-password]')) await field.type(password);
  await page.click('input[type=checkbox]');
}

/** The link in the newest mail to an address. */
const mailedLink = ({ mails }: Control, email: string): Promise<string> =>
  until(`a mail to ${email}`, () => mails.findLast(({ to }) => to === email)?.text.match(/\S+:\/\/\S+/)?.[0]);

/**
 * Reads the live value, not the attribute in the markup. Null means that there is no such field,
 * which differs from the empty text of an empty one.
 */
const typedIn = ({ page }: Screen, selector: string): Promise<string | null> =>
  page.evaluate((found) => document.querySelector<HTMLInputElement>(found)?.value ?? null, selector);

test('a new streamer comes from the sign-up to the shell, past a mistyped address', async () => {
  const { control, screen } = await startApp();
  await fillSignup(screen, 'name@gmial.com', 'long enough');
  await screen.press('Create my account');
  await screen.sees('Did you mean name@gmail.com?');
  await screen.press('Use that');
  await screen.press('Create my account');
  await screen.sees(SHELL);
  // The button was pressed twice, but the first press only brought up the suggestion. A second
  // request here would mean that the mistyped address had been sent too.
  expect(control.requests.filter(({ path }) => path === '/api/auth/signup')).toHaveLength(1);
});

test('a known address with another password leads to the log-in, filled in', async () => {
  const { screen } = await startApp();
  await fillSignup(screen, SEEDED_LOGIN.email, 'not the password');
  await screen.press('Create my account');
  await screen.sees('We couldn’t sign you in yet.');
  expect(await typedIn(screen, 'input[type=email]')).toBe(SEEDED_LOGIN.email);
});

test('an unverified address waits for the link in its mail', async () => {
  const { control, screen } = await startApp();
  await screen.logIn(UNVERIFIED_LOGIN);
  await screen.sees('Verify your email');
  await screen.press('I’ve verified — check again');
  await screen.sees('Not verified yet.');
  // The test opens the link itself, outside the application, which therefore learns of it only
  // through the next check.
  expect((await fetch(await mailedLink(control, UNVERIFIED_LOGIN.email))).status).toBe(200);
  await screen.press('I’ve verified — check again');
  await screen.sees(SHELL);
});

test('a reset link opens the closed application on the new password, and works once', async () => {
  const { control, screen, quit, reopen, start } = await startApp();
  await screen.sees('Welcome back');
  await screen.page.type('input[type=email]', SEEDED_LOGIN.email);
  await screen.press('Forgot password?');
  await screen.press('Send reset link');
  await screen.sees('Check your email');
  const link = await mailedLink(control, SEEDED_LOGIN.email);
  await quit();

  const again = await reopen(link);
  // Used for both visits of the link: a used link still shows the form, and is refused only when
  // the new password is sent.
  const setPassword = async () => {
    await again.sees('Set a new password');
    for (const field of await again.page.$$('input[autocomplete=new-password]'))
      await field.type(NEW_PASSWORD);
    await again.press('Set new password');
  };
  await setPassword();
  await again.press('Go to log in');
  // The application is running this time, so the link reaches the open window and `again` stays
  // the right screen.
  await start(link).ended;
  await setPassword();
  await again.sees('That link didn’t work');

  // Whoever is signed in keeps the page, and what is typed on it.
  await again.press('Send a new link');
  await again.press('Back to log in');
  // The new password has to work although the second use of the link was refused.
  await again.logIn({ ...SEEDED_LOGIN, password: NEW_PASSWORD });
  await again.sees(SHELL);
  await again.press('Library');
  const openTabs = () =>
    again.page.$$eval('[aria-current=page]', (tabs) => tabs.map((tab) => tab.textContent));
  await until('the library', async () => (await openTabs()).includes('Library'));
  await start(link).ended;
  // Answered after the link has been told.
  await again.page.evaluate(() => window.api.getMe());
  expect(await openTabs()).toContain('Library');
});

test('a log-in that the service can’t complete says so, and can be tried again', async () => {
  const { control, screen } = await startApp();
  // The 90 seconds are told as 2 minutes, rounded up: 1 minute would send the streamer back too
  // early. With `times: 1` the next log-in is no longer refused.
  const refusal = { code: 'RATE_LIMITED', status: 429, retryAfter: 90, times: 1 };
  control.fault('POST /api/auth/login', refusal);
  await screen.logIn();
  await screen.sees('wait 2 minutes before logging in again');
  // Now the log-in itself is let through, and the request for the account fails until `lift` is
  // called.
  const lift = control.fault('GET /api/me', { body: 'html' });
  await screen.press('Log in');
  await screen.sees('Something went wrong on our side.');
  // The typed password must survive the failure, because the retry below types nothing.
  expect(await typedIn(screen, 'input[autocomplete=current-password]')).toBe(SEEDED_LOGIN.password);
  lift();
  await screen.press('Try again');
  await screen.sees(SHELL);
});

test('news that is refused to signed-out streamers disturbs no form', async () => {
  const { control, screen, hold } = await startAppOnLine();
  await screen.sees('Coral Drift is here');
  // Set before the reload, so that the answer to the reloaded page's request is still out while
  // the form is being filled.
  const release = hold('GET /api/news');
  control.fault('GET /api/news', { code: 'UNAUTHORIZED', status: 401 });
  await screen.page.reload();
  await fillSignup(screen, 'name@example.com', 'long enough');
  release();
  // The first load has already asked once, so only a second request belongs to the reloaded page.
  const refused = () => control.requests.filter(({ path }) => path === '/api/news').length > 1;
  await until('the refusal', refused);
  // Makes the page react once more after the refusal, before the address is read back.
  await screen.press('Show password');
  expect(await typedIn(screen, 'input[type=email]')).toBe('name@example.com');
});

test('a sign-in that ends during a stream leads back to it', async () => {
  const { control, screen, ask, goLive, ran } = await liveDesk();
  expect(await goLive('game-skyward-isles')).toMatchObject({ ok: true });
  // The application asks twice before it believes it.
  control.fault('GET /api/me', { code: 'UNAUTHORIZED', times: 2 });
  await ask('getMe');
  await screen.sees('Your LIVE is still running');
  expect(await screen.text()).toMatch(/LIVE \d+:\d\d/);
  expect(await screen.text()).toContain('@mira.plays');
  // Counted before the gift, so that only a run caused by this gift ends the wait below.
  const before = ran('game-skyward-isles').length;
  control.relay.gift('Rose');
  await until('the gift in the game', () => ran('game-skyward-isles').length > before);
  // Only the password is typed: the form has to know by itself whose stream is running.
  await screen.page.type('input[autocomplete=current-password]', SEEDED_LOGIN.password);
  await screen.page.keyboard.press('Enter');
  await screen.sees(SHELL);
  await screen.page.waitForSelector('::-p-aria([name="End LIVE"][role="button"])');
});

test('a log-out works by keyboard alone, without the service, and for good', async () => {
  const { control, screen, quit, reopen } = await startApp();
  await screen.logIn();
  await screen.sees(SHELL);
  await control.offline(true);
  const { keyboard } = screen.page;
  const focused = () => screen.page.evaluate(() => document.activeElement?.getAttribute('aria-label') ?? '');
  // Each look presses Tab once and then reads the focus, so the polling itself walks through the
  // page and stops on the account button.
  await until('the account button', async () => {
    await keyboard.press('Tab');
    return (await focused()).startsWith('Account');
  });
  await keyboard.press('Enter');
  await screen.sees('Log Out');
  // A single step up has to land on the log-out entry, since the next Enter presses whatever has
  // the focus.
  await keyboard.press('ArrowUp');
  await keyboard.press('Enter');
  await screen.sees('Welcome back');
  await quit();
  // The service is back before the application opens again. A sign-in that had outlived the
  // log-out could now be used, and would show the shell instead of the greeting.
  await control.offline(false);
  await (await reopen()).sees('Welcome back');
});

test('an edit that is refused after the log-out changes nothing any more', async () => {
  const { control, screen, hold } = await startAppOnLine();
  const { page } = screen;
  await screen.logIn();
  const SAVE = 'POST /api/me/live-handle';
  const release = hold(SAVE);
  control.fault(SAVE, { code: 'UNAUTHORIZED', status: 401 });
  await screen.press('TikTok username @mira.plays. Click to edit');
  await page.keyboard.type('.late');
  await page.keyboard.press('Enter');
  // The path is compared with the end of `SAVE`: "/api/me/live-handle" ends "POST
  // /api/me/live-handle", so the method in front needs no cutting off.
  const isSent = () => control.requests.some(({ path }) => SAVE.endsWith(path));
  // The edit must have reached the service before the log-out, otherwise no refusal would be left
  // to arrive late.
  await until('the username on its way', isSent);

  await screen.press('Account: 2 new support replies');
  // `press` finds only the role "button", so the menu entry is looked up by its own role.
  await (await page.waitForSelector('::-p-aria([name="Log Out"][role="menuitem"])'))?.click();
  await screen.sees('Welcome back');
  release();
  // Answered after the refusal.
  await page.evaluate(() => window.api.getMe());
  expect(await screen.text()).toContain('Welcome back');
});

test('a log-in needs neither the pages behind it nor the list of domains', async () => {
  const { screen } = await startApp();
  // Searches the text of each script the page has loaded so far. The browser's resource list gives
  // the names, a set drops repeated ones, and each file is fetched again to be read.
  const isLoaded = (text: string) =>
    screen.page.evaluate(async (wanted) => {
      const files = performance.getEntriesByType('resource').map(({ name }) => name);
      const scripts = [...new Set(files)].filter((name) => name.endsWith('.js'));
      const code = await Promise.all(scripts.map(async (name) => (await fetch(name)).text()));
      return code.some((file) => file.includes(wanted));
    }, text);
  // Each text marks one piece of code: the first stands in the list of domains, the second on a
  // page behind the log-in. Both must be missing at first, or finding them later would prove
  // nothing.
  const [DOMAIN, PAGE] = ['vermögensberatung', 'Which game should gifts go to?'];
  await screen.sees('Welcome back');
  expect([await isLoaded(DOMAIN), await isLoaded(PAGE)]).toEqual([false, false]);
  await openTab(screen, 'Create account');
  await screen.sees('Create your account');
  expect(await isLoaded(DOMAIN)).toBe(true);
  await openTab(screen, 'Log in');
  await screen.logIn();
  await screen.sees(SHELL);
  expect(await isLoaded(PAGE)).toBe(true);
});

test('after a hand-over nothing of the first account is on screen', async () => {
  const { control, screen, start } = await startApp();
  await screen.logIn();
  // The whole markup, so that leftovers in attributes or hidden elements count as well as visible
  // text.
  const page = () => screen.page.evaluate(() => document.documentElement.outerHTML);
  await until('the first account', async () => (await page()).includes(maskEmail(SEEDED_LOGIN.email)));
  // Leaves an editor of the first account open, which the change of account then has to clear
  // away.
  await screen.press('Edit gift events');
  await screen.sees('Send angry gulls');
  await start(`kelvori://impersonate?token=${control.token('tavi@example.com')}`).ended;
  await answerQuestion(screen, 'Switch account?', 'Switch account');
  await until('the other account', async () => (await page()).includes(maskEmail('tavi@example.com')));
  await screen.sees('Which game are you playing?');
  expect(await page()).not.toContain('mira');
});
