/*
 * Builds small Steam libraries on disk, with manifests, game folders and a library list, and
 * checks what the finder and the manifest check make of them. The machine is a Linux one unless a
 * test changes that, and its clock is moved by hand, so the retry delay is tested without waiting.
 * The Windows case replaces the command runner to imitate a registry export.
 */
import { mkdir, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import type { Machine } from '../machine.ts';
import { testMachine } from '../testing/machine.ts';
import { createSteamFinder } from './steam.ts';
import { isSteamLibraryInstall } from './steam-files.ts';

/**
 * The home folder has to be made first, since the tests put their libraries below it.
 */
async function machineWith(change: Partial<Machine> = {}) {
  const { machine, clock } = await testMachine({ platform: 'linux', ...change });
  await mkdir(machine.home);
  return { home: machine.home, clock, finder: createSteamFinder(machine) };
}

/**
 * Writes both halves of an install, the manifest and the folder it claims, and returns the folder.
 * A test then removes or omits one half to get a broken state.
 */
async function addGame(library: string, appId: string, folder: string): Promise<string> {
  const path = join(library, 'steamapps', 'common', folder);
  await mkdir(path, { recursive: true });
  const manifest = `"AppState"\n{\n\t"appid"\t\t"${appId}"\n\t"installdir"\t\t"${folder}"\n}\n`;
  await writeFile(join(library, 'steamapps', `appmanifest_${appId}.acf`), manifest);
  return path;
}

/**
 * Writes the list into the client's own folder. The client is a library only if the caller names
 * it among the others.
 */
async function addLibraries(steam: string, libraries: string[]): Promise<void> {
  await mkdir(join(steam, 'steamapps'), { recursive: true });
  const entries = libraries.map((path, index) => `\t"${index}"\n\t{\n\t\t"path"\t\t"${path}"\n\t}\n`);
  const text = `"libraryfolders"\n{\n${entries.join('')}}\n`;
  await writeFile(join(steam, 'steamapps', 'libraryfolders.vdf'), text);
}

test('a game is found in whichever library still has it', async () => {
  const { home, finder } = await machineWith();
  const steam = join(home, '.local', 'share', 'Steam');
  const second = join(home, 'Spiele für alle');
  await addLibraries(steam, [steam, second]);
  // Moved away: the manifest is still there, the folder isn't.
  await rm(await addGame(steam, '7', 'Grüne Inseln'), { recursive: true });
  const path = await addGame(second, '7', 'Grüne Inseln');
  // The first library's manifest still claims the game, so the search has to go on to the second
  // instead of stopping at a manifest without its folder.
  expect(await finder.findSteamGameInstallPath('7')).toBe(path);
  expect(await finder.findSteamGameInstallPath('8')).toBeNull();
  expect(await finder.listSteamCommonGameDirs()).toEqual([path]);
});

test('a client installed later is found after a minute', async () => {
  const { home, clock, finder } = await machineWith();
  expect(await finder.findSteamInstallDir()).toBeNull();
  const steam = join(home, '.steam', 'steam');
  await mkdir(join(steam, 'steamapps'), { recursive: true });
  // The folder exists by now, but the earlier miss is still remembered.
  expect(await finder.findSteamInstallDir()).toBeNull();
  // Exactly the retry interval: the wait ends when the difference reaches 60,000, not after it.
  await clock.advance(60_000);
  expect(await finder.findSteamInstallDir()).toBe(steam);
});

test('the registry may name a folder that is gone, or spell it otherwise than its list of libraries', async () => {
  const { home, finder } = await machineWith({
    platform: 'win32',
    // Stands in for the registry command. The second argument is the key, the third the file that
    // the caller reads the export from.
    async run(_, [, key = '', file = '']) {
      // The machine-wide key is asked first and names a missing folder, so the finder must move on
      // to the user's key. That one uses slashes and ends with one.
      const [name, folder] = key.startsWith('HKCU') ? ['SteamPath', 'Игры/Steam/'] : ['InstallPath', 'gone'];
      const value = (path: string) => `"${name}"=${JSON.stringify(path)}`;
      // The subkey repeats the value's name with a folder that exists. A reader that ran on past
      // its own section would return the home folder.
      const lines = ['\uFEFFHeading', `[${key}]`, value(join(home, folder)), `[${key}\\Apps]`, value(home)];
      await writeFile(file, lines.join('\r\n'), 'utf16le');
      return '';
    },
  });
  const steam = join(home, 'Игры', 'Steam');
  await addLibraries(steam, [steam]);
  // The registry's spelling is handed on as it is, with its last slash.
  expect(await finder.findSteamInstallDir()).toBe(join(steam, '/'));
  // The two spellings must count as one folder, or the client's library would be listed twice.
  expect(await finder.listLibraryPaths(join(steam, '/'))).toEqual([steam]);
});

test('a folder copied into a library is not an install of it', async () => {
  const { home } = await machineWith();
  const game = await addGame(home, '7', 'Inseln');
  await mkdir(join(home, 'steamapps', 'common', 'Kopie'));
  // The path differs in case and points below the game's folder; both still belong to the claimed
  // install.
  expect(await isSteamLibraryInstall(join(game.replace('Inseln', 'INSELN'), 'Binaries'))).toBe(true);
  expect(await isSteamLibraryInstall(join(home, 'steamapps', 'common', 'Kopie'))).toBe(false);
  // A path without "steamapps/common" is refused before any manifest is read.
  expect(await isSteamLibraryInstall(home)).toBe(false);
});
