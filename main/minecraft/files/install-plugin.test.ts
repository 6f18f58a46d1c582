/*
 * Tests the installation of game modes through the server manager, with `fetch` replaced by a
 * prepared answer. `server` sets up one server and an `install` that zips the given files, and
 * several tests then compare the folder's whole content, so a leftover shows as clearly as a loss.
 * They cover updates, failed updates, kills on the way, a settings change meanwhile, overlays and
 * single JARs.
 */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import { makeZip } from '#node/testing/make-zip.ts';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import { afterEachKill } from '../testing/killed-at.ts';
import { testServers } from '../testing/test-servers.ts';

/**
 * `vi.mock` is moved above the imports, so the watcher that it uses has to be made in a hoisted
 * block as well.
 */
const disk = await vi.hoisted(async () => (await import('#node/testing/watched-disk.ts')).watchedDisk());
vi.mock('node:fs/promises', async (real) => disk.watch(await real<object>(), ['rename', 'rm']));

afterEach(() => void vi.unstubAllGlobals());

const pack = (files: Record<string, string>, manifest: object = {}) => ({
  'kvr-pack.json': JSON.stringify({ format: 1, ...manifest }),
  ...files,
});
/**
 * Between the two packs the JAR changes its name, the config keeps its path, and 'old.mca' drops
 * out of the map.
 */
const FIRST = pack(
  {
    'plugins/Game-1.jar': 'one',
    'plugins/Game/config.yml': 'default',
    'kvr-map/level.dat': 'map',
    'kvr-map/old.mca': '',
  },
  { mapVersion: 1 },
);
const SECOND = pack(
  { 'plugins/Game-2.jar': 'two', 'plugins/Game/config.yml': 'new default', 'kvr-map/level.dat': 'new map' },
  { mapVersion: 2, properties: { pvp: false } },
);

async function server() {
  const servers = await testServers({ g1: {} });
  // The default address has an upper-case ending and a query, so these installs also check that
  // the archive is recognised by its path, in any case.
  async function install(
    modVersion: string,
    content: Record<string, string> | Response,
    modFileUrl = 'https://files.example/game.ZIP?a=1',
  ) {
    const files = Object.entries(content).map(([name, content]) => ({ name, content }));
    // A `Response` is served as it is, which lets a test answer with an error, a redirect or a
    // body that is no archive.
    const answer = content instanceof Response ? content : new Response(new Uint8Array(await makeZip(files)));
    vi.stubGlobal('fetch', async () => answer);
    return servers.manager.installPlugin({
      id: 'g1',
      name: 'Skyfall',
      serverVersion: '1.21',
      map: false,
      modFileUrl,
      modVersion,
    });
  }
  const folder = servers.folderOf('g1');
  return { ...servers, install, folder, files: () => filesBelow(folder) };
}

test('an update exchanges plugin and map, and keeps a copy of what the streamer edited', async () => {
  const { install, folder, files } = await server();
  await install('1', FIRST);
  await writeFiles(folder, { 'plugins/Game/config.yml': 'edited' });
  expect(await install('2', SECOND)).toMatchObject({
    data: {
      pluginVersion: '2',
      pluginFiles: ['plugins/Game-2.jar', 'plugins/Game/config.yml'],
      pack: { mapVersion: 2 },
    },
  });
  // The pack's 'kvr-map' ends up as 'kvr-map-original', without the first pack's 'old.mca'. The
  // edited config has moved to a dated folder, and the new default is in its place.
  expect(await files()).toEqual({
    '.kvr-conflict-backups/2026-03-02T18-00-00-000Z/plugins/Game/config.yml': 'edited',
    'kvr-map-original/level.dat': 'new map',
    'paper.jar': 'server',
    'plugins/Game-2.jar': 'two',
    'plugins/Game/config.yml': 'new default',
    'server.properties': 'pvp=false\n',
  });
});

