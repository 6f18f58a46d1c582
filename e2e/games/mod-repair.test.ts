/*
 * Works through the setup page as a streamer would, by buttons and texts, when a mod has to be
 * repaired, removed or diagnosed. Each test opens its own desk and prepares the disk, the locks
 * and the running programs before it opens the page, since the page is to find that state already
 * there. Installations that are only preparation go straight through `operationsOf`, while the
 * steps under test go through dialogs. The folder is read at the end where the texts alone would
 * not prove the result.
 */
import { rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { windowsLibrary } from '#main/engines/testing/windows-library.ts';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import { openSetupDesk } from '../harness/setup-desk.ts';

const HARBOR = 'game-rust-harbor';
const ISLES = 'game-skyward-isles';

test('a clean repair can’t be left, and an uninstall names a locked file and finishes once it is free', async () => {
  const desk = await openSetupDesk(HARBOR);
  const { press, dialogShows, checklistShows, control } = desk;
  await desk.operationsOf(HARBOR).installLoader();
  await desk.operationsOf(HARBOR).install();
  await desk.openPage(HARBOR);
  await press('Manage Rust Harbor mod');
  await press('Clean & repair mod');
  await dialogShows('UE4SS mods you added yourself');
  // Holds up one download, so that the dialog is still busy when Escape is pressed. Without the
  // delay the repair could be over by then, and the key would prove nothing.
  control.fault('GET /mods/*', { delayMs: 1500, times: 1 });
  await press('Clean & repair');
  await dialogShows('Cleaning & reinstalling…');
  await desk.screen.page.keyboard.press('Escape');
  await dialogShows('Mod reinstalled');
  await press('Done');
  await checklistShows('Mod installed');
  // Closing the dialog gives the focus back to the button that opened it.
  expect(await desk.focused()).toBe('Manage Rust Harbor mod');

  // The Lua file of the mod is held, so the first uninstall can't finish; its dialog stays open,
  // names the file and takes a second press of the same button.
  await desk.lock('main.lua');
  for (const button of ['Manage Rust Harbor mod', 'Uninstall mod', 'Uninstall']) await press(button);
  await dialogShows('Remove the mod?', 'main.lua');
  await desk.unlock();
  await press('Uninstall');
  await dialogShows('Mod removed');
  await press('Done');
  await checklistShows('Not installed yet');
  await expect.poll(desk.focused).toBe('Install & Set Up');
}, 120_000);

test('the mod of a game that was removed in Steam can still be uninstalled', async () => {
  const game = 'game-moss-and-mire';
  const desk = await openSetupDesk(game);
  const { press, checklistShows } = desk;
  const folder = desk.folderOf('Moss & Mire');
  await desk.operationsOf(game).install();
  // Only the program goes and the mod's files stay, which is how a folder looks once Steam has
  // removed the game.
  await rm(join(folder, 'Moss & Mire.exe'));
  await desk.openPage(game);
  await checklistShows("wasn't found, but its mod is still in the game folder");
  for (const button of ['Manage Moss & Mire mod', 'Uninstall mod', 'Uninstall']) await press(button);
  await desk.dialogShows('Mod removed');
  // There is no game left to set up, so the dialog must not offer it.
  expect(await desk.textOf('dialog[open]')).not.toContain('Set Up');
  await press('Done');
  await checklistShows('Not installed yet');
  // Program and mod are both gone by now, so an empty result shows that the uninstall left no file
  // of its own.
  expect(await filesBelow(folder)).toEqual({});
}, 120_000);

// The third value is the runtime file that gets lost, relative to the game folder: deep below it
// for the one loader, right beside the game for the other.
test.each([
  [HARBOR, 'Rust Harbor', 'RustHarbor/Binaries/Win64/ue4ss/UE4SS.dll'],
  ['game-moss-and-mire', 'Moss & Mire', 'winhttp.dll'],
])(
  '%s tells that its mod has lost a file, and can still get rid of the rest',
  async (game, name, library) => {
    const desk = await openSetupDesk(game);
    const { press, checklistShows } = desk;
    const folder = desk.folderOf(name);
    const before = await filesBelow(folder);
    await desk.operationsOf(game).installLoader();
    await desk.operationsOf(game).install();
    await rm(join(folder, library));
    await desk.openPage(game);
    await checklistShows('One or more runtime files are missing');
    for (const button of [`Manage ${name} mod`, 'Uninstall mod', 'Uninstall']) await press(button);
    await desk.dialogShows('Mod removed');
    await press('Done');
    await checklistShows('Not installed yet');
    // Settings and other texts may remain, so only libraries, programs and scripts are compared.
    // `before` is not filtered, so the practice game may consist of nothing but such files.
    const programs = Object.keys(await filesBelow(folder)).filter((rel) => /\.(dll|exe|lua)$/.test(rel));
    expect(programs.sort()).toEqual(Object.keys(before).sort());
  },
  120_000,
);

test('a foreign loader is moved to a backup, and a locked one is listed', async () => {
  const game = 'game-gta-san-andreas-native';
  const desk = await openSetupDesk(game);
  const { press, dialogShows } = desk;
  const status = await desk.operationsOf(game).check();
  const folder = (status.ok && status.data.installPath) || '';
  const loader = 'Gameface/Binaries/Win64/winmm.dll';
  // The content marks the file, so that it can be recognised in the backup later.
  await writeFiles(folder, { [loader]: 'another loader' });
  await desk.lock('winmm.dll');
  await desk.openPage(game);
  await press('Review mod conflict');
  await dialogShows('winmm.dll next to the game');
  await press('Back up and resolve');
  await dialogShows('Mod conflict partly resolved', loader);
  await desk.unlock();
  // The first round could not move the locked file, so the conflict is still offered on the page
  // and the same way is gone a second time.
  for (const button of ['Done', 'Review mod conflict', 'Back up and resolve']) await press(button);
  await dialogShows('Mod conflict resolved');
  // The dialog gives the backup folder relative to the game, and the file keeps its own relative
  // path in it: the name from the dialog, then `Gameface/Binaries/Win64/winmm.dll`.
  expect(await filesBelow(join(folder, await desk.textOf('dialog code')))).toMatchObject({
    [loader]: 'another loader',
  });
  await press('Done');
  await desk.checklistShows('Not installed yet');
}, 120_000);

test('after a game update, the rebuild leaves a game that can be launched', async () => {
  const desk = await openSetupDesk(ISLES);
  const { press, checklistShows } = desk;
  // With the mod stopped, the last checklist can wait for a launch instead of showing a
  // connection.
  await desk.control.mod(ISLES).stop();
  await desk.operationsOf(ISLES).install();
  const folder = desk.folderOf('Skyward Isles');
  // The stamp speaks of Unity 2021.3.1f1, while the `UnityPlayer.dll` written next carries
  // 2022.3.21f1. That difference is the game update; the libraries for the newer version already
  // lie in their folder.
  await writeFiles(folder, {
    'BepInEx/kvr-il2cpp.stamp': 'unity=2021.3.1f1\nlibs=2021.3.1.zip\n',
    'BepInEx/unity-libs/2022.3.21.zip': 'libraries',
  });
  await writeFile(join(folder, 'UnityPlayer.dll'), windowsLibrary('2022.3.21f1'));
  await desk.openPage(ISLES);
  await checklistShows('Game updated', 'After the mod update');
  await press('Update mod');
  await desk.dialogShows("Update Skyward Isles's mod?");
  // The first press was on the page and opened the question; this one answers it in the dialog.
  await press('Update mod');
  await press('Done');
  await checklistShows('Mod installed', 'Waiting for you to launch it');
}, 120_000);

test('a mod that doesn’t load gets the steps of its diagnosis', async () => {
  const desk = await openSetupDesk(ISLES);
  const { press, dialogShows, screen } = desk;
  const folder = desk.folderOf('Skyward Isles');
  await desk.control.mod(ISLES).stop();
  // Turned on without naming a file: nothing counts as blocked yet, so the first diagnosis speaks
  // of security software in general.
  await desk.turnOnSmartAppControl();
  await desk.operationsOf(ISLES).install();
  await desk.runProgram(join(folder, 'Skyward Isles.exe'));
  // Opens the page again for each cause, so that the dialog is built from the state just prepared.
  async function diagnose(...texts: string[]) {
    await desk.openPage(ISLES);
    await press('Fix it');
    await dialogShows(...texts);
  }
  // The advice to close the game first depends on the app having noticed that it runs, so the test
  // waits for that before it asks.
  await expect
    .poll(() => screen.page.evaluate((id) => window.api.getInjectionState(id), ISLES), { timeout: 20_000 })
    .toMatchObject({ data: { gameRunning: true } });

  await diagnose('Allow the mod through your security software', 'Close Skyward Isles first, then Repair.');
  await desk.turnOnSmartAppControl(...['a', 'b', 'c', 'd'].map((name) => join(folder, `${name}.dll`)));
  // Four files are blocked but three are named: the line break straight after `c.dll` shows that
  // `d.dll` is left out.
  await diagnose('Turn off Smart App Control', 'Blocked by Windows: a.dll, b.dll, c.dll\n');

  // Takes the blocked files away again, so that the loader switched off in its settings is the
  // cause that remains.
  await desk.turnOnSmartAppControl();
  await writeFiles(folder, { 'doorstop_config.ini': 'enabled = false' });
  await diagnose('Your mod loader is missing or was turned off');
  expect(await desk.textOf('dialog button:disabled')).toBe('Repair the mod');
  // Without a path no program runs any more. The repair is barred while the game is open, and the
  // button is free only once the app has noticed the end, hence the long wait.
  await desk.runProgram();
  await expect.poll(() => desk.textOf('dialog button:disabled'), { timeout: 40_000 }).toBe('');
  await press('Repair the mod');
  await desk.dialogCloses();
  expect((await filesBelow(folder))['doorstop_config.ini']).not.toContain('enabled = false');
}, 120_000);
