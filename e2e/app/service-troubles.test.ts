/*
 * These tests break the local service in different ways and check what the user reads meanwhile
 * and whether the application recovers. `control` takes the service offline, answers chosen
 * requests with a fault or changes the published status; a fault returns the function that lifts
 * it. The order matters: the trouble is set before the step that should meet it, and lifted only
 * after its message was seen.
 */
import { expect, test } from 'vitest';
import type { LocalService } from '#local-service/index.ts';
import { startApp } from '../harness/app.ts';
import { soundsDesk } from '../harness/sounds-desk.ts';

test('the log-in says what is wrong with the service, and goes on when it is back', async () => {
  const { control, screen } = await startApp();
  await screen.sees('Welcome back');
  await control.offline(true);
  await screen.logIn();
  await screen.sees('You’re offline.');
  await control.offline(false);
  // The service can be reached again but answers with HTML, so the same button now has to lead to
  // a different message.
  const lift = control.fault('POST /api/auth/login', { body: 'html' });
  await screen.press('Try again');
  await screen.sees('Something went wrong on our side.');
  lift();
  await screen.press('Try again');
  await screen.sees('Skyward Isles');
});

// Each `breakService` resolves to its own repair, which lets one test body handle both a lost
// connection and a service that answers with errors.
test.each<[string, string, (control: LocalService['control']) => Promise<() => unknown>]>([
  [
    'out of reach',
    'Can’t reach Kelvori',
    async (control) => {
      await control.offline(true);
      return () => control.offline(false);
    },
  ],
  [
    'out of order',
    'It’s not you, it’s us',
    async (control) => control.fault('/api/*', { code: 'SERVICE_UNAVAILABLE' }),
  ],
])(
  'a streamer who starts while the service is %s reads "%s", and gets in as soon as it is back',
  async (_, title, breakService) => {
    const { control, screen, quit, reopen } = await startApp({ signedIn: true });
    await screen.sees('Skyward Isles');
    // The session is stored by a normal run first, so the start during the outage is that of a
    // streamer who is already signed in.
    await quit();
    const repair = await breakService(control);
    const again = await reopen();
    await again.sees(title);
    await repair();
    // Nothing is pressed after the repair, so the application has to notice it by itself.
    await again.sees('Skyward Isles');
  },
);

test('a page whose data fails is replaced alone, and opens by itself once the service has it again', async () => {
  const { control, screen } = await startApp();
  // Set before the log-in, so that no earlier successful answer can fill the page.
  const lift = control.fault('GET /api/user-trigger-mappings*', { code: 'SERVICE_UNAVAILABLE' });
  await screen.logIn();
  await screen.press('Edit gift events');
  await screen.sees('Skyward Isles needs a connection');
  // The rest of the window still stands around the page that failed.
  await screen.sees('Go LIVE');
  lift();
  await screen.sees('Send angry gulls');
});

test('sounds that are switched off during an outage are off at once, and at the service when it is back', async () => {
  const { control, page, click, stored } = await soundsDesk();
  await control.offline(true);
  await click('[aria-label="Disable soundboard"]');
  // The label turns while the service is offline, so the switch cannot have waited for an answer.
  await page.waitForSelector('[aria-label="Enable soundboard"]');
  await click('[data-tab=jumpscare]');
  await click('[aria-label="Disable jumpscare effects"]');
  await page.waitForSelector('[aria-label="Enable jumpscare effects"]');
  await control.offline(false);
  // Storing happens some time after the connection returns, so the stored settings are polled.
  // Both changes have to arrive, not just the later one.
  await expect
    .poll(() => stored().settings)
    .toMatchObject({
      'soundboard-settings': { enabled: 'false' },
      'jumpscare-settings': { enabled: 'false' },
    });
});

test('during maintenance a start says so, though the service refuses all else, and then opens', async () => {
  const { control, screen, quit, reopen } = await startApp({ signedIn: true });
  await screen.sees('Skyward Isles');
  await quit();
  const lift = control.fault('/api/*', { code: 'SERVICE_UNAVAILABLE' });
  // An entry without an error exempts the status from the general fault above, so the start can
  // learn of the maintenance while other requests fail.
  control.fault('GET /api/app-status', {});
  control.status({ maintenance: { active: true, message: 'Back at noon' } });
  const again = await reopen();
  await again.sees('Back at noon');
  lift();
  control.status({ maintenance: { active: false } });
  await again.press('Check now');
  await again.sees('Skyward Isles');
});

test('a build that is too old for the service leads to the new one', async () => {
  const { control, screen } = await startApp({ env: { KVR_DEV_VERSION: '1.9.9' } });
  await screen.sees('Welcome back');
  control.status({ minDesktopVersion: '2.0.0' });
  // The limit is raised after the first load, so the page has to load again to meet it. The
  // running version, 1.9.9, lies just below the required 2.0.0.
  await screen.page.reload();
  await screen.sees('Time for an update');
});
