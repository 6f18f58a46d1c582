/*
 * Lays out drives with markers and game folders on a test machine and checks the finder from the
 * roots down to the answer for a single path. The marker parser is fed damaged and hostile markers
 * directly. The last test rewrites a package's config to see which registered programs are
 * accepted.
 */
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { testMachine } from '../testing/machine.ts';
import { createXboxFinder } from './xbox.ts';
import { parseGamingRootBuffer, resolveXboxRegisteredExecutable } from './xbox-package.ts';

/**
 * Four letters and four more bytes fill the eight-byte header that the parser skips. The folder
 * follows as little-endian UTF-16, ended by a zero character.
 */
const marker = (folder: string, magic = 'RGBX') =>
  Buffer.concat([Buffer.from(`${magic}\x01\0\0\0`, 'latin1'), Buffer.from(`${folder}\0`, 'utf16le')]);

test('games are found in the folder that each drive names, or in the usual one', async () => {
  const { machine, file, folder, root } = await testMachine();
  await file('D/.GamingRoot', marker('Spiele\\Für Xbox'));
  const game = await folder('D/Spiele/Für Xbox/Grüne Inseln/Content');
  // The named folder doesn't exist, so this drive must fall back to the usual one.
  await file('E/.GamingRoot', marker('Moved away'));
  await folder('E/XboxGames/Without content');
  const { listXboxGamingRoots, findXboxGameInstallPath, listXboxGameContentDirs, isXboxInstallPath } =
    createXboxFinder(machine);
  expect(await listXboxGamingRoots()).toEqual([join(root, 'D/Spiele/Für Xbox'), join(root, 'E/XboxGames')]);
  // Capitals, hyphen and trade mark sign all vanish in the key: both names become "gruneinseln".
  expect(await findXboxGameInstallPath('GRÜNE-Inseln™')).toBe(game);
  // The folder matches by name but lacks its "Content" folder, so it is no install.
  expect(await findXboxGameInstallPath('Without content')).toBeNull();
  expect(await listXboxGameContentDirs()).toEqual([game]);

  // Puts a Steam library inside an Xbox root. The manifest is what makes the game Steam's.
  await file('E/XboxGames/steamapps/appmanifest_7.acf', '"installdir" "Inseln"');
  const steamGame = await folder('E/XboxGames/steamapps/common/Inseln');
  expect(await isXboxInstallPath(game)).toBe(true);
  expect(await isXboxInstallPath(steamGame)).toBe(false);
  // Shares its beginning with a root's path but is a sibling, which a plain comparison of prefixes
  // would get wrong.
  expect(await isXboxInstallPath(join(root, 'E/XboxGames 2'))).toBe(false);
});

// The empty name gives exactly ten bytes, which passes the length check and fails on the name.
// "E:Games" isn't absolute by Windows' rules, so it needs the separate test for a drive letter.
test.each([
  ['another magic', marker('Games', 'RGBY')],
  ['an odd length', marker('Games').subarray(0, -1)],
  ['nothing', marker('')],
  ['an absolute folder', marker('\\Games')],
  ['another drive', marker('E:Games')],
  ['a way out', marker('Games\\..\\..\\Windows')],
])('a marker with %s is no marker', (_, buffer) => {
  expect(parseGamingRootBuffer(buffer)).toBeNull();
});

test('the registered program is taken only from inside the package', async () => {
  const { file, root } = await testMachine();
  const program = await file('Game/Bin/Salt & Sand.exe');
  await file('outside.exe');
  const registered = async (executable: string) => {
    await file('Game/MicrosoftGame.config', `<Game><ExecutableList>${executable}</ExecutableList></Game>`);
    return resolveXboxRegisteredExecutable(join(root, 'Game'));
  };
  // The name is found behind another attribute, and its "&amp;" must be decoded before the file
  // can be found.
  expect(await registered('<Executable Id="G" Name="Bin\\Salt &amp; Sand.exe"/>')).toBe(program);
  // This file does exist, so the refusal comes from its place outside the package.
  expect(await registered('<Executable Name="..\\outside.exe"/>')).toBeNull();
  expect(await registered('<Executable Name="missing.exe"/>')).toBeNull();
});
