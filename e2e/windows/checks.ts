/*
 * Runs the app's own modules against processes, registry keys, window messages and folders as
 * Windows has them. HOME holds an accent, an apostrophe and a blank, so that a path quoted or
 * encoded wrongly shows up as a failure. The keyboard checks read back the scan codes that reached
 * a native window, and the mod check takes its catalogue and downloads from a local service.
 */
import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdir } from 'node:fs/promises';
import { Socket } from 'node:net';
import { join } from 'node:path';
import { test } from 'node:test';
import { SEEDED_LOGIN, startLocalService } from '#local-service/index.ts';
import { getEngineHandler } from '#main/engines/handlers.ts';
import { setOutsideService } from '#main/engines/loader/outside-sources.ts';
import { setEngineHost } from '#main/mods/engine-host.ts';
import { createSteamFinder } from '#main/mods/find/steam.ts';
import { keyboardLoader } from '#main/mods/keyboard/load-keyboard.ts';
import { pressChord } from '#main/mods/keyboard/press-chord.ts';
import { thisMachine } from '#main/mods/machine.ts';
import type { RunTool } from '#node/run.ts';
import { runTool } from '#node/run.ts';
import { filesBelow, writeFiles } from '#node/testing/folder-files.ts';
import { claimInstance } from '#runtime/chromium/single-instance.ts';
import { realClock } from '#shared/clock.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { trustLoopback } from '#shared/secure-address.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { openKeyWindow } from './key-window.ts';

// What differs on Windows, run by `.ci/windows` in a throwaway Wine. Never on a PC: it writes Steam's registry keys.

const HOME = "C:\\Zoë O'Neil";
const { signal } = new AbortController();

// Wine lacks this socket option, without which `fetch` fails.
Socket.prototype.setKeepAlive = function () {
  return this;
};

test('a second start hands over its link and ends', async () => {
  const told: (readonly string[])[] = [];
  const first = await claimInstance(HOME, [], (args) => void told.push(args));
  const link = 'kelvori://reset#a=ü&b=2';
  const program = join(import.meta.dirname, 'second-start.js');
  const [code] = await once(spawn(process.execPath, [program, HOME, link], { stdio: 'ignore' }), 'exit');
  // Released before the comparison, so a failed check doesn't leave the folder claimed.
  first?.release();
  // The other process ends with 0 only if its claim was turned down, and the link must arrive as
  // one argument with #, ü and & intact.
  assert.deepEqual([code, told], [0, [[link]]]);
});

test('Steam is found in a folder with Cyrillic letters, and its games are listed once', async () => {
  const steam = 'C:\\Игры\\Steam';
  const game = join(steam, 'steamapps', 'common', 'Coral Drift');
  await writeFiles(join(steam, 'steamapps'), {
    'libraryfolders.vdf': `"libraryfolders" { "0" { "path" ${JSON.stringify(steam)} } }`,
    'appmanifest_7.acf': '"AppState" { "installdir" "Coral Drift" }',
    'common/Coral Drift/Coral Drift.exe': 'program',
  });
  // Without the time limit, which Wine on a busy machine may miss.
  const run: RunTool = (program, args) => runTool(program, args);
  // The order matters: the first key stays in place during the second round, where the
  // machine-wide InstallPath must win over it. The other way round, the check of SteamPath would
  // get the InstallPath spelling back.
  for (const [key, name, value] of [
    ['HKCU\\Software\\Valve\\Steam', 'SteamPath', 'c:/игры/steam'],
    ['HKLM\\SOFTWARE\\WOW6432Node\\Valve\\Steam', 'InstallPath', steam],
  ] as const) {
    await run('reg', ['add', key, '/v', name, '/d', value, '/f']);
    const finder = createSteamFinder({ ...thisMachine, run });
    assert.equal(await finder.findSteamInstallDir(), value);
    assert.equal(await finder.findSteamGameInstallPath('7'), game);
    // In the first round the registry says c:/игры/steam and the library file C:\Игры\Steam: two
    // spellings of one folder, whose game must still be listed once.
    assert.deepEqual(await finder.listSteamCommonGameDirs(), [game]);
  }
});

