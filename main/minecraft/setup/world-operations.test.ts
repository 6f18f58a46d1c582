import { symlink, utimes } from 'node:fs/promises';
import { join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import { withArchive } from '#node/archive.ts';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import type { IpcResult } from '#shared/result.ts';
import type { StoredServerConfig } from '../store.ts';
import { testServers } from '../testing/test-servers.ts';

const failing = vi.hoisted(() => ({ path: '', code: '' }));
vi.mock('node:fs/promises', async (original) => {
  const real = await original<typeof import('node:fs/promises')>();
  const rename: typeof real.rename = (from, to) =>
    failing.path && String(from).endsWith(failing.path)
      ? Promise.reject(Object.assign(new Error('EIO'), { code: failing.code }))
      : real.rename(from, to);
  return { ...real, rename };
});
afterEach(() => {
  Object.assign(failing, { path: '', code: '' });
  vi.unstubAllGlobals();
});

const WORLD = { 'arena/level.dat': 'mine', 'arena_nether/r.mca': 'nether' };
const WITH_MAP = { pack: { hasMap: true, mapVersion: 2, levelName: 'arena' }, dismissedMapVersion: 2 };

async function server(level: string, facts: Partial<StoredServerConfig> = {}) {
  const { manager, folderOf } = await testServers({ g1: facts });
  const folder = folderOf('g1');
  await writeFiles(folder, {
    ...WORLD,
    'kvr-map-original/level.dat': 'map',
    'server.properties': `level-name=${level}\n`,
  });
  return { manager, folder, files: () => filesBelow(folder) };
}

const archived = (answer: IpcResult<{ backupPath: string | null }>) =>
  withArchive((answer.ok && answer.data.backupPath) || '', async (files) =>
    files.map(({ name }) => name).sort(),
  );

test('a reset backs up the world in use and every "world" folder, deletes the first, and excludes everything else', async () => {
  const { manager, folder, files } = await server('arena');
  await writeFiles(folder, {
    'world2/level.dat': 'other',
    'backups/2026-01-01T00-00-00-000Z.zip.part': 'cut short',
  });
  const [reset, ...others] = await Promise.all([
    manager.resetWorld('g1'),
    manager.backupWorldNow('g1'),
    manager.startServer('g1'),
    manager.removeServer('g1', false),
  ]);
  expect(others).toMatchObject(Array(3).fill({ code: 'WORLD_BUSY' }));
  expect(await archived(reset)).toEqual([...Object.keys(WORLD), 'world2/level.dat']);
  expect(Object.keys(await files()).filter((name) => /arena|world2|\.part/.test(name))).toEqual([
    'world2/level.dat',
  ]);
  expect(await manager.backupWorldNow('g1')).toMatchObject({
    data: { backupPath: expect.stringMatching(/Z-2\.zip$/) },
  });
});

test('a world with a file from before 1970 is backed up, too', async () => {
  const { manager, folder } = await server('arena');
  const longAgo = new Date('1960-01-01');
  await utimes(join(folder, 'arena/level.dat'), longAgo, longAgo);
  expect(await archived(await manager.backupWorldNow('g1'))).toEqual(Object.keys(WORLD));
});

test.each(["Dragon's Den", 'Überwelt', 'My World (2)'])('a reset takes the level %s', async (level) => {
  const { manager, folder, files } = await server(level);
  await writeFiles(folder, { [`${level}/level.dat`]: 'mine' });
  expect(await archived(await manager.resetWorld('g1'))).toEqual([`${level}/level.dat`]);
  expect(Object.keys(await files()).filter((name) => name.includes(level))).toEqual([]);
});

test.each(['PLUGIN~1', 'plugins', '..', 'worlds/main'])('a reset refuses the level %s', async (level) => {
  const { manager, files } = await server(level);
  const before = await files();
  expect(await manager.resetWorld('g1')).toMatchObject({
    message: `Refusing to delete an unsafe world folder: ${level}`,
  });
  expect(await files()).toEqual(before);
});

test('a world that another program holds is named', async () => {
  const { manager, files } = await server('arena');
  Object.assign(failing, { path: 'arena', code: 'EPERM' });
  vi.stubGlobal('setTimeout', (retry: () => void) => setImmediate(retry));
  expect(await manager.resetWorld('g1')).toMatchObject({
    message: 'The world arena is in use. Close what uses it, then try again.',
  });
  expect(await files()).toMatchObject(WORLD);
});

test('a world that cannot be read to its end is not deleted', async () => {
  const { manager, folder, files } = await server('arena');
  await symlink(join(folder, 'unplugged'), join(folder, 'arena', 'region'), 'junction');
  expect(await manager.resetWorld('g1')).toMatchObject({ code: 'BACKUP_FAILED' });
  expect(await files()).toMatchObject(WORLD);
});

test.each(['.zip.part', 'arena', '.kvr-copying'])(
  'a map reinstall that fails at %s leaves the world',
  async (path) => {
    const { manager, files } = await server('arena', WITH_MAP);
    failing.path = path;
    expect(await manager.reinstallMap('g1')).toMatchObject({ ok: false });
    expect(await files()).toMatchObject(WORLD);

    failing.path = '';
    expect(await archived(await manager.reinstallMap('g1'))).toEqual(Object.keys(WORLD));
    expect(Object.entries(await files()).filter(([name]) => name.includes('arena'))).toEqual([
      ['arena/kvr-map', ''],
      ['arena/level.dat', 'map'],
    ]);
    expect(manager.getServerConfig('g1')).toMatchObject({
      installedMapVersion: 2,
      dismissedMapVersion: undefined,
    });
  },
);
