/*
 * Runs the Unity handler against a game folder on disk: install, inspect, launch and uninstall,
 * with the folder's contents compared afterwards. Most tests go through the BepInEx path, with the
 * loader in the mod's archive; the last ones use a game that has its own loader setting. The
 * recurring measure is that removal brings back just the files that were there before the mod.
 */
import { rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { makeZip } from '#node/testing/make-zip.ts';
import { writeFiles } from '#node/testing/temporary-folder.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { getRuntimeOwner } from '../../mods/ledger/ledgers.ts';
import type { GameFacts } from '../testing/game-folder.ts';
import { gameFolder } from '../testing/game-folder.ts';
import { windowsLibrary } from '../testing/windows-library.ts';
import { createUnityHandler, unityHandler } from './unity-handler.ts';

const game = { id: 'reef', name: 'Reef', steamAppId: '7', engineConfig: { port: 6098 } };
const GAME = { 'Reef.exe': 'exe', 'Reef_Data/level0': 'level' };
/**
 * Each name ends in ".dll", so hasMod demands all three on disk once they are in the footprint.
 */
const MOD = ['winhttp.dll', 'BepInEx/core/BepInEx.dll', 'BepInEx/plugins/Kelvori/EmbeddedServer.dll'];

/**
 * Files in "theirs" are laid over the game's own before anything is installed. The Epic finder is
 * the Steam one again, and the Xbox finder finds nothing.
 */
const open = (theirs: Record<string, string> = {}, facts: GameFacts = game) =>
  gameFolder(
    (steam) =>
      createUnityHandler({
        ...steam,
        findEpicGameInstallPath: steam.findSteamGameInstallPath,
        findXboxGameInstallPath: async () => null,
      }),
    facts,
    { ...GAME, ...theirs },
  );

test('the loader comes and goes with the mod', async () => {
  const { folder, details, install, uninstall, inspect, launch, look, opened } = await open();
  expect(await details()).toEqual(['BepInEx missing', 'no mod']);
  await install(...MOD);
  expect(await details()).toEqual(['BepInEx installed', 'mod installed']);
  expect(await inspect()).toEqual({
    installed: true,
    runtimePresent: true,
    runtimeManagedByUs: true,
    il2cppInteropStale: false,
  });
  await launch();
  expect(opened).toEqual(['steam://run/7']);
  expect((await uninstall())?.failed).toEqual([]);
  // No stamp was written either: with no stamp before and no zip in unity-libs, the folder doesn't
  // count as an IL2CPP install, so currentIl2cppStamp gives null.
  expect(await look()).toEqual(GAME);
  expect(getRuntimeOwner(folder, 'bepinex')).toBeNull();
});

test('a mod that lost any of its libraries isn’t installed', async () => {
  const { folder, install, inspect } = await open();
  for (const name of MOD) {
    // Installing in each round puts back the file that the round before deleted, so just one is
    // missing at a time.
    await install(...MOD);
    expect(await inspect()).toMatchObject({ installed: true });
    await rm(join(folder, name));
    expect(await inspect(), name).toMatchObject({ installed: false });
  }
});

test('a loader that other plugins use stays until they are gone', async () => {
  const { folder, install, uninstall, look } = await open();
  await install(...MOD);
  await writeFiles(folder, { 'BepInEx/plugins/Other/other.dll': 'theirs' });
  // The foreign DLL makes hasPluginBelow true, so the loader's files stay and only the mod's
  // plugin is removed.
  expect(await uninstall()).toEqual({ removed: ['BepInEx/plugins/Kelvori/EmbeddedServer.dll'], failed: [] });
  expect(Object.keys(await look())).toContain('winhttp.dll');
  // The mod is installed again so that a second removal can run, this time with no foreign plugin
  // left to hold the loader.
  await install(...MOD);
  await rm(join(folder, 'BepInEx/plugins/Other'), { recursive: true });
  await uninstall();
  expect(await look()).toEqual(GAME);
});

// Helper.dll lies outside the own folders but below the plugins folder, so it isn't counted as the
// loader's. A path that kept its "./" would fail that prefix check and pass for a loader file.
test.each([
  ['a plugin outside its own folders', [...MOD, 'BepInEx/plugins/Helper.dll']],
  ['names that begin with "./"', MOD.map((name) => `./${name}`)],
])('a mod with %s is removed whole', async (_, names) => {
  const { install, uninstall, look } = await open();
  await install(...names);
  expect((await uninstall())?.failed).toEqual([]);
  expect(await look()).toEqual(GAME);
});

test('of two mods in one game each outlives the other', async () => {
  const { folder, install, uninstall, look, serve } = await open();
  await install(...MOD);
  const modFileUrl = 'https://files.example/second.zip';
  const second = { ...game, id: 'second', modFileUrl } as unknown as CatalogGame;
  serve(modFileUrl, await makeZip([...MOD, 'BepInEx/plugins/Kelvori/Second.dll'].map((name) => ({ name }))));
  const { signal } = new AbortController();
  // The second mod goes through the handler with the default finders; installing uses none of
  // them, and both handlers share the ledger.
  await unityHandler.installMod?.(folder, second, signal);
  const both = await look();
  await uninstall();
  // The second archive brings the first one's files as well, so removing the first mod must change
  // nothing on disk.
  expect(await look()).toEqual(both);
  await unityHandler.uninstall?.(folder, second, signal);
  expect(await look()).toEqual(GAME);
});

test('the streamer’s own loader has its former bytes after the mod', async () => {
  const theirs = { 'winhttp.dll': 'older', 'BepInEx/core/BepInEx.dll': 'older' };
  const { install, uninstall, inspect, look } = await open(theirs);
  await install(...MOD);
  // The loader was there before the install and no owner was recorded, so it stays the streamer's
  // although the mod's archive wrote over its files.
  expect(await inspect()).toMatchObject({ runtimeManagedByUs: false });
  await uninstall();
  expect(await look()).toEqual({ ...GAME, ...theirs });
});

test('after the game’s Unity update the generated files are made anew, once', async () => {
  const { folder, install, uninstall, inspect, look } = await open({
    'BepInEx/unity-libs/2022.3.21.zip': 'archive',
    'BepInEx/unity-libs/mscorlib.dll': 'unpacked',
    'BepInEx/interop/a.dll': 'generated',
  });
  const player = (version: string) => writeFile(join(folder, 'UnityPlayer.dll'), windowsLibrary(version));
  await player('2022.3.21f1 (x)');
  // There is no earlier stamp, so it differs from the new one and the generated files go. Version
  // 2022.3.21f1 loses its "f1" and finds the cached 2022.3.21.zip, which stays because only
  // unpacked DLLs are deleted.
  await install(...MOD);
  expect(await look()).toMatchObject({
    'BepInEx/kvr-il2cpp.stamp': 'unity=2022.3.21f1\nlibs=2022.3.21.zip\n',
    'BepInEx/unity-libs/2022.3.21.zip': 'archive',
  });
  expect(Object.keys(await look())).not.toContain('BepInEx/interop/a.dll');
  expect(Object.keys(await look())).not.toContain('BepInEx/unity-libs/mscorlib.dll');

  await writeFiles(folder, { 'BepInEx/interop/a.dll': 'generated again' });
  // The stamp before this install equals the one after it, so the regenerated file survives.
  await install(...MOD);
  expect(Object.keys(await look())).toContain('BepInEx/interop/a.dll');
  await player('2022.3.22f1 (longer)');
  expect(await inspect()).toMatchObject({ il2cppInteropStale: true });
  // No archive for 2022.3.22 is cached, so the stamp keeps 2022.3.21.zip from before. The changed
  // Unity version alone is enough to delete the generated files.
  await install(...MOD);
  expect(await inspect()).toMatchObject({ il2cppInteropStale: false });
  expect(Object.keys(await look())).not.toContain('BepInEx/interop/a.dll');
  await uninstall();
  expect(Object.keys(await look())).not.toContain('BepInEx/kvr-il2cpp.stamp');
});

test.each([
  ['its Unity version can’t be read', 'no version in here'],
  ['no archive fits its Unity version', windowsLibrary('6000.0.1f1')],
])('a game without a stamp is current after a rebuild, also when %s', async (_, player) => {
  // This install comes before the zip exists, so it leaves no stamp. The zip then makes the folder
  // an IL2CPP install, and one without a stamp counts as stale.
  const { folder, install, inspect } = await open();
  await install(...MOD);
  await writeFiles(folder, { 'BepInEx/unity-libs/2022.3.21.zip': 'archive' });
  await writeFile(join(folder, 'UnityPlayer.dll'), player);
  expect(await inspect()).toMatchObject({ il2cppInteropStale: true });
  await install(...MOD);
  // The stamp now has "unknown" for what couldn't be found. An unreadable version never counts as
  // stale once a stamp exists; a readable one is compared with the stamp.
  expect(await inspect()).toMatchObject({ il2cppInteropStale: false });

  // In the first case the stamp says "unknown", in the second 6000.0.1f1; the new version differs
  // from both.
  await writeFile(join(folder, 'UnityPlayer.dll'), windowsLibrary('6000.0.2f1 (the next update)'));
  expect(await inspect()).toMatchObject({ il2cppInteropStale: true });
});

const withOwnLoader = (kind: string) => {
  const loader = { kind, modFolder: 'Mods/Kelvori', marker: 'ModInfo.xml' };
  return open({}, { ...game, engineConfig: { engine: 'unity', port: 6095, loader, antiCheat: null } });
};

test('a game that loads mods by itself needs no loader', async () => {
  const { details, install, uninstall, inspect, look } = await withOwnLoader('tfp-native');
  await install('Mods/Kelvori/ModInfo.xml');
  expect(await details()).toEqual(['Native mod loader', 'mod installed']);
  // The interop field is absent, since inspect returns early for such a game.
  expect(await inspect()).toEqual({ installed: true, runtimePresent: true, runtimeManagedByUs: false });
  await uninstall();
  expect(await look()).toEqual(GAME);
});

test('a game without any loader says so', async () => {
  const { install, look } = await withOwnLoader('none');
  // The refusal comes before any step that touches the folder, so the game's files are as before.
  await expect(install('Mods/Kelvori/ModInfo.xml')).rejects.toThrow(
    "Reef can't be modded from the app yet — there is no supported mod loader for it.",
  );
  expect(await look()).toEqual(GAME);
});
