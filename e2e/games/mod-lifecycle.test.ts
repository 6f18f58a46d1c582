/*
 * Takes each practice game through detection, loader and mod installation, an update, launch,
 * uninstall and removal by Steam, and compares the game folder with what the streamer had before.
 * A row of `GAMES` describes the starting disk, and one desk serves that row from start to end, so
 * each step relies on the state left by the one before it. Network faults, locked files and power
 * cuts come in between, and each is followed by a look at the status, the folder or both. The
 * folder as it is after the first full uninstall becomes the reference for the last comparison.
 */
import { expect, test } from 'vitest';
import { openGameDesk } from '../harness/game-desk.ts';
import type { SteamGame } from '../harness/practice-disk.ts';
import { look } from '../harness/practice-disk.ts';

/**
 * `updated` has to be one of the keys of `files`, because its content from before is looked up
 * there.
 */
interface PracticeGame extends SteamGame {
  id: string;
  /** Of ours, and there for good. */
  lasting?: string[];
  /** Theirs, and brought up to date for good. */
  updated?: string;
}

const HARBOR = 'RustHarbor/Binaries/Win64';
const SAN_ANDREAS = 'Gameface/Binaries/Win64';
/**
 * Each row has a program and at least one file that no installation may lose, such as `args.txt`
 * or the `dwmapi.dll` that lies where a loader could want to put its own.
 */
const GAMES: PracticeGame[] = [
  {
    id: 'game-rust-harbor',
    appId: '2417730',
    folder: 'Rust Harbor',
    files: {
      [`${HARBOR}/RustHarbor-Win64-Shipping.exe`]: 'program',
      [`${HARBOR}/dwmapi.dll`]: 'a colour filter',
      'RustHarbor/Content/town.pak': 'data',
    },
    lasting: ['UE4SS-settings.ini', 'Mods/mods.txt', 'Mods/mods.json'].map(
      (name) => `${HARBOR}/ue4ss/${name}`,
    ),
  },
  {
    id: 'game-gta-v-legacy',
    appId: '271590',
    folder: 'Grand Theft Auto V',
    files: { 'GTA5.exe': 'program', 'ScriptHookV.dll': 'an older one', 'args.txt': 'theirs' },
    updated: 'ScriptHookV.dll',
  },
  {
    id: 'game-gta-v-enhanced',
    appId: '3240220',
    folder: 'Grand Theft Auto V Enhanced',
    files: { 'GTA5_Enhanced.exe': 'program', 'commandline.txt': '-fullscreen' },
  },
  {
    id: 'game-gta-san-andreas-definitive',
    appId: '1547000',
    folder: 'GTA San Andreas',
    files: { [`${SAN_ANDREAS}/SanAndreas.exe`]: 'program', [`${SAN_ANDREAS}/CLEO/notes.txt`]: 'theirs' },
  },
];

