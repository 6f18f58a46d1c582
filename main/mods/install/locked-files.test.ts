import { join } from 'node:path';
import { Readable } from 'node:stream';
import { beforeAll, expect, test, vi } from 'vitest';
import { makeZip } from '#node/testing/make-zip.ts';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { getInstallPath } from '../ledger/ledgers.ts';
import { testEngineHost } from '../testing/engine-host.ts';
import { runFootprintedInstall } from './footprinted-install.ts';
import { uninstallFootprint } from './uninstall-footprint.ts';

/** How often a change of each file still fails. */
const locked = vi.hoisted(() => new Map<string, number>());

/** Fails like Windows while a running game or a virus scanner locks a file. */
vi.mock('node:fs/promises', async (original) => {
  const real = await original<typeof import('node:fs/promises')>();
  const unlessLocked =
    <A extends string[], T>(change: (...args: A) => Promise<T>) =>
    async (...args: A) => {
      const held = args.find((path) => locked.get(path));
      if (held === undefined) return change(...args);
      locked.set(held, (locked.get(held) ?? 0) - 1);
      throw Object.assign(new Error(`EBUSY: ${args}`), { code: 'EBUSY' });
    };
  return { ...real, rename: unlessLocked(real.rename), unlink: unlessLocked(real.unlink) };
});

/** Those that cannot even be read. */
const closed = vi.hoisted(() => new Set<string>());

vi.mock('node:fs', async (original) => {
  const real = await original<typeof import('node:fs')>();
  const fail = (path: string) =>
    new Readable({
      construct: (done) => done(Object.assign(new Error(`EBUSY: ${path}`), { code: 'EBUSY' })),
    });
  return {
    ...real,
    createReadStream: (path: string) => (closed.has(path) ? fail(path) : real.createReadStream(path)),
  };
});

beforeAll(() => {
  const later = globalThis.setTimeout;
  vi.spyOn(globalThis, 'setTimeout').mockImplementation(((run: () => void, ms: number) =>
    later(run, ms > 10_000 ? ms : 0)) as never);
});

const MOD = 'https://files.example/mod.zip';
const game = { id: 'reef', modFileUrl: MOD } as CatalogGame;

test('a file in use stops an update, and outlives an uninstall only until it is free', async () => {
  const host = await testEngineHost();
  const { signal } = new AbortController();
  const common = { installPath: host.game, signal };
  const install = async (version: string) => {
    const names = ['a.dll', 'b.dll', 'c.dll'];
    host.serve(MOD, await makeZip(names.map((name) => ({ name, content: version }))));
    return runFootprintedInstall({ ...common, game, isExclusive: () => false });
  };
  const uninstall = () => uninstallFootprint({ ...common, gameId: game.id, isPresent: async () => false });

  await install('1');
  const before = await filesBelow(host.game);
  locked.set(join(host.game, 'b.dll'), Number.POSITIVE_INFINITY);
  await expect(install('2')).rejects.toThrow(
    "Couldn't write b.dll. Close the game and everything else that uses its folder, then try again.",
  );
  expect(await filesBelow(host.game)).toEqual(before);

  expect(await uninstall()).toEqual({ removed: ['a.dll', 'c.dll'], failed: ['b.dll'] });
  expect(getInstallPath(game.id)).toBe(host.game);
  locked.clear();
  expect(await uninstall()).toEqual({ removed: ['b.dll'], failed: [] });
  expect([getInstallPath(game.id), await filesBelow(host.game)]).toEqual([null, {}]);
});

test('files that a virus scanner still reads are installed a moment later', async () => {
  const host = await testEngineHost();
  host.serve(MOD, await makeZip([{ name: 'a.dll', content: '1' }]));
  locked.set(join(host.game, 'a.dll.kvr-new'), 3);
  const { signal } = new AbortController();
  await runFootprintedInstall({ installPath: host.game, game, isExclusive: () => false, signal });
  expect(await filesBelow(host.game)).toEqual({ 'a.dll': '1' });
});

test('a file that cannot be read stops an install, and nothing else', async () => {
  const host = await testEngineHost();
  await writeFiles(host.game, { 'a.dll': 'own' });
  host.serve(MOD, await makeZip([{ name: 'a.dll', content: '1' }]));
  closed.add(join(host.game, 'a.dll'));
  const { signal } = new AbortController();
  await expect(
    runFootprintedInstall({ installPath: host.game, game, isExclusive: () => false, signal }),
  ).rejects.toThrow("Couldn't write a.dll");
  expect(await filesBelow(host.game)).toEqual({ 'a.dll': 'own' });
});
