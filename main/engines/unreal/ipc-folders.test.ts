/*
 * Pins down which catalogue templates resolve to a folder that may be deleted, and which give
 * null.
 */
import { expect, test } from 'vitest';
import { resolveEnvPath } from './ipc-folders.ts';

/**
 * UNSET has no entry, so "%UNSET%\mod\ipc" would shrink to "\mod\ipc", which a row of its own
 * refuses too.
 */
const env = { LOCALAPPDATA: 'C:\\Users\\Ana\\AppData\\Local', DRIVE: 'C:\\', HOME: '/home/ana' };

test.each<[string, NodeJS.Platform, string | null]>([
  ['%LOCALAPPDATA%/PolarRun/Kelvori', 'win32', 'C:\\Users\\Ana\\AppData\\Local\\PolarRun\\Kelvori'],
  ['%UNSET%\\mod\\ipc', 'win32', null],
  ['C:\\%UNSET%\\ipc', 'win32', null],
  ['\\mod\\ipc', 'win32', null],
  ['\\\\server\\share\\ipc', 'win32', null],
  ['%DRIVE%', 'win32', null],
  ['%LOCALAPPDATA%\\..\\..\\Documents', 'win32', null],
  ['%HOME%/ipc', 'linux', '/home/ana/ipc'],
  ['ipc', 'linux', null],
])('%s on %s is deleted as %s', (template, platform, path) => {
  expect(resolveEnvPath(template, { env, platform })).toBe(path);
});
