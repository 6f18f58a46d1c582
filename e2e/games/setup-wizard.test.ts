/*
 * Plays the setup wizard from the first dialog to the finished checklist, including the ways in
 * which it can fail. Each test opens a desk, prepares the folders, and then presses buttons and
 * waits for texts; the waiting matters, since a press before its step is ready would meet the
 * wrong dialog. Faults are set and lifted one at a time, so that a message can be traced to its
 * cause. Where files matter more than words, the game folder is compared as well.
 */
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { writeFiles } from '#node/testing/temporary-folder.ts';
// First of all: what is started below is then the application as it runs on Windows.
import '../harness/windows-app.ts';
import { chooseFiles } from '../harness/dialogs.ts';
import { look } from '../harness/practice-disk.ts';
import { openSetupDesk } from '../harness/setup-desk.ts';

const HARBOR = 'game-rust-harbor';
const HARBOR_FILES = { 'RustHarbor/Binaries/Win64/RustHarbor-Win64-Shipping.exe': 'program' };
/**
 * Goes by names alone, so a damaged mod file counts as present too.
 */
const hasMod = async (folder: string) =>
  Object.keys(await look(folder)).some((name) => name.includes('KelvoriHarbor'));

test('each failure is told once in its step, and the game ends up connected', async () => {
  const desk = await openSetupDesk(HARBOR);
  const { control, press, dialogShows, checklistShows, focused } = desk;
  const folder = desk.folderOf('Rust Harbor');
  // Stopped here and started only at the very end, so the connection can't show up before the
  // launch.
  await control.mod(HARBOR).stop();
  await desk.openPage(HARBOR);
  await press('Install & Set Up');
  await dialogShows('We found Rust Harbor');
  await press('Next');
  await dialogShows('Ready to install');
  expect(await focused()).toBe('Install mod loader (UE4SS)');

  // Presses a button that is bound to fail and checks the message: it must be free of technical
  // codes and stand on the screen just once. Splitting the text at the message gives two parts for
  // one occurrence and three for two.
  async function fails(button: string, words: string) {
    await press(button);
    await dialogShows("Install didn't finish", words);
    const told = await desk.textOf('dialog [role=alert]');
    expect(told).not.toMatch(/Error:|ERR_|503/);
    expect((await desk.screen.text()).split(told)).toHaveLength(2);
  }
  let lift = control.fault('GET /outside/releases/*', { drop: true });
  await fails('Install mod loader', "Couldn't download the mod loader");
  // Each fault is lifted before the next is set, or the earlier message would hide the later one.
  lift();
  await desk.protect(folder, 'decline');
  await fails('Retry', 'Administrator permission was declined');
  await desk.protect(folder, 'accept');
  // A program that runs from the game folder is enough to stop the installation, even after the
  // permission was granted.
  await desk.runProgram(join(folder, 'game.exe'));
  await fails('Retry', 'The game is currently running');
  await desk.runProgram();
  await press('Retry');
  await dialogShows('Mod loader is up to date');
  await expect.poll(focused).toBe('Next');

  await press('Next');
  // The mod's step has the same heading as the loader's, so the buttons tell them apart: a failure
  // offers 'Retry' there and 'Try again' here.
  await dialogShows('Ready to install');
  lift = control.fault('GET /mods/*', { body: 'cut' });
  await fails('Install', 'The mod download was interrupted');
  lift();
  lift = control.fault('GET /mods/*', { status: 503, code: 'SERVICE_UNAVAILABLE' });
  await fails('Try again', "The mod download isn't available right now");
  lift();
  await press('Try again');
  await dialogShows('Mod installed');
  await expect.poll(focused).toBe('Done');
  await press('Done');
  await checklistShows('Mod installed');
  await expect.poll(focused).toBe('Launch Rust Harbor');
  await press('Launch Rust Harbor');
  await control.mod(HARBOR).start();
  await checklistShows('Running · mod connected');
}, 120_000);