test.each([
  ['DOWNLOAD_FAILED', () => new Response('', { status: 500 })],
  ['INSECURE_URL', () => Response.redirect('http://files.example/game.zip')],
  ['INVALID_PACK', () => new Response('no archive')],
  ['INVALID_PACK', () => ({ ...SECOND, 'kvr-pack.json': '{' })],
  ['INSTALL_FAILED', () => ({ ...SECOND, 'plugins/Theirs': 'a folder is in its place' })],
])('an update that fails with %s changes nothing', async (code, content) => {
  const { install, folder, files, reopen } = await server();
  await install('1', FIRST);
  // This folder isn't the plugin's. The last row brings a file of the same path, which can't be
  // put there.
  await writeFiles(folder, { 'plugins/Theirs/config.yml': 'theirs' });
  const before = await files();
  expect(await install('2', content())).toMatchObject({ code });
  expect(await files()).toEqual(before);
  expect(reopen().getServerConfig('g1')?.pluginVersion).toBe('1');
});

test('after a kill at any moment of an update, the next start finds the plugin that the record names', async () => {
  const servers = await server();
  const { install, files } = servers;
  await install('1', FIRST);
  // A kill may fall before or after the record changes. Either version is right as long as the
  // files match it, so each version's files are kept for comparison.
  const versions = new Map([['1', await files()]]);
  async function update(): Promise<void> {
    await install('2', SECOND);
    versions.set('2', await files());
  }
  await afterEachKill(servers, disk, update, async (manager) => {
    // The start puts a half-done exchange in order; until then the folder may match neither
    // version.
    await manager.startServer('g1');
    expect(await files()).toEqual(versions.get(manager.getServerConfig('g1')?.pluginVersion ?? ''));
  });
});

test('a setting that the streamer changes during an update is kept', async () => {
  const { install, manager, folder, files } = await server();
  let change: Promise<unknown> | undefined;
  // The server has no 'plugins' folder at first, so its presence shows that the exchange is under
  // way. `??=` starts the settings change once, however many disk changes follow.
  disk.afterChange = () => {
    if (existsSync(join(folder, 'plugins'))) change ??= manager.updateServerConfig('g1', { maxPlayers: 9 });
  };
  // The watcher is shared by the tests, so the hook has to come off even when the install fails.
  await install('2', SECOND).finally(() => {
    disk.afterChange = () => {};
  });
  await change;
  expect(await files()).toMatchObject({ 'server.properties': 'max-players=9\npvp=false\n' });
});

test('an overlay neither writes into a world nor takes one away, and leaves the settings', async () => {
  const { install, folder, files, manager } = await server();
  await install('1', { 'arena/level.dat': 'brought', 'arena/r.mca': 'brought', 'plugins/Game.jar': 'one' });
  await writeFiles(folder, { 'arena/level.dat': 'played' });
  // The settings must be recognised despite the './' and the capitals, and the server's own JAR
  // must not be replaced.
  await install('2', {
    'arena/level.dat': 'new',
    './Server.Properties': 'x',
    'paper.jar': 'x',
    'plugins/Game.jar': 'two',
  });
  // 'r.mca' is missing from the second overlay but stays, because it lies in a world.
  const kept = { 'arena/level.dat': 'played', 'arena/r.mca': 'brought', 'paper.jar': 'server' };
  expect(await files()).toEqual({ ...kept, 'plugins/Game.jar': 'two' });
  await manager.removeServer('g1', true);
  expect(await files()).toEqual({ ...kept, 'plugins/': '' });
});

// The name is decoded and the query ignored. A version in the name wins over the given '7.0',
// which serves only when there is none; '%3A' decodes to a colon, which is refused.
test.each([
  [
    'My%20Game-1.4.2.jar?token=a/b',
    { data: { pluginFiles: ['plugins/My Game-1.4.2.jar'], pluginVersion: '1.4.2' } },
  ],
  ['Game.jar', { data: { pluginVersion: '7.0' } }],
  ['a%3Ab.jar', { code: 'INVALID_FILENAME' }],
])('a single JAR at %s', async (path, answer) => {
  const { install } = await server();
  expect(await install('7.0', new Response('jar'), `https://files.example/${path}`)).toMatchObject(answer);
});