test('a chord arrives in the window that has the focus', async () => {
  const window = openKeyWindow();
  const keyboard = keyboardLoader(HOME, realClock)();
  assert.ok(keyboard);
  await pressChord(realClock, keyboard, ['ctrl', 'a', 'left'], 1, signal);
  // The e0 in front marks an extended key: 4b alone would be the 4 on the number pad, e04b is the
  // left arrow. Keys are released in reverse order.
  assert.deepEqual(window.keys(), ['down 1d', 'down 1e', 'down e04b', 'up e04b', 'up 1e', 'up 1d']);
  assert.equal(keyboard.isOwnWindowInFront?.(), true);
});

test('a key that was held while another window came to the front is released in its own', async () => {
  const game = openKeyWindow();
  const clock = virtualClock(0);
  const keyboard = keyboardLoader(HOME, clock)();
  assert.ok(keyboard);
  keyboard.keyDown(['w']);
  assert.deepEqual(game.keys(), ['down 11']);
  // Opening this window takes the focus from the game, so the release below goes to the prompt and
  // the game has not yet been told that w is up.
  const prompt = openKeyWindow();
  keyboard.keyUp(['w']);
  await clock.advance(1000);
  assert.deepEqual(prompt.keys(), ['up 11']);
  // Reading the keys empties the queue, so the "up 11" found after this is a second release, sent
  // once the game is in front again.
  game.toFront();
  await clock.advance(1000);
  assert.deepEqual(game.keys(), ['up 11']);
});

test('a mod is installed and removed in a folder with an accent, an apostrophe and blanks', async (context) => {
  const service = await startLocalService({ folder: join(HOME, 'service'), ports: 'free', practice: false });
  context.after(() => service.stop());
  trustLoopback(true);
  setOutsideService(service.origin);
  const headers = { cookie: `dn_session=${service.control.token(SEEDED_LOGIN.email)}` };
  const get = async (path: string) =>
    (await (await fetch(`${service.origin}/api${path}`, { headers })).json()).data;
  const [data, temp] = [join(HOME, 'data'), join(HOME, 'temp')];
  for (const folder of [data, temp]) await mkdir(folder, { recursive: true });
  setEngineHost({
    appDataDir: () => data,
    tempDir: () => temp,
    resourcesDir: () => HOME,
    isDev: false,
    fetch,
    openExternal: async () => {},
    showOpenDialog: async () => ({ canceled: true, filePaths: [] }),
    log: () => {},
    signModDownloadUrl: async (id) => (await get(`/games/${id}/mod-download`)).url,
  });
  const games: CatalogGame[] = (await get('/games')).games;

  // Each folder starts with a file of the player's own beside the program, and must end with the
  // same names and contents, down to the line ends.
  for (const [id, theirs] of [
    ['game-coral-drift', { 'Coral Drift.exe': 'program', 'override.cfg': '[display]\r\nwindow/size=1\r\n' }],
    ['game-gta-v-legacy', { 'GTA5.exe': 'program', 'args.txt': 'theirs' }],
  ] as const) {
    const game = games.find((each) => each.id === id);
    const handler = getEngineHandler(game?.engine);
    assert.ok(game && handler);
    const folder = join(HOME, 'my games', id);
    await writeFiles(folder, theirs);
    await handler.ensureRuntime?.(folder, game, signal);
    await handler.installMod?.(folder, game, signal);
    // The optional calls skip a method that a handler lacks, but from here on a missing inspect or
    // uninstall gives undefined and fails the check.
    assert.equal((await handler.inspect?.(folder, game))?.installed, true);
    assert.deepEqual((await handler.uninstall?.(folder, game, signal))?.failed, []);
    const left = Object.entries(await filesBelow(folder)).filter(
      ([name]) => !name.startsWith('.kvr-conflict-backups'),
    );
    assert.deepEqual(Object.fromEntries(left), theirs);
  }
});