test.each(GAMES)('$folder gets its loader and its mod, and is as before without them', async (game) => {
  const { id, appId, folder, files, lasting = [], updated = '' } = game;
  const desk = await openGameDesk(game);
  const { operationsOf, folderOf, change, opened, control, lock, unlock, loseEnergyAt } = desk;
  const { detect, check, installLoader, install, launch, uninstall } = operationsOf(id);
  // Reads the disk anew at each call, so two calls can be compared across a step.
  const present = () => look(folderOf(folder));
  const succeeds = expect.objectContaining({ ok: true });

  expect(await detect()).toMatchObject({ data: [{ path: folderOf(folder), label: 'Steam' }] });
  expect(await check()).toMatchObject({ data: { hasMod: false, hasDependencies: false } });
  // The loader has to come first: the mod alone is refused with a code of its own.
  expect(await install()).toMatchObject({ ok: false, code: 'RUNTIME_UPDATE_REQUIRED' });

  // A download that is cut, and a power cut in the middle of the loader's files, leave nothing behind.
  const repairNetwork = control.fault('/outside/*.zip', { body: 'cut' });
  expect(await installLoader()).toMatchObject({ ok: false, code: 'DEP_INSTALL_ERROR' });
  expect(await present()).toEqual(files);
  repairNetwork();
  await loseEnergyAt('.dll', installLoader);
  expect(await check()).toMatchObject({ data: { hasMod: false, hasDependencies: false } });
  expect(await present()).toEqual(files);

  expect(await installLoader()).toEqual(succeeds);
  const repairMods = control.fault('GET /mods/*', { body: 'cut' });
  expect(await install()).toMatchObject({ ok: false, code: 'MOD_INSTALL_ERROR' });
  repairMods();
  expect(await install()).toEqual(succeeds);
  // `toMatchObject` compares the length of arrays too, so the empty `conflicts` demands that none
  // is reported, not even for the foreign `dwmapi.dll` of Rust Harbor.
  const complete = { hasMod: true, hasDependencies: true, conflicts: [], dependency: { needsRepair: false } };
  expect(await check()).toMatchObject({ data: complete });

  await change({ id, modVersion: '9.1.0' });
  expect(await installLoader()).toEqual(succeeds);
  expect(await install()).toEqual(succeeds);
  expect(await check()).toMatchObject({ data: complete });
  // The text holds both names and contents of the files, so the new version may turn up in either.
  expect(JSON.stringify(await present())).toContain('9.1.0');

  expect(await launch()).toEqual(succeeds);
  expect(await opened()).toBe(`steam://run/${appId}`);

  // The game runs on: whatever it holds goes at the second try.
  const proxies = ['dwmapi.dll', 'dinput8.dll', 'xinput1_4.dll', 'version.dll'];
  await lock(...proxies.map((name) => `/${name}`));
  expect(await uninstall()).toMatchObject({ ok: false, code: 'PARTIAL_REMOVE' });
  await unlock();
  expect(await uninstall()).toEqual(succeeds);
  expect(await check()).toMatchObject({ data: { hasMod: false } });
  const left = await present();
  // For Rust Harbor these are its three own files and the three lasting ones, six names in all;
  // sorting makes the order of reading irrelevant.
  expect(Object.keys(left).sort()).toEqual([...Object.keys(files), ...lasting].sort());
  // Sets the one file apart that may differ. For Grand Theft Auto V, `former` is 'an older one'
  // and `unchanged` keeps `GTA5.exe` and `args.txt`; rows without `updated` skip the check two
  // lines below.
  const { [updated]: former, ...unchanged } = files;
  expect(left).toMatchObject(unchanged);
  if (former) expect(left[updated]).not.toBe(former);

  // Steam removes the game, but not its mod; the power goes in the middle of the uninstall.
  expect(await installLoader()).toEqual(succeeds);
  expect(await install()).toEqual(succeeds);
  // Only programs and game data count as Steam's. In Rust Harbor the `.exe` and the `.pak` go,
  // while `dwmapi.dll` stays, as a file that Steam never delivered.
  const ofSteam = Object.entries(files).filter(([name]) => /\.(exe|pak)$/.test(name));
  const steamGame = { ...game, files: Object.fromEntries(ofSteam) };
  await desk.removeGame(steamGame);
  const leftBehind = { data: { installPath: null, hasMod: false, modLeftBehind: true } };
  expect(await check()).toMatchObject(leftBehind);
  expect(await install()).toMatchObject({ code: 'NO_INSTALL' });
  // Several files go at once: only what another program holds is left for certain.
  await lock('/UE4SS.dll', '/ScriptHookV.dll', '/cleo_redux64.asi');
  // An updated library stays, so there the power goes before the loader does.
  await loseEnergyAt(updated ? '.asi' : '.dll', uninstall);
  await unlock();
  // The half-finished uninstall must still be known as a mod left behind, or there would be no way
  // to start it again.
  expect(await check()).toMatchObject(leftBehind);
  expect(await uninstall()).toEqual(succeeds);
  await desk.installGame(steamGame);
  expect(await present()).toEqual(left);
  expect(await check()).toMatchObject({ data: { installPath: folderOf(folder), hasMod: false } });
});
