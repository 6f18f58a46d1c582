/*
 * Runs the application against a home folder made for the test and takes a Steam game through
 * detection, install, launch and uninstall. Each test hashes the game folder first, then works
 * through the page's window.api, and at the end compares the folder with those hashes. Between
 * these come the hard cases: quitting during a download, and a record of installed files that
 * can't be parsed.
 */
import { createHash } from 'node:crypto';
import { mkdir, mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import type { Screen } from '../harness/app.ts';
import { startApp, until } from '../harness/app.ts';

const GAME = 'game-coral-drift';
const APP_ID = '3120450';

/** A home folder with two Steam libraries; the game lies in the second. */
async function steamHome() {
  const home = await mkdtemp(join(tmpdir(), 'kelvori-home-'));
  onTestFinished(() => rm(home, { recursive: true, force: true }));
  const steam = join(home, '.local', 'share', 'Steam');
  // The spaces and the umlaut are part of the test: a path that is split or wrongly encoded on its
  // way wouldn't lead to the game.
  const second = join(home, 'Spiele für alle');
  const game = join(second, 'steamapps', 'common', 'Coral Drift');
  await mkdir(join(steam, 'steamapps'), { recursive: true });
  await mkdir(join(game, 'data'), { recursive: true });
  // Gives entry "0" for the main library and "1" for the second, so a search that stops at the
  // first entry finds no game.
  const libraries = [steam, second].map((path, index) => `"${index}" { "path" "${path}" }`).join('\n');
  await writeFile(join(steam, 'steamapps', 'libraryfolders.vdf'), `"libraryfolders" {\n${libraries}\n}`);
  // The manifest lies beside the common folder of its own library, and its installdir is the
  // folder's name there, not a full path.
  await writeFile(
    join(second, 'steamapps', `appmanifest_${APP_ID}.acf`),
    '"AppState" { "installdir" "Coral Drift" }',
  );
  await writeFile(join(game, 'Coral Drift.exe'), 'program');
  await writeFile(join(game, 'data', 'reef.pck'), 'data');
  // A file with settings and CRLF line ends of its own. If an install edits it, the uninstall has
  // to bring back the same bytes, or the hashes differ.
  await writeFile(join(game, 'override.cfg'), '[display]\r\nwindow/size=1\r\n');
  return { home, game };
}

/** Stands for the system's own way to open an address, and notes what it was given. */
async function addOpener(home: string): Promise<string> {
  const folder = join(home, 'bin');
  await mkdir(folder);
  // printf adds no line break, so the test can compare the noted address exactly. The mode makes
  // the script executable, without which it couldn't be started.
  await writeFile(join(folder, 'xdg-open'), `#!/bin/sh\nprintf %s "$1" > '${home}/opened'\n`, {
    mode: 0o755,
  });
  // The folder goes first because a search of PATH takes the first match, ahead of a real
  // xdg-open.
  return `${folder}:${process.env.PATH}`;
}

/** Every file of the folder with its content, but for the copies that are kept for the streamer. */
async function contentOf(folder: string) {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true });
  const files = entries
    .filter((entry) => entry.isFile())
    .map((entry) => join(entry.parentPath, entry.name))
    .filter((file) => !file.includes('.kvr-conflict-backups'));
  // Keyed by path, so a file that was added, removed or changed makes two results unequal. Empty
  // folders leave no trace here.
  const hashes = files.map(async (file) => [
    file,
    createHash('sha256')
      .update(await readFile(file))
      .digest('hex'),
  ]);
  return Object.fromEntries(await Promise.all(hashes.sort()));
}

async function openDesk() {
  const { home, game } = await steamHome();
  const app = await startApp({ signedIn: true, env: { HOME: home, PATH: await addOpener(home) } });
  await app.screen.sees('Skyward Isles');
  // Takes the screen as an argument because a reopened application has a new page, and calls bound
  // to the old one would go nowhere.
  const operationsOf = ({ page }: Screen) => ({
    detect: () => page.evaluate((id) => window.api.detectGameInstalls(id), GAME),
    check: () => page.evaluate((id) => window.api.checkGameSetup(id), GAME),
    install: () => page.evaluate((id) => window.api.installGameMod(id), GAME),
    launch: () => page.evaluate((id) => window.api.launchGame(id), GAME),
    uninstall: () => page.evaluate((id) => window.api.uninstallGameMod(id), GAME),
  });
  return { ...app, ...operationsOf(app.screen), operationsOf, home, game };
}

test('a game of the second Steam library gets its mod, is started, and is as before without it', async () => {
  const { detect, check, install, launch, uninstall, home, game } = await openDesk();
  const before = await contentOf(game);
  expect(await detect()).toMatchObject({ data: [{ gameId: GAME, path: game, label: 'Steam' }] });
  expect(await check()).toMatchObject({ data: { installSource: 'steam', hasMod: false } });

  expect(await install()).toEqual({ ok: true, data: { success: true } });
  expect(await check()).toMatchObject({ data: { installPath: game, hasMod: true } });
  await launch();
  // The opener is a process of its own, so its file may not be there yet when launch returns.
  const address = await until('the game’s start', () => readFile(join(home, 'opened'), 'utf8'));
  expect(address).toBe(`steam://run/${APP_ID}`);

  expect(await uninstall()).toMatchObject({ ok: true, data: { failed: [] } });
  expect(await check()).toMatchObject({ data: { hasMod: false } });
  expect(await contentOf(game)).toEqual(before);
});

test('quitting in the middle of an install leaves the game as it was', async () => {
  const { install, control, quit, game } = await openDesk();
  const before = await contentOf(game);
  control.fault('GET /mods/*', { body: 'stall' });
  // Not awaited, since the download stalls. The catch takes the rejection that comes when the page
  // goes away under the call.
  void install().catch(() => {});
  // Quitting before the download has been asked for would prove nothing about an install under
  // way.
  await until('the download', () => control.requests.some(({ path }) => path.startsWith('/mods/')));
  await quit();
  expect(await contentOf(game)).toEqual(before);
});

test('a damaged record of what was installed is told once, and a new install mends it', async () => {
  const { install, quit, reopen, operationsOf, userData, game } = await openDesk();
  const before = await contentOf(game);
  await install();
  await quit();
  // JSON that breaks off in the middle, as after an interrupted write. It is written while the
  // application is closed, so that the next start has to read it.
  await writeFile(join(userData, 'footprints.json'), '{"half":');
  const again = await reopen();
  await again.sees('Skyward Isles');
  const { install: reinstall, uninstall } = operationsOf(again);
  expect(await uninstall()).toMatchObject({
    message: expect.stringContaining('footprints.json was damaged'),
  });
  expect(await reinstall()).toMatchObject({ ok: true });
  // This uninstall depends on the record made by the reinstall, and still has to lead back to the
  // folder from before the first install.
  expect(await uninstall()).toMatchObject({ ok: true });
  expect(await contentOf(game)).toEqual(before);
});
