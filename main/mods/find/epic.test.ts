/*
 * Writes launcher manifests into a test machine's folders and checks each lookup of the Epic
 * finder against them, including the cache that outlives a deleted game.
 */
import { rm } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { testMachine } from '../testing/machine.ts';
import { createEpicFinder, epicLaunchUrl } from './epic.ts';

const MANIFESTS = 'C/ProgramData/Epic/EpicGamesLauncher/Data/Manifests';

test('games are found by name, launcher identity and folder', async () => {
  const { machine, file, folder, clock } = await testMachine();
  const { findEpicGameInstallPath, findEpicGameInstallPathByAppName, findEpicAppByInstallPath } =
    createEpicFinder(machine);
  const game = await folder('D/Jeux à moi/Îles');
  const add = (name: string, item: object) => file(`${MANIFESTS}/${name}`, JSON.stringify(item));
  const app = { DisplayName: 'Îles™: Édition Été', AppName: 'Kea', InstallLocation: game };
  // Has the same app name as the next manifest but a folder that doesn't exist. It must be skipped
  // without blocking the valid one.
  await add('1.item', { ...app, InstallLocation: `${game} gone` });
  // The upper-case extension must be accepted too.
  await add('2.ITEM', { ...app, CatalogNamespace: 'ns', CatalogItemId: 'id' });
  await add('3.item', { ...app, AppName: 'Half', DisplayName: 'Half', bIsIncompleteInstall: true });
  // JSON that is cut off is ignored and doesn't spoil the other manifests.
  await file(`${MANIFESTS}/4.item`, '{"DisplayName": ');

  expect(await findEpicGameInstallPath('iles edition ete')).toBe(game);
  expect(await findEpicGameInstallPath('!!!')).toBeNull();
  expect(await findEpicGameInstallPath('Half')).toBeNull();
  expect(await findEpicGameInstallPathByAppName(' KEA ')).toBe(game);
  const found = await findEpicAppByInstallPath(`${game}/Binaries`);
  expect(found && epicLaunchUrl(found)).toBe(
    'com.epicgames.launcher://apps/ns%3Aid%3AKea?action=launch&silent=true',
  );
  // A neighbouring folder whose name only starts with the game's is not inside it.
  expect(await findEpicAppByInstallPath(`${game} 2`)).toBeNull();

  await rm(game, { recursive: true });
  // The folder is gone, but the list read earlier still answers until its 15 seconds are over.
  expect(await findEpicGameInstallPathByAppName('Kea')).toBe(game);
  await clock.advance(15_000);
  expect(await findEpicGameInstallPathByAppName('Kea')).toBeNull();
});