test('the mod lands in the copy that was picked, and never in a refused one', async () => {
  const desk = await openSetupDesk(HARBOR);
  const { press, dialogShows, screen } = desk;
  const [steam, epic] = [desk.folderOf('Rust Harbor'), join(desk.home, 'Epic', 'RustHarbor')];
  await writeFiles(epic, HARBOR_FILES);
  // The files alone are not enough for the choice to appear; the copy has to be recorded with its
  // store as well.
  await desk.addEpicCopy('Rust Harbor', epic);
  await desk.openPage(HARBOR);
  await press('Install & Set Up');
  await dialogShows('Which copy of Rust Harbor do you play?');
  // With two copies found, none is picked in advance, so there is no way on yet.
  expect(await desk.textOf('dialog button:disabled')).toContain('Next');

  // Waits until the copy is marked as picked before it goes on, since 'Next' acts on the current
  // choice.
  async function installInto(copy: string) {
    await press(copy);
    await expect.poll(() => desk.textOf('dialog [aria-pressed=true]')).toContain(copy);
    for (const button of ['Next', 'Install mod loader', 'Next', 'Install']) await press(button);
    await dialogShows('Mod installed');
  }
  await installInto('Steam — Rust Harbor');
  // Checks both folders: the mod must be in the chosen copy and must not have touched the other.
  expect([await hasMod(steam), await hasMod(epic)]).toEqual([true, false]);
  await press('Back');
  await press('Back');
  await installInto('Epic Games — Rust Harbor');
  expect(await hasMod(epic)).toBe(true);

  const known = desk.games.find(({ id }) => id === HARBOR);
  // Empties the list of stores and keeps the rest of the engine's settings. From here on the Epic
  // copy is refused, although it already has the mod.
  await desk.change({ id: HARBOR, engineConfig: { ...known?.engineConfig, stores: {} } });
  await desk.openPage(HARBOR);
  const before = await look(epic);
  for (const button of ['Manage Rust Harbor mod', 'Clean & repair mod', 'Clean & repair'])
    await press(button);
  await dialogShows('protected by anti-cheat');
  // The refusal has to come before the cleaning: a repair that removed files first and stopped
  // afterwards would leave this copy without its mod.
  expect(await look(epic)).toEqual(before);
  await screen.page.keyboard.press('Escape');
  await press('Manage Rust Harbor mod');
  await press('Reinstall mod');
  await dialogShows('Not supported: anti-cheat protects this Epic Games copy');
  // The `s` flag lets the dot cross line breaks, so both the refused copy and 'Next' have to be
  // among the disabled buttons.
  expect(await desk.textOf('dialog button:disabled')).toMatch(/Epic Games.*Next/s);
  await press('Steam — Rust Harbor');
  await dialogShows('Step 3 of 3');
}, 120_000);

test('GTA V asks for the tick, then for its folder; closing during an install warns first', async () => {
  // No game is put on this desk, so the wizard finds none and has to ask for the folder.
  const desk = await openSetupDesk();
  const { press, dialogShows, screen, control } = desk;
  const { keyboard } = screen.page;
  const folder = join(desk.home, 'Games', 'Five');
  await writeFiles(folder, { 'GTA5.exe': 'program' });
  await desk.openPage('game-gta-v-legacy');
  await press('Install & Set Up');
  await dialogShows('Story Mode only');
  // Reaches and sets the tick by keyboard alone; 'Next' follows only after it.
  await keyboard.press('Tab');
  await keyboard.press('Space');
  await press('Next');
  await dialogShows("We couldn't find");
  await press('Locate folder');
  await chooseFiles(screen, 'Select Game Install Folder', folder, []);
  await dialogShows('Your folder');
  await press('Next');
  await press('Install mod loader');
  await press('Next');

  // Keeps the installation busy for six seconds, long enough for all the key presses below.
  control.fault('GET /mods/*', { delayMs: 6000 });
  await press('Install');
  await dialogShows('Installing the mod…');
  // Three presses without a release act like a held key. The warning must open and survive the
  // repeats; only the separate press further down closes the dialog.
  for (let repeat = 0; repeat < 3; repeat++) await keyboard.down('Escape');
  await keyboard.up('Escape');
  await dialogShows('Installation is still running');
  await keyboard.press('Escape');
  await desk.dialogCloses();
  // Closing the dialog does not stop the installation, which still runs to its end.
  await desk.checklistShows('Mod installed');
}, 120_000);

test('a reinstall restores a damaged mod, an outdated one and a lost loader', async () => {
  const game = 'game-skyward-isles';
  const desk = await openSetupDesk(game);
  const { press, dialogShows, checklistShows } = desk;
  const folder = desk.folderOf('Skyward Isles');
  await desk.operationsOf(game).install();
  // The sound installation, as the measure for both restorations below.
  const whole = await look(folder);
  const plugin = Object.keys(whole).find((name) => /kelvori.*\.dll$/i.test(name)) ?? '';
  await writeFiles(folder, { [plugin]: 'damaged' });
  // Makes the mod refuse its start, which the checklist reports as out of date; the fault has to
  // last until the update is through.
  const lift = desk.control.mod(game).fail('refuse-init');
  await desk.openPage(game);
  await checklistShows('Mod out of date');
  await press('Update mod');
  await dialogShows('Mod installed');
  lift();
  await press('Reinstall mod');
  // 'Mod installed' already stood there before the reinstall, so waiting for that text would prove
  // nothing; the focus on 'Done' marks the end of this run.
  await expect.poll(desk.focused, { timeout: 20_000 }).toBe('Done');
  await press('Done');
  await checklistShows('Mod installed');
  expect((await look(folder))[plugin]).toBe(whole[plugin]);

  // Without its core the loader is lost, and the page offers the whole setup again instead of a
  // repair.
  await rm(join(folder, 'BepInEx', 'core'), { recursive: true });
  await desk.openPage(game);
  for (const button of ['Install & Set Up', 'Next', 'Install', 'Done']) await press(button);
  await checklistShows('Mod installed');
  // Compares names and their order but not contents, so the folder must have regained each file
  // and gained no other.
  expect(Object.keys(await look(folder))).toEqual(Object.keys(whole));
}, 120_000);
