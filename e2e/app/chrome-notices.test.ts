/*
 * Runs a signed-in desk with an updater whose behaviour the KVR_DEV_UPDATER variable picks, and
 * checks which notice holds the strip and where the update shows once it has lost that place.
 * Banners are pushed in through `control`; the strip is read from the page's text, and `hasButton`
 * looks for the small button in the header. Where the strip itself tells of the update, the tests
 * expect no such button.
 */
import { expect, test } from 'vitest';
import { until } from '../harness/app.ts';
import { wideDesk } from '../harness/signed-in-app.ts';

/**
 * Looks once and does not wait, so a button that is still to come needs `until` around it. The
 * role is part of the match, which keeps a menu item of the same name from counting.
 */
const hasButton = ({ screen }: Awaited<ReturnType<typeof wideDesk>>, name: string) =>
  screen.page.$(`header ::-p-aria([name="${name}"][role="button"])`).then(Boolean);

test('the weightiest notice has the strip, and an update always has its place', async () => {
  const desk = await wideDesk({ env: { KVR_DEV_UPDATER: 'installs' } });
  const { control, quit, reopen, screen } = desk;
  // The announcement is weightier than a download, and lighter than a finished one.
  await screen.sees('We are looking for streamers');
  await screen.sees('A new version of Kelvori is ready.');

  // A critical banner outranks even a finished download, so the update has to move from the strip
  // to the header button.
  control.banner({ type: 'critical', message: 'Gifts are late today.', dismissible: true });
  await screen.sees('Gifts are late today.');
  await until('the chip', () => hasButton(desk, 'Restart to update'));
  await screen.press('Account: 2 new support replies');
  await screen.sees('v99.0.0 ready to install');
  await screen.page.keyboard.press('Escape');
  await screen.press('Got it');
  await screen.sees('A new version of Kelvori is ready.');
  expect(await hasButton(desk, 'Restart to update')).toBe(false);

  await quit();
  const again = await reopen();
  await again.sees('A new version of Kelvori is ready.');
  await again.press('Later');
  // With the update put off the strip is free again, so a critical banner whose dismissal had not
  // survived the restart could show here.
  expect(await again.text()).not.toContain('Gifts are late today.');
});

test('a download shows how far it is, wherever the streamer puts it', async () => {
  const desk = await wideDesk({ env: { KVR_DEV_UPDATER: 'stalls' } });
  const { control, screen } = desk;
  // The announcement outweighs a running download, so it has to go before the strip can show the
  // progress.
  control.banner(null);
  await screen.sees('Getting the new version of Kelvori.');
  await screen.sees('48%');
  await screen.press('Hide');
  await until('the chip', () => hasButton(desk, 'Updating 48%'));
  await screen.press('Account: 2 new support replies');
  await screen.page.waitForSelector('::-p-aria([name="Updating 48%"][role="menuitem"])');
  // No arrow key comes first, so this relies on the update being the item with the focus when the
  // menu opens.
  await screen.page.keyboard.press('Enter');
  await screen.sees('Getting the new version of Kelvori.');
  expect(await hasButton(desk, 'Updating 48%')).toBe(false);
});

test('a failed update says so until it is closed', async () => {
  const desk = await wideDesk({ env: { KVR_DEV_UPDATER: 'broken' } });
  const { screen } = desk;
  await screen.sees("Couldn't reach our update server");
  await screen.press('Details');
  await screen.sees('net::ERR_CONNECTION_RESET');
  await screen.press('Dismiss');
  // The announcement comes back only now, because the failure outweighed it for as long as it was
  // open.
  await screen.sees('We are looking for streamers');
  expect(await hasButton(desk, 'Update failed')).toBe(false);
});

test('an update during a stream asks before it ends the show', async () => {
  const { control, goLive, run, screen } = await wideDesk({ env: { KVR_DEV_UPDATER: 'installs' } });
  await goLive('game-skyward-isles');
  await screen.press('Restart now');
  await screen.sees("Restart while you're LIVE?");
  await screen.page.keyboard.press('Escape');
  await until('the answered question', async () => !(await screen.text()).includes('Restart while'));
  // Escape has to count as a no: the session is still open and nothing has restarted.
  expect(control.openSessions).toHaveLength(1);
  await screen.press('End LIVE');
  await screen.sees("You're not live yet");
  await screen.press('Restart now');
  // Without a session the same button asks nothing, and the run ends with exit code 0.
  expect(await run.ended).toBe(0);
});
