/*
 * Checks on a real folder which relative paths are accepted, and on plain strings what counts as
 * below. The first test needs the disk because links are followed there; the second touches no
 * file.
 */
import { mkdir, mkdtemp, rm, symlink } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { isBelow, resolveInside } from './paths.ts';

test('a path from outside stays inside its folder', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'kelvori-paths-'));
  onTestFinished(() => rm(folder, { recursive: true }));
  await mkdir(join(folder, 'mods'));
  // Leads out of the folder, so "mods/out/x" passes the checks of its text and is refused only
  // once its real path is known.
  await symlink(tmpdir(), join(folder, 'mods', 'out'));
  // "mods/new" doesn't exist yet: the nearest existing part, "mods", is what gets checked.
  expect(await resolveInside(folder, 'mods/new/a.dll')).toBe(join(folder, 'mods', 'new', 'a.dll'));
  expect(await resolveInside(folder, 'a.dll')).toBe(join(folder, 'a.dll'));
  for (const bad of [
    '',
    '/etc/passwd',
    'C:\\x',
    '.',
    '..',
    'mods/../../x',
    'mods\\..\\..\\x',
    'mods/out/x',
    'a\0b',
  ]) {
    expect(await resolveInside(folder, bad), bad).toBeNull();
  }
});

test('below is a matter of folders, not of letters', () => {
  expect(isBelow('/games', '/games/a/b')).toBe(true);
  expect(isBelow('/', '/games')).toBe(true);
  expect(isBelow('/games', '/games')).toBe(false);
  expect(isBelow('/games', '/games-old/a')).toBe(false);
  // "..a" is an ordinary name; only ".." alone or before a separator climbs.
  expect(isBelow('/games', '/games/..a')).toBe(true);
});
