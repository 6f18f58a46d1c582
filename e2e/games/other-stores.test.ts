/*
 * Puts one game of Rockstar's launcher and one of Epic's on a practice disk and takes both from
 * detection to uninstall. The stores' own records lead the app to the copies, so they are written
 * before the desk is opened on that disk. The launch then shows whether the store was told apart.
 */
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { writeFiles } from '#node/testing/temporary-folder.ts';
// First of all: what is started below is then the application as it runs on Windows.
import '../harness/windows-app.ts';
import { openGameDeskOn } from '../harness/game-desk.ts';
import { look, practiceDisk } from '../harness/practice-disk.ts';

test('copies of other stores get their mods, and are started in the way of their store', async () => {
  const disk = await practiceDisk();
  const { home, opened } = disk;
  const [rockstar, epic] = [join(home, 'Games', 'GTA V'), join(home, 'Epic', 'RustHarbor')];
  const files = { 'GTA5.exe': 'program', 'PlayGTAV.exe': 'launcher' };
  await writeFiles(rockstar, files);
  await writeFiles(epic, { 'RustHarbor/Binaries/Win64/RustHarbor-Win64-Shipping.exe': 'program' });
  // `AppName` is what comes back in the launch address: 'Anchovy' stands there as `apps/Anchovy`,
  // not the name on display.
  const manifest = { DisplayName: 'Rust Harbor™', InstallLocation: epic, AppName: 'Anchovy' };
  await writeFiles(join(home, 'ProgramData'), {
    'Rockstar Games/Launcher/settings.json': JSON.stringify({ games: [{ folder: rockstar }] }),
    'Epic/EpicGamesLauncher/Data/Manifests/1.item': JSON.stringify(manifest),
  });
  const { operationsOf } = await openGameDeskOn(disk);

  // The Rockstar copy starts through the launcher program in its own folder, the Epic copy through
  // an address that its store opens.
  for (const [id, label, address] of [
    ['game-gta-v-legacy', 'Rockstar Games', join(rockstar, 'PlayGTAV.exe')],
    ['game-rust-harbor', 'Epic Games', 'com.epicgames.launcher://apps/Anchovy?action=launch&silent=true'],
  ] as const) {
    const { detect, check, installLoader, install, launch, uninstall } = operationsOf(id);
    // The list has to hold exactly one copy, under the label of its store.
    expect(await detect()).toMatchObject({ data: [{ label }] });
    expect(await installLoader()).toMatchObject({ ok: true });
    expect(await install()).toMatchObject({ ok: true });
    expect(await check()).toMatchObject({ data: { hasMod: true, hasDependencies: true } });
    expect(await launch()).toMatchObject({ ok: true });
    expect(await opened()).toBe(address);
    expect(await uninstall()).toMatchObject({ ok: true });
  }
  expect(await look(rockstar)).toEqual(files);
});
