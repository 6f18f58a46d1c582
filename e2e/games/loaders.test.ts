/*
 * Checks how mod loaders are installed, shared, updated and removed, on game folders made for the
 * test. openGameDesk lays out a Steam game and gives the operations for a game id, and look reads
 * a folder back as paths with their content. Most checks therefore compare whole folders: what
 * belongs to the game or the player has to stay, and what the application brought has to go.
 */
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { writeFiles } from '#node/testing/temporary-folder.ts';
import { openGameDesk } from '../harness/game-desk.ts';
import { look } from '../harness/practice-disk.ts';

test('two mods of one GTA V share its loaders, which go with the second', async () => {
  const files = { 'GTA5.exe': 'program' };
  const desk = await openGameDesk({ appId: '271590', folder: 'Grand Theft Auto V', files });
  const { operationsOf, folderOf, change, games } = desk;
  const present = () => look(folderOf('Grand Theft Auto V'));
  const known = games.find(({ id }) => id === 'game-gta-v-legacy');
  // The second mod is a copy of the known one with a plugin file and an id of its own, so the two
  // differ in their plugin but need the same loaders.
  const engineConfig = { ...known?.engineConfig, modPlugin: 'Second.asi' };
  await change({ ...known, id: 'game-second', modVersion: '1.0.0', engineConfig });
  const [first, second] = [operationsOf('game-gta-v-legacy'), operationsOf('game-second')];

  await first.installLoader();
  await first.install();
  // No installLoader for the second mod: it has to make do with the loaders that the first one
  // brought.
  expect(await second.install()).toMatchObject({ ok: true });
  expect(await first.uninstall()).toMatchObject({ ok: true });
  // Removing the first mod must not take the loaders along, because the second still needs them.
  expect(await second.check()).toMatchObject({ data: { hasMod: true, hasDependencies: true } });
  expect(await second.uninstall()).toMatchObject({ ok: true });
  // With no mod left the loaders go too, and the folder holds the one file it began with.
  expect(await present()).toEqual(files);
});

const BIN = 'RustHarbor/Binaries/Win64';
const UE4SS = `${BIN}/ue4ss`;

test('an update of UE4SS leaves all mods switched on, and a clean repair loses none', async () => {
  const files = { [`${BIN}/RustHarbor-Win64-Shipping.exe`]: 'program' };
  const desk = await openGameDesk({ appId: '2417730', folder: 'Rust Harbor', files });
  const { operationsOf, folderOf, change, games } = desk;
  const folder = folderOf('Rust Harbor');
  const { check, installLoader, install, repair } = operationsOf('game-rust-harbor');
  await installLoader();
  await install();
  const before = await look(folder);
  // Should the list be missing, parsing the empty text throws, and the test stops here instead of
  // going on without the mod's own entry.
  const listed = JSON.parse(before[`${UE4SS}/Mods/mods.json`] ?? '');
  // Adds a mod from elsewhere to both lists in which UE4SS keeps its mods. The old entries are
  // carried over, so both mods are switched on before the update.
  await writeFiles(folder, {
    [`${UE4SS}/Mods/Boats/Scripts/main.lua`]: 'theirs',
    [`${UE4SS}/Mods/mods.txt`]: `${before[`${UE4SS}/Mods/mods.txt`]}Boats : 1\n`,
    [`${UE4SS}/Mods/mods.json`]: JSON.stringify([...listed, { mod_name: 'Boats', mod_enabled: true }]),
  });

  const known = games.find(({ id }) => id === 'game-rust-harbor');
  const ue4ss = { variant: 'brevald-palworld' };
  // Another variant in the game's config makes the installed loader out of date, so the next
  // installLoader has to replace it.
  await change({ id: 'game-rust-harbor', engineConfig: { ...known?.engineConfig, ue4ss } });
  expect(await installLoader()).toMatchObject({ ok: true });
  expect(await check()).toMatchObject({ data: { hasMod: true, hasDependencies: true } });
  const after = await look(folder);
  // The content of the DLL shows that the new variant really took the old one's place. Otherwise
  // lists that survived would prove nothing.
  expect(after[`${UE4SS}/UE4SS.dll`]).toContain('palworld');
  expect(after[`${UE4SS}/Mods/mods.txt`]?.split('\n')).toEqual(
    expect.arrayContaining(['KelvoriHarbor : 1', 'Boats : 1']),
  );
  // Other entries and any order are allowed, but both mods have to be there and enabled.
  expect(JSON.parse(after[`${UE4SS}/Mods/mods.json`] ?? '')).toEqual(
    expect.arrayContaining(['KelvoriHarbor', 'Boats'].map((mod_name) => ({ mod_name, mod_enabled: true }))),
  );

  expect(await repair()).toMatchObject({ ok: true });
  expect(await check()).toMatchObject({ data: { hasMod: true, hasDependencies: true } });
  // The repair clears the other mod's script from its place, while the check before it still finds
  // our mod and the loader.
  expect(Object.keys(await look(folder))).not.toContain(`${UE4SS}/Mods/Boats/Scripts/main.lua`);
});

test('what a mod keeps outside of its game goes with it', async () => {
  const files = { 'PolarRun/Binaries/Win64/PolarRun-Win64-Shipping.exe': 'program' };
  const desk = await openGameDesk({ appId: '3055910', folder: 'Polar Run', files });
  const { check, installLoader, install, uninstall } = desk.operationsOf('game-polar-run');
  await installLoader();
  expect(await install()).toMatchObject({ ok: true });
  expect(await check()).toMatchObject({ data: { hasMod: true, modVersion: '0.9.4' } });
  const appData = join(desk.home, 'AppData');
  // Both files lie under the game's folder in AppData, so the uninstall has to remove the mod's
  // subfolder there and not the whole folder with the saves.
  await writeFiles(appData, { 'PolarRun/Kelvori/inbox': 'ours', 'PolarRun/saves/1': 'theirs' });
  expect(await uninstall()).toMatchObject({ ok: true });
  expect(await look(appData)).toEqual({ 'PolarRun/saves/1': 'theirs' });
});

test('another mod’s loader makes way for a mod that has its own', async () => {
  const binaries = 'Gameface/Binaries/Win64';
  const files = { [`${binaries}/SanAndreas.exe`]: 'program' };
  const proxy = { [`${binaries}/winmm.dll`]: 'another loader' };
  const installed = { appId: '1547000', folder: 'GTA San Andreas', files: { ...files, ...proxy } };
  const { operationsOf, folderOf } = await openGameDesk(installed);
  const { check, install, recover, uninstall } = operationsOf('game-gta-san-andreas-native');
  const conflicts = [{ code: 'gta-sa-foreign-proxy-dll', recoverable: true }];
  // hasDependencies is true although the DLL is a foreign one, so the obstacle shows in the
  // conflicts alone.
  expect(await check()).toMatchObject({ data: { hasDependencies: true, conflicts } });
  // The install refuses instead of overwriting the foreign file. It takes a call of recover to
  // move it away.
  expect(await install()).toMatchObject({ ok: false, code: 'MOD_INSTALL_ERROR' });
  expect(await recover()).toMatchObject({ data: { status: 'complete', quarantined: Object.keys(proxy) } });
  expect(await install()).toMatchObject({ ok: true });
  expect(await check()).toMatchObject({ data: { hasMod: true, conflicts: [] } });
  expect(await uninstall()).toMatchObject({ ok: true });
  // The folder is compared without the foreign DLL: once set aside, it doesn't come back with the
  // uninstall.
  expect(await look(folderOf('GTA San Andreas'))).toEqual(files);
});
