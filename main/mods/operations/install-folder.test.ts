import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { EngineHandler } from '../engine-handler.ts';
import { XboxLaunchUnsupportedError } from '../find/install-errors.ts';
import { invalidateDetectCache } from '../find/resolve-install.ts';
import { completeInstall, getInstall, setInstall } from '../ledger/ledgers.ts';
import { testEngineHost } from '../testing/engine-host.ts';
import { createGameSearch } from './find-game.ts';
import { createGameOpsLock } from './game-ops-lock.ts';
import { createInstallFolder } from './install-folder.ts';
import { createLaunchGame } from './launch-game.ts';
import type { DesktopEvent } from './reports.ts';

const game = { id: 'game-inseln', name: 'Inseln', engine: 'test', modVersion: '3' } as CatalogGame;

async function desk(operations: Partial<EngineHandler> = {}) {
  const host = await testEngineHost();
  invalidateDetectCache();
  const events: DesktopEvent[] = [];
  const handler: EngineHandler = {
    detect: async () => [{ gameId: game.id, path: host.game, label: 'Steam', details: [] }],
    inspect: async () => ({ installed: true, runtimePresent: true, runtimeManagedByUs: false }),
    ...operations,
  };
  const dependencies = {
    catalogue: { getCatalogGame: async () => game },
    findHandler: () => handler,
    withGameOpsLock: createGameOpsLock().withGameOpsLock,
    windows: { invalidateProcessScanCache: () => {} },
    reports: { event: (event: DesktopEvent) => void events.push(event), modDownload: () => {} },
  };
  const folder = async (name: string) => {
    await mkdir(join(host.root, name));
    return join(host.root, name);
  };
  return {
    ...host,
    folder,
    events,
    ...createInstallFolder(dependencies),
    ...createGameSearch({ ...dependencies, detectMinecraftInstalls: async () => [] }),
    launch: createLaunchGame(dependencies),
  };
}

test('a folder chosen by hand counts as current only where the mod really is', async () => {
  const { setInstallDir, checkSetup, host, folder } = await desk();
  const [former, next] = [await folder('former'), await folder('next')];
  setInstall(game.id, { path: former, sourceHash: 'hash' });
  completeInstall(former, game.id, []);
  const choose = (path: string | undefined) => {
    host.showOpenDialog = async () => ({ canceled: !path, filePaths: path ? [path] : [] });
    return setInstallDir(game.id, null);
  };
  expect(await choose(undefined)).toEqual({ ok: true, data: { path: null } });
  await choose(former);
  expect(getInstall(game.id)).toEqual({ path: former, sourceHash: 'hash' });
  await choose(next);
  expect(getInstall(game.id)).toEqual({ path: next, sourceHash: '' });
  expect(await checkSetup(game.id)).toMatchObject({
    data: { installPath: next, installSource: 'manual', installPathRecorded: true, hasMod: true },
  });
});

test('a folder that is not the game’s is refused and not recorded', async () => {
  let storeCopy = true;
  const { setInstallDir, game: path } = await desk({
    isUnsupportedStoreCopy: () => storeCopy,
    validateInstallPath: () => 'This is another game.',
  });
  expect(await setInstallDir(game.id, `${path}-else`)).toMatchObject({ code: 'INVALID_INSTALL' });
  expect(await setInstallDir(game.id, path)).toMatchObject({ code: 'STEAM_COPY_REQUIRED' });
  storeCopy = false;
  expect(await setInstallDir(game.id, path)).toMatchObject({ message: 'This is another game.' });
  expect(getInstall(game.id)).toBeNull();
});

test('the folder above the game’s only copy stands for that copy', async () => {
  const above = await desk({ validateInstallPath: () => 'Select the folder containing Inseln.exe.' });
  above.host.showOpenDialog = async () => ({ canceled: false, filePaths: [above.root] });
  expect(await above.setInstallDir(game.id)).toEqual({ ok: true, data: { path: above.game } });
  expect(getInstall(game.id)).toMatchObject({ path: above.game });
});

test('every launch is reported with its outcome', async () => {
  const launch = async (error?: Error) => {
    const desktop = await desk({
      launch: () => (error ? Promise.reject(error) : Promise.resolve({ success: true })),
    });
    const answer = await desktop.launch(game.id);
    return [answer.ok ? 'ok' : answer.message, desktop.events[0]?.props.code];
  };
  expect(await launch()).toEqual(['ok', null]);
  expect(await launch(new Error('No such program'))).toEqual(['No such program', 'LAUNCH_ERROR']);
  const xbox = new XboxLaunchUnsupportedError('Inseln');
  expect(await launch(xbox)).toEqual([xbox.message, 'XBOX_LAUNCH_UNSUPPORTED']);
});
