/*
 * Runs launch on the game folder of a test host, with store finders that answer as each row
 * demands. start builds the folder, the finders and the game. Giving it a program puts a real
 * executable there, so launching can succeed; leaving it out gives the failures.
 */
import { copyFile, mkdir } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { expect, test } from 'vitest';
import { writeFiles } from '#node/testing/temporary-folder.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { testEngineHost } from '../../mods/testing/engine-host.ts';
import type { StoreFinders, UnrealStore } from './config.ts';
import { launch } from './launch.ts';

const EXE = 'Harbor/Binaries/Win64/Harbor.exe';
/** One of the system's programs that ends at once. */
const PROGRAM = process.env.SystemRoot
  ? join(process.env.SystemRoot, 'System32', 'hostname.exe')
  : '/usr/bin/true';
const engineConfig = {
  engine: 'unreal',
  port: 6092,
  binariesPath: 'Harbor/Binaries/Win64',
  exeName: 'Harbor.exe',
  modFolder: 'Kelvori',
  ue4ss: { variant: 'stock' },
};
/**
 * Has anti-cheat but no store overlay, the pair that makes launch report a protected version.
 */
const guarded = { antiCheat: { type: 'guard', steamAppId: '7', label: 'Guard' } };
/**
 * Settings for a single store, whose mere presence tells launch that this store's build is
 * supported.
 */
const overlay = (store: UnrealStore, launch: string) => ({
  stores: { [store]: { antiCheat: null, launch } },
});

async function start(store: UnrealStore | null, more: object, program?: string) {
  const { game: folder } = await testEngineHost();
  if (program) {
    // Names a program other than exeName, so the Xbox row passes only if the registered one is
    // started.
    await writeFiles(folder, { 'MicrosoftGame.config': '<Executable Id="Game" Name="Registered.exe" />' });
    await mkdir(dirname(join(folder, program)), { recursive: true });
    await copyFile(PROGRAM, join(folder, program));
  }
  const find = {
    isXboxInstallPath: async () => store === 'xbox',
    // An empty object will do for the Epic app: launch only tests whether there is one, and both
    // Epic rows throw before an address is made from it.
    findEpicAppByInstallPath: async () => (store === 'epic' ? {} : null),
  } as StoreFinders;
  // Without a steamAppId of its own the game can't be handed to Steam, so rows without a store
  // reach the program on disk. The one inside guarded belongs to the anti-cheat settings.
  const game = { id: 'harbor', name: 'Harbor', engineConfig: { ...engineConfig, ...more } };
  return launch(find, folder, game as unknown as CatalogGame);
}

test.each<[string, UnrealStore | null, object, string]>([
  ['a copy of the Xbox app', 'xbox', overlay('xbox', 'gdk-registered-exe'), 'Registered.exe'],
  ['a copy without a store', null, {}, EXE],
  ['a copy with a launcher', null, { launcherExe: 'Start.exe' }, 'Start.exe'],
])('%s is started by its program', async (_, store, more, program) => {
  expect(await start(store, more, program)).toEqual({ success: true });
});

// No program is passed here. That is why the Xbox row with an overlay still fails, with the same
// message as the row without one.
test.each<[UnrealStore | null, object, string | RegExp]>([
  ['xbox', guarded, /^The Game Pass version of Harbor is protected by anti-cheat/],
  ['xbox', {}, /^Harbor is installed through the Xbox app/],
  ['xbox', overlay('xbox', 'gdk-registered-exe'), /^Harbor is installed through the Xbox app/],
  ['epic', guarded, /^The Epic Games version of Harbor is protected by anti-cheat/],
  ['epic', overlay('epic', 'launcher-only'), /^Harbor is installed through the Epic Games Launcher/],
  [null, {}, 'Harbor.exe not found and no Steam App ID to launch via Steam'],
  [null, { launcherExe: 'Start.exe' }, /^Start\.exe not found at /],
])('what can’t be started says why: %s %j', async (store, more, message) => {
  await expect(start(store, more)).rejects.toThrow(message);
});
