/*
 * Checks the readers of a Unity game's marks one by one: the version in a player library, the
 * stamp's text, the archive pinned in the loader's settings, and the folder that holds the player.
 * The first and last work on temporary files, the other two on plain strings and objects.
 */
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { temporaryFolder } from '#node/testing/temporary-folder.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { windowsLibrary } from '../testing/windows-library.ts';
import { normalizeUnityInstallRoot } from './detect.ts';
import {
  formatIl2cppStamp,
  parseIl2cppStamp,
  parseUnityBaseLibrariesSource,
  stampsDiffer,
} from './il2cpp-stamp.ts';
import { readPeProductVersion } from './pe-version.ts';

const library = windowsLibrary('2022.3.21f1 (bf09ca)');
// The text has no "MZ" at its start, so it is scanned as it is, and FileVersion serves because
// there is no ProductVersion. Its name starts at byte 4 and takes 24 bytes with its end mark; 28
// is already a multiple of four, so the value begins there, dots included.
test.each<[string, Buffer, string | null]>([
  ['a 64-bit library', library, '2022.3.21f1 (bf09ca)'],
  ['a 32-bit library', windowsLibrary('6000.0.1f1', { bits: 32 }), '6000.0.1f1'],
  ['a text that names it', Buffer.from('..FileVersion\0..1.2\0', 'utf16le'), '..1.2'],
  ['half a library', library.subarray(0, 200), null],
  ['one byte', Buffer.from('M'), null],
])('the version of %s', async (_, content, version) => {
  const path = join(await temporaryFolder(), 'UnityPlayer.dll');
  await writeFile(path, content);
  expect(await readPeProductVersion(path)).toBe(version);
});

test('a stamp says what the interop files were made for', () => {
  const stamp = { unity: '2022.3.21f1', libs: '2022.3.21.zip' };
  // Order, unknown lines, Windows line ends and blanks around a value don't matter, and the
  // version loses what follows it.
  expect(parseIl2cppStamp('x=1\r\nlibs= 2022.3.21.zip \r\nunity=2022.3.21f1 (a)\r\n')).toEqual(stamp);
  expect(parseIl2cppStamp('unity=1\nlibs=\n')).toBeNull();
  expect(formatIl2cppStamp(stamp)).toBe('unity=2022.3.21f1\nlibs=2022.3.21.zip\n');
  // No next stamp means nothing to renew, so false; no previous one means stale. Equal contents in
  // another object are equal, and a different archive alone is a difference.
  const pairs = [
    [stamp, null],
    [null, stamp],
    [stamp, { ...stamp }],
    [{ ...stamp, libs: 'a.zip' }, stamp],
  ] as const;
  expect(pairs.map(([previous, next]) => stampsDiffer(previous, next))).toEqual([false, true, false, true]);
});

// Only the last part of an address or path counts, with its case kept. A {VERSION} placeholder
// pins no single archive, an empty value must not run on into the next line, and a "#" before the
// name stops the match.
test.each([
  ['[Il2Cpp]\n UnityBaseLibrariesSource = https://x.example/a/2021.3.5.ZIP \n', '2021.3.5.ZIP'],
  ['UnityBaseLibrariesSource = C:\\libs\\own.zip', 'own.zip'],
  ['UnityBaseLibrariesSource = https://x.example/{VERSION}.zip', null],
  ['UnityBaseLibrariesSource =\nOther = a.zip', null],
  ['# UnityBaseLibrariesSource = a.zip', null],
])('the archive that the settings pin: %s', (config, name) => {
  expect(parseUnityBaseLibrariesSource(config)).toBe(name);
});

test('a game one folder deeper is found by its player, and among several by its name', async () => {
  const folder = await temporaryFolder();
  const game = { name: 'Reef' } as CatalogGame;
  // A program with a data folder of the same name beside it makes a folder count as a game's root.
  const addRoot = async (name: string) => {
    await mkdir(join(folder, name, 'Player_Data'), { recursive: true });
    await writeFile(join(folder, name, 'Player.exe'), '');
  };
  expect(await normalizeUnityInstallRoot(folder, game)).toBe(folder);
  await addRoot('build');
  expect(await normalizeUnityInstallRoot(folder, game)).toBe(join(folder, 'build'));
  await addRoot('other');
  // Two candidates and neither named like the game: the given folder comes back unchanged instead
  // of a guess.
  expect(await normalizeUnityInstallRoot(folder, game)).toBe(folder);
  await addRoot('REEF');
  expect(await normalizeUnityInstallRoot(folder, game)).toBe(join(folder, 'REEF'));
  // Now the given folder is a root itself, which goes before the subfolder with the game's name.
  await addRoot('.');
  expect(await normalizeUnityInstallRoot(folder, game)).toBe(folder);
});
