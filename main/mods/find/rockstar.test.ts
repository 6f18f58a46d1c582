/*
 * Drives the finder and the hint parser on a test machine whose drives are folders below a
 * temporary root. The machine's command runner answers with the JSON that a test supplies, so a
 * test controls registered paths and fixed drives, while games and settings are real files. The
 * tests go through the three sources in turn: registered folders, the launcher's settings and the
 * folder scan.
 */
import { rm } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { expect, test } from 'vitest';
import { testMachine } from '../testing/machine.ts';
import { createRockstarFinder } from './rockstar.ts';
import { parseRockstarHostHints } from './rockstar-hints.ts';

const SETTINGS = 'C/ProgramData/Rockstar Games/Launcher/settings.json';

/**
 * The hints are turned into JSON when the command runs, not when this is called, so a test may
 * still fill its arrays before the first search.
 */
async function launcher(hints: { paths?: string[]; drives?: string[] } = {}) {
  const pc = await testMachine({ run: async () => JSON.stringify(hints) });
  const finder = createRockstarFinder(pc.machine);
  return { ...pc, find: finder.findRockstarGtaInstallPath };
}

test('a registered folder leads to the game inside it, whichever edition is asked for', async () => {
  const paths: string[] = [];
  const { file, find, root } = await launcher({ paths });
  // The root is known only once the machine exists, hence the late push into the array that was
  // already handed over.
  paths.push(join(root, 'D/Jeux à moi'));
  const legacy = dirname(await file('D/Jeux à moi/V/GTA5.exe'));
  const enhanced = dirname(await file('D/Jeux à moi/V Enhanced/GTA5.exe'));
  // Both folders hold GTA5.exe, so the guard alone decides which one is returned.
  const editionOf = (folder: string) => ({ acceptInstallDir: async (path: string) => path === folder });
  expect(await find(editionOf(legacy))).toBe(legacy);
  expect(await find(editionOf(enhanced))).toBe(enhanced);
  // One marker climbs out of the folder and the other names a drive. Both are dropped, and with no
  // marker left the answer is null.
  expect(await find({ markerPaths: ['../GTA5.exe', 'C:/x'] })).toBeNull();
});

test('the launcher’s settings may name the program itself, and are read again when they change', async () => {
  const { file, find, root } = await launcher();
  const markerPaths = ['Gameface\\Binaries\\SanAndreas.exe'];
  const program = await file('E/San Andreas/Gameface/Binaries/SanAndreas.exe');
  // The extra ".old" keeps the path from matching the marker. It also gives this file another size
  // than the next one, so the cached null is dropped even if both have the same modification time.
  await file(SETTINGS, JSON.stringify({ games: [{ note: 'relative', exe: `${program}.old` }] }));
  expect(await find({ markerPaths })).toBeNull();
  await file(SETTINGS, JSON.stringify({ games: [{ note: 'relative', exe: program }] }));
  expect(await find({ markerPaths })).toBe(join(root, 'E/San Andreas'));
  // The settings stay as they are here, so this covers the check of a cached folder that has since
  // gone.
  await rm(join(root, 'E/San Andreas'), { recursive: true });
  expect(await find({ markerPaths })).toBeNull();
});

test('an unregistered game is found on a fixed drive, a Steam copy is left to Steam', async () => {
  const { file, find, root } = await launcher({ drives: ['F:\\'] });
  await file('F/Games/A/GTA5.exe');
  await file('F/Games/A/index.bin');
  // index.bin alone would pass as a launcher install; the Steam library beside it overrules that.
  await file('F/Games/A/steam_api64.dll');
  expect(await find()).toBeNull();
  await file('F/Rockstar Games/B/GTA5.exe');
  await file('F/Rockstar Games/B/uninstall.exe');
  expect(await find()).toBe(join(root, 'F/Rockstar Games/B'));
});

test('the registry’s answer is cleaned', () => {
  // The first two name one folder, and the first spelling is kept without its quotes. The relative
  // path and the number are dropped, and a lone string is accepted in place of a list of drives.
  const paths = ['"D:\\V"', 'd:\\v\\', 'relative', 7];
  expect(parseRockstarHostHints(JSON.stringify({ paths, drives: 'C:\\' }))).toEqual({
    installPaths: ['D:\\V'],
    fixedDrives: ['C:\\'],
  });
  expect(parseRockstarHostHints('Get-ChildItem : …')).toEqual({ installPaths: [], fixedDrives: [] });
});
