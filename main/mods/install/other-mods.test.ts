import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { makeZip } from '#node/testing/make-zip.ts';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { testEngineHost } from '../testing/engine-host.ts';
import { runFootprintedInstall } from './footprinted-install.ts';
import { uninstallFootprint } from './uninstall-footprint.ts';

const THEIRS = { 'game.exe': 'exe', 'loader.dll': 'their loader' };
const EDIT = { 'core.dll': 'edited by the streamer' };

test.each([
  ['A1 B1 A- B-', THEIRS],
  ['A1 B1 B- A-', THEIRS],
  ['A1 B1 A2 A- B-', THEIRS],
  ['A1 B1 A2 B2 A2 B- A-', THEIRS],
  ['A1 B2 B2 B1 A- B-', THEIRS],
  ['A1 edit B1 A- B-', { ...THEIRS, ...EDIT }],
  ['A1 edit B1 A1 A- B-', { ...THEIRS, ...EDIT }],
  ['A1 loss B2 B- A-', THEIRS],
])('two mods that bring the same files leave what was there: %s', async (steps, left) => {
  const { game: installPath, serve } = await testEngineHost();
  await writeFiles(installPath, THEIRS);
  const { signal } = new AbortController();
  for (const step of steps.split(' ')) {
    const [id = '', version = ''] = step;
    const modFileUrl = `https://files.example/${id}.zip`;
    if (step === 'edit') await writeFiles(installPath, EDIT);
    else if (step === 'loss') await rm(join(installPath, 'core.dll'));
    else if (version === '-') {
      await uninstallFootprint({ installPath, gameId: id, isPresent: async () => false, signal });
    } else {
      const names = ['loader.dll', 'core.dll', `only-${id}.dll`];
      serve(modFileUrl, await makeZip(names.map((name) => ({ name, content: `${name} ${version}` }))));
      const game = { id, modFileUrl } as CatalogGame;
      await runFootprintedInstall({ installPath, game, isExclusive: () => false, signal });
    }
  }
  const files = Object.entries(await filesBelow(installPath));
  expect(Object.fromEntries(files.filter(([name]) => !name.startsWith('.kvr')))).toEqual(left);
});
