/*
 * Sends bug reports about a game whose mod was damaged on disk, and checks which data goes along.
 * The test installs the mod, overwrites one of its files, and then sends one report without
 * diagnostics and one with them. The recorded request bodies show what left the application, and
 * when.
 */
import { readdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { axeFindings } from '../harness/axe.ts';
import { openSetupDesk } from '../harness/setup-desk.ts';

const GAME = 'game-skyward-isles';

test('a bug report names a damaged mod, and its diagnostics go along only when the streamer says so', async () => {
  const desk = await openSetupDesk(GAME);
  const { screen, control, press, dialogShows } = desk;
  const { page } = screen;
  const reports = () =>
    control.requests.filter(({ path }) => path === '/api/bug-reports').map(({ body }) => body);
  const folder = desk.folderOf('Skyward Isles');
  await desk.operationsOf(GAME).install();
  const plugin = (await readdir(folder, { recursive: true })).find((name) => /kelvori.*\.dll$/i.test(name));
  // The file stays in place with other contents, so the diagnosis has to notice a change and not
  // just a missing file.
  await writeFile(join(folder, plugin ?? ''), 'damaged');
  await control.mod(GAME).stop();
  // Sets the library to two games, so that the report has a second one to pick, and clears the
  // gift notices before the reload.
  control.edit(SEEDED_LOGIN.email, (account) => {
    account.userGames = [{ gameId: GAME }, { gameId: 'game-pocket-rally' }];
    account.giftNotices = [];
  });
  await page.reload();
  await screen.press('Edit gift events');
  await screen.sees('Game setup');

  await press('Report a game bug');
  await page.locator('dialog [aria-haspopup]').click();
  await page.locator('label::-p-text(Pocket Rally)').click();
  expect(await axeFindings(page)).toEqual([]);
  await page.keyboard.press('Escape');
  await press('Continue');
  await dialogShows(
    "Some of Skyward Isles's mod files are missing or changed",
    'Skyward Isles, Pocket Rally',
  );
  expect(await desk.textOf('dialog')).not.toContain("isn't installed");
  // The findings are on screen, but nothing may be sent until the streamer has chosen.
  expect(reports()).toEqual([]);
  await press('Send without');
  await dialogShows('without diagnostics');
  // The comparison is exact, so diagnostics that slipped into this body would fail it.
  expect(reports()).toEqual([
    { description: 'Game: Skyward Isles, Pocket Rally', category: 'live', source: 'Skyward Isles' },
  ]);
  await press('Done');

  await press('Report a game bug');
  await press('Continue');
  control.fault('POST /api/bug-reports', { code: 'RATE_LIMITED', status: 429, times: 1 });
  await press('Send with diagnostics');
  await page.waitForSelector('dialog [role=alert]');
  // The fault counted for one request, so the same button has to work the second time, with the
  // dialog still open.
  await press('Send with diagnostics');
  await dialogShows('Thanks for the report!');
  expect(reports().at(-1)).toMatchObject({
    description: '',
    diagnostics: { games: [{ gameId: GAME, diagnosis: { code: 'files-damaged' } }] },
  });
  await press('Message the team');
  await screen.sees('Give it a short title');
  expect(desk.control.requests.some(({ path }) => path.endsWith('/read'))).toBe(false);
});
