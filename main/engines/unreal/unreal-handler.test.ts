/*
 * Runs the Unreal handler against a game folder made for the test, with releases served by
 * publishUe4ss and store lookups replaced. Tests compare the whole folder before and after a step,
 * so a stray or lost file shows up as well as a wrong one. Together they follow the loader and the
 * mod through installing, updating, removal and cleaning, for the streamer's own loader as well as
 * ours, and for another store's build.
 */
import { readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import { probeInjectionAsync } from '../../mods/diagnose/injection-probe.ts';
import { broughtFiles } from '../../mods/ledger/ledgers.ts';
import { gameFolder } from '../testing/game-folder.ts';
import type { UnrealStore } from './config.ts';
import { publishUe4ss, ue4ssFiles } from './testing/ue4ss-release.ts';
import { createUnrealHandler } from './unreal-handler.ts';

const BIN = 'Harbor/Binaries/Win64';
/**
 * This is the folder layout; tests of the flat one use paths right below the binaries folder.
 */
const UE4SS = `${BIN}/ue4ss`;
const MOD = `${UE4SS}/Mods/KelvoriHarbor`;
const MAIN = `${MOD}/scripts/main.lua`;
/**
 * The mixed slashes in binariesPath must come out as BIN. The value "$&" would insert the matched
 * text if a patch went through a plain string replace, so it has to arrive literally. "Gone" is in
 * no release and must not turn up in a list.
 */
const game = {
  id: 'harbor',
  name: 'Harbor',
  steamAppId: '7',
  engineConfig: {
    engine: 'unreal',
    port: 6092,
    binariesPath: 'Harbor\\Binaries/Win64/',
    exeName: 'Harbor.exe',
    modFolder: 'KelvoriHarbor',
    ue4ss: { variant: 'stock', settingsPatch: { bCache: '$&' }, disabledMods: ['Cheats', 'Gone'] },
    stores: {
      epic: {
        binariesPath: 'Harbor/Binaries/Epic',
        ue4ssSettingsPatch: { Engine: '5.3' },
        antiCheat: null,
        launch: 'epic-launcher-uri',
      },
    },
  },
};
const GAME = { [`${BIN}/Harbor.exe`]: 'exe', 'Harbor/Content/a.pak': 'data' };

const EPIC_APP = {
  appName: 'harbor',
  displayName: 'Harbor',
  installLocation: '/',
  catalogNamespace: '',
  catalogItemId: '',
  launchExecutable: '',
};

/**
 * Files in theirs are added to the game's own or replace them. The store decides which lookup
 * claims the folder; without one it counts as a Steam copy.
 */
const open = (theirs: Record<string, string> = {}, store?: UnrealStore) =>
  gameFolder(
    ({ findSteamGameInstallPath }) =>
      createUnrealHandler({
        findSteamGameInstallPath,
        listSteamCommonGameDirs: async () => [await findSteamGameInstallPath()],
        findEpicGameInstallPath: async () => null,
        listXboxGameContentDirs: async () => [],
        // Without 'xbox' or 'epic' both store checks deny the folder, which leaves the copy to
        // Steam.
        isXboxInstallPath: async () => store === 'xbox',
        findEpicAppByInstallPath: async () => (store === 'epic' ? EPIC_APP : null),
      }),
    game,
    { ...GAME, ...theirs },
  );

/**
 * Each entry ends with CRLF, as in the release's mods.txt, so comparisons also cover the line
 * endings.
 */
const modsTxt = (...entries: string[]) => entries.map((entry) => `${entry}\r\n`).join('');

test('the loader comes and goes with the mod, and an update keeps the switches of all mods', async () => {
  // A file with the proxy's name but without the library isn't a UE4SS. It must give way to the
  // loader and come back on removal.
  const theirs = { [`${BIN}/dwmapi.dll`]: 'a colour filter' };
  const found = await open(theirs);
  const { folder, serve, details, inspect, ensureRuntime, install, uninstall, launch, look, opened } = found;
  expect(await details()).toEqual(['UE4SS missing', 'no mod']);
  // The mod can't be installed before its loader.
  await expect(install(MAIN)).rejects.toThrow(/^UE4SS is not installed/);

  await publishUe4ss(serve, 'v1');
  await ensureRuntime();
  await install(MAIN, { name: `${MOD}/kelvori-version.txt`, content: ' 1.2.0\n' });
  expect(await details()).toEqual(['UE4SS installed', 'mod installed']);
  // Cheats is switched off by disabledMods, and both bCache lines take the patched value, which
  // also replaces the remark behind the first.
  expect(await look()).toMatchObject({
    [`${MOD}/scripts/kelvori-runtime.json`]: '{"port":6092}',
    [`${UE4SS}/UE4SS-settings.ini`]: '[General]\nbCache = $&\n[Debug]\nbCache=$&\nEngine = \n',
    [`${UE4SS}/Mods/mods.txt`]: modsTxt(
      'Cheats : 0',
      '',
      'KelvoriHarbor : 1',
      '',
      '; Built-in keybinds',
      'Keybinds : 1',
    ),
  });

  const { [`${UE4SS}/Mods/mods.txt`]: listed = '' } = await look();
  const bothOn = '[{"mod_name":"KelvoriHarbor","mod_enabled":true},{"mod_name":"Boats","mod_enabled":true}]';
  // The streamer adds Boats and switches Keybinds off. The JSON list is replaced by one without
  // Cheats, so only the new release can bring that entry back.
  await writeFiles(folder, {
    [`${UE4SS}/Mods/mods.txt`]: `${listed}Boats : 1\r\n`.replace('Keybinds : 1', 'Keybinds : 0'),
    [`${UE4SS}/Mods/mods.json`]: bothOn,
  });
  await publishUe4ss(serve, 'v2');
  await ensureRuntime();
  expect(await inspect()).toEqual({
    installed: true,
    installedVersion: '1.2.0',
    runtimePresent: true,
    runtimeManagedByUs: true,
    runtimeReleaseId: 'v2',
    runtimeNeedsRepair: false,
  });
  const updated = await look();
  // Keybinds stays at 0 although v2 ships it with 1, and Boats, unknown to the release, is kept.
  expect(updated[`${UE4SS}/Mods/mods.txt`]).toBe(
    modsTxt('Cheats : 0', '', 'KelvoriHarbor : 1', 'Boats : 1', '', '; Built-in keybinds', 'Keybinds : 0'),
  );
  // Object.values turns an entry into a pair of name and switch, such as ["Boats", true].
  const enabled = JSON.parse(updated[`${UE4SS}/Mods/mods.json`] ?? '').map(Object.values);
  expect(enabled).toEqual([
    ['Cheats', false],
    ['KelvoriHarbor', true],
    ['Boats', true],
  ]);

  await launch();
  expect(opened).toEqual(['steam://run/7']);
  const removal = await uninstall();
  expect(removal?.failed).toEqual([]);
  expect(removal?.removed).toContain('ue4ss/UE4SS.dll');
  const left = await look();
  const lists = ['UE4SS-settings.ini', 'Mods/mods.txt', 'Mods/mods.json'].map((name) => `${UE4SS}/${name}`);
  // The settings and both lists outlast the loader, while its other files are gone. Comparing
  // sorted names also rules out leftovers of the mod.
  expect(Object.keys(left).sort()).toEqual([...Object.keys({ ...GAME, ...theirs }), ...lists].sort());
  // The colour filter is back under the proxy's name.
  expect(left).toMatchObject({ ...GAME, ...theirs });
  expect(left[`${UE4SS}/Mods/mods.txt`]).not.toContain('Kelvori');
});

// The loader goes only once no foreign mod needs it. The first uninstall removes just our mod
// because Boats is there; with Boats deleted, a second uninstall takes the loader too, although
// our mod is already gone.
test('the loader stays for mods of the streamer’s own', async () => {
  const { folder, serve, inspect, ensureRuntime, install, uninstall, look } = await open();
  await publishUe4ss(serve, 'v1');
  await ensureRuntime();
  await install(MAIN);
  // The probe for the loader needs the loader's files, too.
  const probe = await probeInjectionAsync('unreal', folder, null, broughtFiles(folder, game.id), 'win32');
  expect(probe).toMatchObject({ loaderPresent: true });

  await writeFiles(folder, { [`${UE4SS}/Mods/Boats/Scripts/main.lua`]: 'theirs' });
  await uninstall();
  expect(await inspect()).toMatchObject({ installed: false, runtimePresent: true, runtimeManagedByUs: true });
  await rm(join(folder, UE4SS, 'Mods/Boats'), { recursive: true });
  await uninstall();
  expect(await inspect()).toMatchObject({ runtimePresent: false });
  expect(Object.keys(await look())).not.toContain(`${BIN}/dwmapi.dll`);
});

test('the streamer’s own loader stays as it is, also when it took the place of ours', async () => {
  // The flat layout is used here. KelvoriHarborOld begins with our mod's name, so a match on the
  // start of a line would change the wrong entry. The text list has no final line break, and the
  // JSON has unusual spacing.
  const theirs = {
    [`${BIN}/dwmapi.dll`]: 'proxy',
    [`${BIN}/UE4SS.dll`]: 'theirs',
    [`${BIN}/Mods/mods.txt`]: 'KelvoriHarborOld : 0\r\nBoats : 1',
    [`${BIN}/Mods/mods.json`]: '[ {"mod_name": "Boats", "mod_enabled": true} ]',
  };
  const { folder, serve, inspect, ensureRuntime, install, uninstall, look } = await open(theirs);
  // No release has been published yet, and the streamer's loader must be left exactly as it is.
  await ensureRuntime();
  expect(await look()).toEqual({ ...GAME, ...theirs });
  await install(MAIN);
  expect(await inspect()).toMatchObject({ installed: true, runtimeManagedByUs: false });
  // The new entry needs a line break before it, since the last line had none, and it follows the
  // CRLF used in the file.
  expect(await look()).toMatchObject({
    [`${BIN}/Mods/KelvoriHarbor/scripts/main.lua`]: expect.any(String),
    [`${BIN}/Mods/mods.txt`]: 'KelvoriHarborOld : 0\r\nBoats : 1\r\nKelvoriHarbor : 1\r\n',
  });
  await uninstall();
  // An exact match, down to the spacing of the JSON and the missing final line break, shows that
  // the former content is back.
  expect(await look()).toEqual({ ...GAME, ...theirs });

  // Without the library the proxy alone doesn't count as a loader, so ours may now be installed.
  await rm(join(folder, BIN, 'UE4SS.dll'));
  await publishUe4ss(serve, 'v1');
  await ensureRuntime();
  // Overwriting our library changes the loader's fingerprint. That makes it the streamer's, and
  // the v2 published next must not replace it.
  await writeFiles(folder, { [`${UE4SS}/UE4SS.dll`]: 'their newer one' });
  await publishUe4ss(serve, 'v2');
  await ensureRuntime();
  expect(await inspect()).toMatchObject({ runtimeManagedByUs: false });
  expect(await look()).toMatchObject({ [`${UE4SS}/UE4SS.dll`]: 'their newer one' });
});

// Adding an entry must not re-encode the names already in the list.
test('a list in an old encoding keeps the names of the streamer’s mods', async () => {
  const { folder, install } = await open({
    [`${BIN}/dwmapi.dll`]: 'proxy',
    [`${BIN}/UE4SS.dll`]: 'theirs',
    [`${BIN}/Mods/mods.txt`]: '',
  });
  const list = join(folder, BIN, 'Mods/mods.txt');
  // In Latin-1 "É" is the single byte C9, and with a plain "t" behind it that isn't valid UTF-8.
  // Reading the list as UTF-8 and writing it back would damage the name.
  await writeFile(list, 'Été : 1', 'latin1');
  await install(MAIN);
  // Reading as Latin-1 compares the bytes one to one. The list had no line break to follow, so the
  // new ones are LF.
  expect(await readFile(list, 'latin1')).toBe('Été : 1\nKelvoriHarbor : 1\n');
});

const EPIC = 'Harbor/Binaries/Epic';
/**
 * The mod's archive names paths for the default build and the folder layout, whichever copy it is
 * installed into.
 */
const SIGNATURE = `${MOD}/store-overlays/epic/UE4SS_Signatures/Objects.lua`;

test('the build of another store gets its files where it looks for them', async () => {
  const { folder, serve, ensureRuntime, install, uninstall, look, launch, opened } = await open(
    { [`${EPIC}/Harbor.exe`]: 'exe' },
    'epic',
  );
  // An empty home puts the library beside the proxy, as in older releases.
  await publishUe4ss(serve, 'v1', ue4ssFiles('v1', ''));
  await ensureRuntime();
  const before = await look();
  // The store's overlay fills the key that ships without a value.
  expect(before[`${EPIC}/UE4SS-settings.ini`]).toContain('Engine = 5.3');

  const other = `${MOD}/store-overlays/xbox/UE4SS_Signatures/Objects.lua`;
  await install(MAIN, SIGNATURE, other, 'Harbor/Content/b.pak');
  const home = `${EPIC}/Mods/KelvoriHarbor`;
  const added = Object.keys(await look()).filter((name) => !(name in before));
  // Paths written for Win64/ue4ss land in the Epic folder's flat home. This store's signature
  // moves to UE4SS_Signatures beside the loader, the other store's stays inside the mod, and
  // content outside the loader keeps its path. The mod lists aren't here because they existed
  // before.
  expect(added.sort()).toEqual([
    `${home}/scripts/kelvori-runtime.json`,
    `${home}/scripts/main.lua`,
    `${home}/store-overlays/xbox/UE4SS_Signatures/Objects.lua`,
    `${EPIC}/UE4SS_Signatures/Objects.lua`,
    'Harbor/Content/b.pak',
  ]);
  await launch();
  expect(opened).toEqual(['com.epicgames.launcher://apps/harbor?action=launch&silent=true']);

  // A signature must lie directly in the UE4SS_Signatures folder, not in a folder below it.
  await expect(install(`${MOD}/store-overlays/epic/UE4SS_Signatures/deep/a.lua`)).rejects.toThrow(
    /^Invalid store-specific UE4SS signature path: .*deep\/a\.lua$/,
  );
  // An edited signature counts as the streamer's: installing again is refused without changing a
  // file, and uninstalling leaves it in place.
  await writeFiles(folder, { [`${EPIC}/UE4SS_Signatures/Objects.lua`]: 'edited by the streamer' });
  const edited = await look();
  await expect(install(MAIN, SIGNATURE)).rejects.toThrow(
    `Refusing to overwrite an existing UE4SS signature: ${join(folder, EPIC, 'UE4SS_Signatures/Objects.lua')} — it`,
  );
  expect(await look()).toEqual(edited);
  await uninstall();
  expect(Object.keys(await look())).toContain(`${EPIC}/UE4SS_Signatures/Objects.lua`);
});

test.each<[string, Parameters<typeof publishUe4ss>[2], RegExp]>([
  ['without the loader', [{ name: 'readme.txt' }], /^The UE4SS release is missing UE4SS\.dll\./],
  [
    'without a setting that the store’s build needs',
    ue4ssFiles('v2').map((file) => (file.name.endsWith('.ini') ? { ...file, content: 'a=1' } : file)),
    /^Couldn't apply required UE4SS settings \(Engine\) — the shipped UE4SS-settings\.ini has no such key\./,
  ],
])('a release %s changes nothing', async (_, files, message) => {
  // The Epic copy is needed for the second case, since only that store's overlay makes Engine a
  // required key.
  const { serve, inspect, ensureRuntime, look } = await open({ [`${EPIC}/Harbor.exe`]: 'exe' }, 'epic');
  // The bad release is tried twice: on a folder without a loader, and then as an update of a
  // working v1.
  for (const version of [null, 'v1']) {
    if (version) {
      await publishUe4ss(serve, version);
      await ensureRuntime();
    }
    // The inspection is compared too, so that the records stay as unchanged as the files.
    const before = [await look(), await inspect()];
    await publishUe4ss(serve, 'v2', files);
    await expect(ensureRuntime()).rejects.toThrow(message);
    expect([await look(), await inspect()]).toEqual(before);
  }
});

test('clean & repair deletes nothing of the streamer’s', async () => {
  const { serve, ensureRuntime, install, clean, look, folder } = await open();
  await publishUe4ss(serve, 'v1');
  await ensureRuntime();
  await install(MAIN, 'Harbor/Content/b.pak');
  await writeFiles(folder, { [`${UE4SS}/Mods/Boats/scripts/main.lua`]: 'theirs' });
  expect((await clean())?.failed).toEqual([]);
  // The game's own files are all that is left; the added b.pak and the loader's settings and lists
  // are gone as well.
  expect(await look()).toEqual(GAME);
  // The streamer's mod was moved out of the way, not lost: its content is among the backups.
  const copies = await filesBelow(join(folder, '.kvr-conflict-backups'));
  expect(Object.values(copies)).toContain('theirs');
});
