import { join } from 'node:path';
import { beforeEach, expect, test } from 'vitest';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { settled, virtualClock } from '#shared/testing/virtual-clock.ts';
import type { RunningProcess } from '../diagnose/process-scan.ts';
import type { EngineHandler } from '../engine-handler.ts';
import { EpicAntiCheatUnsupportedError, InstallPathNotWritableError } from '../find/install-errors.ts';
import { invalidateDetectCache } from '../find/resolve-install.ts';
import { testEngineHost } from '../testing/engine-host.ts';
import { createGameOpsLock } from './game-ops-lock.ts';
import { createMaintenance } from './maintenance.ts';
import type { DesktopEvent } from './reports.ts';

const game = {
  id: 'game-inseln',
  name: 'Inseln',
  engine: 'test',
  modFileUrl: 'https://mods.example/object/public/mods/inseln.zip',
} as CatalogGame;

beforeEach(() => invalidateDetectCache());

/** The operations of one installed game, with a fake engine handler. */
async function workshop(operations: Partial<EngineHandler>) {
  const { game: folder, host } = await testEngineHost();
  const clock = virtualClock(0);
  const events: DesktopEvent[] = [];
  const downloads: string[] = [];
  const running: RunningProcess[] = [];
  const handler: EngineHandler = {
    detect: async () => [{ gameId: game.id, path: folder, label: 'Steam', details: [] }],
    ...operations,
  };
  const maintenance = createMaintenance({
    catalogue: { getCatalogGame: async (id) => (id === game.id ? game : null) },
    findHandler: (engine) => (engine === 'test' ? handler : null),
    withGameOpsLock: createGameOpsLock(clock).withGameOpsLock,
    windows: { listRunningProcesses: async () => running },
    reports: { event: (event) => events.push(event), modDownload: (_, source) => downloads.push(source) },
    log: () => {},
  });
  return { ...maintenance, folder, host, clock, events, downloads, running };
}

const installed = { success: true as const, filesWritten: 3 };

test('a mod is installed only into a game that is there, ready and not running', async () => {
  const installs: string[] = [];
  let runtimePresent = false;
  const { installMod, uninstallMod, folder, running, downloads } = await workshop({
    sharedRuntimeFor: () => 'ue4ss',
    ensureRuntime: async () => {},
    inspect: async () => ({ installed: false, runtimePresent, runtimeManagedByUs: true }),
    async installMod(path) {
      installs.push(path);
      return installed;
    },
  });
  running.push({ path: join(folder, 'game.exe').toLowerCase(), started: 1 });
  expect(await installMod('game-other')).toMatchObject({ code: 'NO_GAME' });
  expect(await uninstallMod(game.id)).toMatchObject({
    code: 'NO_HANDLER',
    message: "No uninstaller for engine 'test'",
  });
  expect(await installMod(game.id)).toMatchObject({ code: 'RUNTIME_UPDATE_REQUIRED' });
  runtimePresent = true;
  expect(await installMod(game.id)).toMatchObject({ code: 'GAME_RUNNING' });
  running.pop();
  expect(installs).toEqual([]);
  expect(await installMod(game.id)).toEqual({ ok: true, data: { success: true } });
  expect(installs).toEqual([folder]);
  expect(downloads).toEqual(['steam']);
});

test.each([
  [new EpicAntiCheatUnsupportedError('Inseln'), 'EPIC_ANTICHEAT_UNSUPPORTED', /^The Epic Games version/],
  [new InstallPathNotWritableError('cancelled'), 'INSTALL_PATH_WRITE_CANCELLED', /^Administrator/],
  [new Error('The disk is full'), 'MOD_INSTALL_ERROR', /^Error: The disk is full$/],
])('%s reaches the streamer as %s', async (error, code, message) => {
  const { installMod, events } = await workshop({ installMod: () => Promise.reject(error) });
  expect(await installMod(game.id)).toMatchObject({ code, message: expect.stringMatching(message) });
  expect(events).toHaveLength(error instanceof EpicAntiCheatUnsupportedError ? 1 : 0);
});

test('an operation that stalls is answered at its deadline, and the next one follows its roll-back', async () => {
  const order: string[] = [];
  const { installMod, uninstallMod, clock } = await workshop({
    installMod: (_, __, signal) =>
      new Promise((_resolve, reject) => {
        signal.addEventListener('abort', () => {
          clock.after(1000, () => {
            order.push('rolled back');
            reject(signal.reason);
          });
        });
      }),
    async uninstall() {
      order.push('uninstalled');
      return { removed: [], failed: ['a.dll', 'b.dll'] };
    },
  });
  const install = installMod(game.id);
  const uninstall = uninstallMod(game.id);
  // The folder is looked up on the real disk.
  for (let turn = 0; turn < 50; turn++) await settled();
  await clock.advance(10 * 60_000);
  expect(await install).toMatchObject({ code: 'GAME_OP_TIMEOUT' });
  expect(order).toEqual([]);
  await clock.advance(1000);
  expect(await uninstall).toMatchObject({
    code: 'PARTIAL_REMOVE',
    message: 'Could not remove: a.dll, b.dll. Close the game and try again.',
  });
  expect(order).toEqual(['rolled back', 'uninstalled']);
});

test('clean repair removes nothing while the new files cannot be had', async () => {
  const steps: string[] = [];
  const { cleanRepairMod, host } = await workshop({
    async deepClean() {
      steps.push('clean');
      return { removed: ['a.dll'], failed: [] };
    },
    async ensureRuntime() {
      steps.push('runtime');
    },
    async installMod() {
      steps.push('mod');
      return installed;
    },
  });
  const sign = host.signModDownloadUrl;
  host.signModDownloadUrl = () => Promise.reject(new Error("Couldn't reach Kelvori"));
  expect(await cleanRepairMod(game.id)).toMatchObject({ code: 'CLEAN_REPAIR_ERROR' });
  expect(steps).toEqual([]);
  host.signModDownloadUrl = sign;
  expect(await cleanRepairMod(game.id)).toMatchObject({ ok: true });
  expect(steps).toEqual(['clean', 'runtime', 'mod']);
});
