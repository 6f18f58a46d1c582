import { expect, test, vi } from 'vitest';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import { afterEachKill } from '../testing/killed-at.ts';
import { testServers } from '../testing/test-servers.ts';

const disk = await vi.hoisted(async () => (await import('#node/testing/watched-disk.ts')).watchedDisk());
vi.mock('node:fs/promises', async (real) => disk.watch(await real<object>(), ['rename', 'rm', 'mkdir']));

const WORLD = { 'arena/level.dat': 'mine', 'arena_nether/r.mca': 'nether', 'arena_the_end/r.mca': 'end' };

test.each([
  ['resetWorld', undefined, {}],
  ['reinstallMap', { hasMap: true, levelName: 'arena' }, { 'arena/kvr-map': '', 'arena/level.dat': 'map' }],
] as const)('a server that starts after a killed %s finds a whole world', async (operation, pack, after) => {
  const servers = await testServers({ g1: { pack } });
  const folder = servers.folderOf('g1');
  await writeFiles(folder, {
    ...WORLD,
    'kvr-map-original/level.dat': 'map',
    'server.properties': 'level-name=arena\n',
  });
  await afterEachKill(
    servers,
    disk,
    () => servers.manager[operation]('g1'),
    async (manager) => {
      await manager.startServer('g1');
      const arena = Object.entries(await filesBelow(folder)).filter(([name]) => name.startsWith('arena'));
      expect([WORLD, after]).toContainEqual(Object.fromEntries(arena));
    },
  );
});
