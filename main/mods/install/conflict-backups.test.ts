/*
 * Checks in temporary folders where conflicting files are moved, which of them are listed
 * afterwards, and that a failure puts everything back. The short contents serve as markers:
 * comparing the whole tree shows where each file ended up.
 */
import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { filesBelow, temporaryFolder, writeFiles } from '#node/testing/temporary-folder.ts';
import { completeInstall } from '../ledger/ledgers.ts';
import { testEngineHost } from '../testing/engine-host.ts';
import { listSetAside, newBackupFolder, quarantineConflict } from './conflict-backups.ts';

test('a conflict’s files are moved away, each run into a folder of its own', async () => {
  const game = await temporaryFolder();
  await writeFiles(game, { 'x64/winmm.dll': 'theirs', 'other.dll': 'stays' });
  const now = Date.UTC(2026, 2, 2, 18);
  // Months count from 0, so 2 is March. The colons and the dot of the ISO time become dashes.
  const first = newBackupFolder(game, now);
  expect(first).toBe('.kvr-conflict-backups/2026-03-02T18-00-00-000Z');
  expect(quarantineConflict(game, first, { paths: ['x64/winmm.dll', 'gone.dll'] })).toEqual({
    quarantined: ['x64/winmm.dll'],
    failed: [],
  });
  // The first run has created its folder by now, so the same time gets a suffix.
  expect(newBackupFolder(game, now)).toBe(`${first}-2`);
  expect(await filesBelow(game)).toEqual({
    [`${first}/x64/winmm.dll`]: 'theirs',
    'other.dll': 'stays',
    'x64/': '',
  });
});

test('what was set aside is named, without the copies that a mod gives back', async () => {
  const { game } = await testEngineHost();
  const backups = '.kvr-conflict-backups';
  // Run 1 holds a single folder, so the listing descends to the DLL. Run 2 has two entries and is
  // listed at that level. Run 3 is left out because a footprint names its copy as a backup.
  await writeFiles(game, {
    [`${backups}/1/x64/winmm.dll`]: 'theirs',
    [`${backups}/2/chaos.asi`]: 'theirs',
    [`${backups}/2/chaos/config.ini`]: 'theirs',
    [`${backups}/3/settings.ini`]: 'theirs',
  });
  const settings = {
    rel: 'settings.ini',
    sha256: 'ours',
    preexisted: true,
    backup: `${backups}/3/settings.ini`,
  };
  completeInstall(game, 'inseln', [settings]);
  expect((await listSetAside(game)).sort()).toEqual(
    ['1/x64/winmm.dll', '2/chaos', '2/chaos.asi'].map((name) => `${backups}/${name}`),
  );
});

test.each([
  ['a path that leads out', '../outside'],
  ['a file that can’t be moved', 'b'],
])('with %s everything stays', async (_, second) => {
  const game = await temporaryFolder();
  await writeFiles(game, { a: 'a', b: 'b' });
  const backup = '.kvr-conflict-backups/run';
  // A file can't be renamed onto a folder that has content, so "b" fails after "a" was moved, and
  // "a" has to come back.
  await mkdir(join(game, backup, 'b', 'full'), { recursive: true });
  expect(quarantineConflict(game, backup, { paths: ['a', second] })).toEqual({
    quarantined: [],
    failed: [second],
  });
  expect(await filesBelow(game)).toMatchObject({ a: 'a', b: 'b' });
  expect(() => quarantineConflict(game, '..', { paths: ['a'] })).toThrow(/escaped the game directory/);
});
