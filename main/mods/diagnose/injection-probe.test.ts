import { utimes } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { testMachine } from '../testing/machine.ts';
import { hasMarkOfTheWebAsync, unblockOwnedFiles } from './download-mark.ts';
import { probeInjectionAsync } from './injection-probe.ts';

const START = Date.UTC(2026, 2, 2, 18);
const OWNED = ['winhttp.dll', 'BepInEx/plugins/Kelvori/Bridge.dll'];

interface Game {
  loader?: boolean;
  enabled?: string;
  /** When its log was written last, in seconds after the game's start. */
  logAt?: number;
  gameStart?: number | null;
}

async function verdictOf({ loader = true, enabled, logAt, gameStart = START }: Game) {
  const { file, folder } = await testMachine();
  const game = await folder('Game');
  if (loader) await file('Game/winhttp.dll');
  if (enabled) await file('Game/doorstop_config.ini', `[General]\r\n  enabled = ${enabled}\r\n`);
  if (logAt !== undefined) {
    const time = new Date(START + logAt * 1000);
    await utimes(await file('Game/BepInEx/LogOutput.log'), time, time);
  }
  return (await probeInjectionAsync('unity', game, gameStart, OWNED, 'win32'))?.verdict;
}

test.each<[string, Game, string]>([
  ['the loader ran', { logAt: 20 }, 'crashed'],
  ['the log began before Windows noted the start', { logAt: -4 }, 'crashed'],
  ['the log is from an earlier run', { logAt: -60, enabled: 'TRUE' }, 'blocked'],
  ['it is switched off', { enabled: 'false' }, 'loader-disabled'],
  ['it is missing', { loader: false }, 'loader-disabled'],
  ['the start is unknown', { logAt: 20, gameStart: null }, 'unknown'],
])('%s', async (_, game, verdict) => {
  expect(await verdictOf(game)).toBe(verdict);
});

test('mods that need no loader of ours are not probed', async () => {
  const { folder } = await testMachine();
  const game = await folder('Game');
  expect(
    await probeInjectionAsync('unity', game, START, ['Mods/Kelvori/EmbeddedServer.dll'], 'win32'),
  ).toBeNull();
  expect(await probeInjectionAsync('unreal', game, START, ['x64/Mod.dll'], 'win32')).toBeNull();
  expect(await probeInjectionAsync('keyboard', game, START, [], 'win32')).toBeNull();
});

test('the unreal loader is looked for beside its runtime and above it', async () => {
  const { file, folder } = await testMachine();
  const game = await folder('Game');
  await file('Game/Win64/dwmapi.dll');
  const probe = await probeInjectionAsync('unreal', game, START, ['Win64/ue4ss/UE4SS.dll'], 'win32');
  expect(probe).toMatchObject({ loaderPresent: true, verdict: 'blocked', markOfTheWeb: false });
});

test('the download mark is taken from the mod’s own files only', async () => {
  const { file, folder } = await testMachine();
  const game = await folder('Game');
  await file('Game/mods/a.dll');
  await file('Game/mods/a.dll:Zone.Identifier');
  const outside = await file('b.dll');
  await file('b.dll:Zone.Identifier');
  expect(await unblockOwnedFiles(game, ['mods/a.dll', 'mods/missing.dll', '../b.dll'])).toBe(1);
  expect(await hasMarkOfTheWebAsync(`${game}/mods/a.dll`, 'win32')).toBe(false);
  expect(await hasMarkOfTheWebAsync(outside, 'win32')).toBe(true);
});
