import { expect, test } from 'vitest';
import { writeFiles } from '#node/testing/temporary-folder.ts';
import { gameFolder } from '../testing/game-folder.ts';
import { createInsomniacHandler } from './insomniac-handler.ts';

const game = {
  id: 'web-over-the-city',
  name: 'Web Over the City',
  engineConfig: {
    engine: 'insomniac',
    steamAppId: '1817070',
    port: 9890,
    exeName: 'City.exe',
    modFiles: ['winmm.dll', 'KelvoriWeb.dll'],
  },
};
const MOD = ['winmm.dll', 'KelvoriWeb.dll'];
const THEIRS = { 'City.exe': 'exe', 'winmm.dll': 'another loader' };

test('another mod’s loader blocks the install until it is moved aside', async () => {
  const found = await gameFolder(createInsomniacHandler, game, THEIRS);
  const { inspect, install, recover, uninstall, launch, look, opened } = found;
  expect(await inspect()).toMatchObject({
    installed: false,
    conflicts: [
      { code: 'insomniac-foreign-proxy-dll', paths: ['winmm.dll'], detailParams: { file: 'winmm.dll' } },
    ],
  });
  await expect(install(...MOD)).rejects.toThrow(
    /^winmm\.dll already exists and was not installed by Kelvori\./,
  );
  expect(await recover()).toMatchObject({ status: 'complete', quarantined: ['winmm.dll'], failed: [] });
  expect(await recover()).toMatchObject({ status: 'complete', quarantined: [], backupPath: null });
  expect(await install(...MOD)).toMatchObject({ filesWritten: 2 });
  expect(await inspect()).toMatchObject({ installed: true, conflicts: [] });
  await launch();
  expect(opened).toEqual(['steam://run/1817070']);
  expect(await uninstall()).toEqual({ removed: ['KelvoriWeb.dll', 'winmm.dll'], failed: [] });
  expect(await look()).toEqual({ 'City.exe': 'exe' });
});

test('a loader that replaced ours is theirs, and without a record an uninstall says what to do', async () => {
  const found = await gameFolder(createInsomniacHandler, game, { 'City.exe': 'exe' });
  await found.install(...MOD);
  await writeFiles(found.folder, { 'winmm.dll': 'newer, from another mod' });
  expect(await found.inspect()).toMatchObject({ conflicts: [{ severity: 'blocking' }] });
  expect(await found.uninstall()).toEqual({ removed: ['KelvoriWeb.dll'], failed: [] });
  expect(await found.look()).toEqual({ 'City.exe': 'exe', 'winmm.dll': 'newer, from another mod' });
  await writeFiles(found.folder, { 'KelvoriWeb.dll': 'left by a lost ledger' });
  await expect(found.uninstall()).rejects.toThrow(/Install the mod once more, then remove it/);
});
