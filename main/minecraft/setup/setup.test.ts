/*
 * Runs setups through the real manager against temporary folders and served test responses, and
 * looks at the outcome in the stored config and the files on disk. The server helper prepares one
 * game, g1, with a world and properties, and its setUp resolves when the listener reports a run as
 * done, as the manager's own answer comes earlier. The last tests call createSetupRuns directly,
 * with a virtual clock, to check error texts and the countdown. Call serve before a setup, because
 * it decides which downloads exist.
 */
import { readdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { expect, test, vi } from 'vitest';
import { withArchive } from '#node/archive.ts';
import { makeZip } from '#node/testing/make-zip.ts';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import type { McSetupInput } from '#shared/channels/minecraft.ts';
import type { McSetupProgress } from '#shared/minecraft/server.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import type { McSetupGame } from '../setup-game.ts';
import type { StoredServerConfig } from '../store.ts';
import { testServers } from '../testing/test-servers.ts';
import { paperBuild, serve } from '../testing/test-sources.ts';
import { createSetupRuns } from './runs.ts';

/**
 * With map false the run has five steps. The missing modFileUrl makes the plugin step end as
 * skipped.
 */
const GAME = { id: 'g1', name: 'Skyfall', serverVersion: '1.22', map: false };
/**
 * The empty hangar result stands for a Minecraft version that the Via plugins don't list yet.
 */
const SOURCES = {
  '/builds': [paperBuild(5, '1.22')],
  '/versions/1.22': { version: { java: { version: { minimum: 21 } } } },
  'files.example/paper': 'paper',
  hangar: { result: [] },
};

/**
 * The facts are laid over a record whose JAR the application manages, so a setup may delete the
 * old JAR.
 */
async function server(facts: Partial<StoredServerConfig>) {
  const servers = await testServers({ g1: { paperJarManaged: true, ...facts } });
  const { manager, folderOf } = servers;
  // The port 1 and the limit 7 show which properties a setup overwrites and which it keeps.
  await writeFiles(folderOf('g1'), {
    'world/level.dat': 'mine',
    'server.properties': 'max-players=7\nserver-port=1\n',
  });
  const setUp = (input: Partial<McSetupInput> = {}, game: McSetupGame = GAME) =>
    new Promise<McSetupProgress>((resolve) => {
      // Registered before the setup starts, so that no report is missed. Each call replaces the
      // listener of the one before.
      manager.setSetupProgressListener((progress) => progress.done && resolve(progress));
      void manager.setupServerV2({ gameId: 'g1', java: { kind: 'system' }, ...input }, game);
    });
  return {
    ...servers,
    setUp,
    config: () => manager.getServerConfig('g1'),
    files: () => filesBelow(folderOf('g1')),
  };
}

test('a newer Minecraft comes after a backup, and is recorded only with its JAR', async () => {
  const { setUp, config, files } = await server({
    stack: 'v2',
    serverVersion: '1.21',
    rconPassword: 'kept',
    admin: { mode: 'off' },
  });
  // The same build with other content: the digest no longer matches, and the run fails in the
  // server step, before anything is recorded.
  serve({ ...SOURCES, 'files.example/paper': 'pap3r' });
  expect(await setUp()).toMatchObject({ error: { code: 'CHECKSUM_MISMATCH' } });
  // The version on record is still 1.21, so the next setup counts as an upgrade again and makes
  // its own backup.
  expect(config()).toMatchObject({ serverVersion: '1.21', serverJar: 'paper.jar' });

  serve(SOURCES);
  const { error, steps } = await setUp();
  // In order: java, server, plugin, via and serversDat. There is no map step for this game.
  expect([error, ...steps.map(({ state }) => state)]).toEqual([
    null,
    'done',
    'done',
    'skipped',
    'skipped',
    'skipped',
  ]);
  expect(config()).toMatchObject({
    serverVersion: '1.22',
    rconPassword: 'kept',
    admin: { mode: 'off' },
    maxPlayers: 7,
  });
  const after = await files();
  // One backup comes from the failed run and one from the successful run. The old paper.jar is
  // gone, since it was managed and the record names the new one.
  expect(Object.keys(after).filter((name) => /\.(jar|zip)$/.test(name))).toEqual([
    expect.stringMatching(/^backups/),
    expect.stringMatching(/^backups/),
    'paper-1.22-5.jar',
  ]);
  // Existing keys keep their place and the port changes from 1 to 25565; a key that was absent
  // goes to the end.
  expect(after['server.properties']).toContain('max-players=7\nserver-port=25565\nserver-ip=127.0.0.1\n');

  // Now the recorded version equals the target and the JAR verifies, so a repeat makes no backup
  // and changes no file.
  await setUp();
  expect(await files()).toEqual(after);
});

// The numbers matter: compared as plain text, 1.22.10 would sort before 1.22.9 and the server
// would be taken back.
test('a server is set up again with its own Minecraft when the catalogue has gone back to an older one', async () => {
  const { setUp, config } = await server({ stack: 'v2', serverVersion: '1.22.10' });
  serve({ ...SOURCES, '/builds': [paperBuild(5, '1.22.10')] });
  expect(await setUp({}, { ...GAME, serverVersion: '1.22.9' })).toMatchObject({ error: null });
  expect(config()).toMatchObject({ serverVersion: '1.22.10', serverJar: 'paper-1.22.10-5.jar' });
});

/** Serves a game mode whose map has this name. */
async function mapGame(levelName?: string): Promise<McSetupGame> {
  // JSON.stringify drops levelName when it is undefined, so the pack then names no level of its
  // own.
  const archive = await makeZip([
    { name: 'kvr-pack.json', content: JSON.stringify({ format: 1, mapVersion: 3, levelName }) },
    { name: 'plugins/Game.jar', content: 'plugin' },
    { name: 'kvr-map/level.dat', content: 'map' },
  ]);
  serve({ ...SOURCES, 'game.zip': () => new Response(new Uint8Array(archive)) });
  return { ...GAME, map: true, modFileUrl: 'https://files.example/game.zip' };
}

test("the game's map replaces an earlier world, which is backed up first, and is kept once it was played", async () => {
  const { setUp, manager, files, folderOf } = await server({ stack: 'v2', serverVersion: '1.22' });
  const game = await mapGame();
  // Reads the disk anew at each call, as the same file is compared before and after several
  // setups.
  const world = async () => (await files())['world/level.dat'];

  expect(await setUp({}, game)).toMatchObject({ error: null });
  expect(await world()).toBe('map');
  // The version doesn't change here, so the backup is the one that placeMap makes before it
  // replaces the world.
  const [backup = ''] = await readdir(join(folderOf('g1'), 'backups'));
  const saved = await withArchive(
    join(folderOf('g1'), 'backups', backup),
    async ([file]) => file && text(file.read()),
  );
  expect(saved).toBe('mine');

  // Stands for a player's progress: had the map been placed again, the content would be "map".
  await writeFiles(folderOf('g1'), { 'world/level.dat': 'played' });
  await setUp({}, game);
  await manager.removeServer('g1', true);
  // After the removal the setup has to recognise the world from the folder itself, and is told the
  // folder by targetDir.
  await setUp({ targetDir: folderOf('g1') }, game);
  expect(await world()).toBe('played');
});

type Server = Awaited<ReturnType<typeof server>>;
// Each row holds the level name, a description for the title, and what happens to the server
// between the unmarked map and the next setup.
test.each<[string, string, (server: Server, game: McSetupGame) => Promise<unknown>]>([
  ['world', 'a removal', ({ manager }) => manager.removeServer('g1', true)],
  ['world', 'a move', ({ setUp, folderOf }, game) => setUp({ targetDir: folderOf('new') }, game)],
  [
    'world',
    'a level that was never generated',
    ({ folderOf }) => writeFiles(folderOf('g1'), { 'server.properties': 'level-name=new\n' }),
  ],
  [
    'arena',
    'a removal by an earlier version',
    async ({ manager, folderOf }) => {
      await manager.removeServer('g1', false);
      // Takes away what would identify the copy, so that just the name "arena", which isn't the
      // usual one, tells that this is the map.
      await rm(join(folderOf('g1'), 'arena', 'kvr-map'));
    },
  ],
])('a map in "%s" that was placed without a mark outlives %s', async (levelName, _, change) => {
  // A recorded map version without a mark in the world: the state of a server whose map was placed
  // before copies were marked.
  const servers = await server({
    stack: 'v2',
    serverVersion: '1.22',
    installedMapVersion: 2,
    pack: { hasMap: true, mapVersion: 2, levelName },
  });
  const folder = servers.folderOf('g1');
  const game = await mapGame(levelName);
  await writeFiles(folder, {
    [`${levelName}/level.dat`]: 'played',
    'server.properties': `level-name=${levelName}\n`,
  });
  await change(servers, game);
  // Names the first folder again, which for the row with the move means moving back.
  const { steps } = await servers.setUp({ targetDir: folder }, game);
  expect(steps.find(({ key }) => key === 'map')).toMatchObject({ detail: 'Kept your existing world' });
  // In the row with level-name=new the setup must also switch back to the map's level, as no world
  // called "new" exists.
  expect(await servers.files()).toMatchObject({
    [`${levelName}/level.dat`]: 'played',
    'server.properties': expect.stringContaining(`level-name=${levelName}\n`),
  });
});

test("a JAR that the streamer has put in the place of the application's stays", async () => {
  const { setUp, manager, files, folderOf } = await server({ stack: 'v2', serverVersion: '1.22' });
  const theirs = { 'paper-1.22-5.jar': 'their build', 'paper-1.22-6.jar': 'their newer build' };
  // The outer entries() adds the index, so the first round serves build 5 and the second build 6.
  // Each JAR is overwritten after its setup, and no longer matches the recorded hash.
  for (const [number, [name, content]] of Object.entries(theirs).entries()) {
    serve({ ...SOURCES, '/builds': [paperBuild(5 + number, '1.22')] });
    expect(await setUp()).toMatchObject({ error: null });
    await writeFiles(folderOf('g1'), { [name]: content });
  }
  // By now the first JAR has survived an upgrade, and the second must survive the removal.
  await manager.removeServer('g1', true);
  expect(await files()).toMatchObject(theirs);
});

test('a setup in another folder carries no facts about the old one, and leaves it whole', async () => {
  // The first facts describe files in the old folder and must be reset; ramGb is a choice and must
  // carry over.
  const facts = {
    stack: 'v2',
    pluginInstalled: true,
    pluginFiles: ['plugins/a.jar'],
    adminAssigned: true,
    ramGb: 6,
  } satisfies Partial<StoredServerConfig>;
  const { setUp, config, files, folderOf } = await server(facts);
  const before = await files();
  serve(SOURCES);
  await setUp({ targetDir: folderOf('new') });
  // The input doesn't accept the EULA, so true comes from the acceptance on the earlier record.
  expect(config()).toMatchObject({
    pluginInstalled: false,
    pluginFiles: [],
    adminAssigned: false,
    ramGb: 6,
    eulaAccepted: true,
  });
  expect(await files()).toEqual(before);
});

test('a setup in another folder that fails leaves the server in use where it was', async () => {
  const { setUp, config, folderOf, start } = await server({ stack: 'v2', rconPassword: 'kept' });
  const before = config();
  // With nothing served the run fails at the Paper version, before the server step could store the
  // new folder.
  serve({});
  expect(await setUp({ targetDir: folderOf('new') })).toMatchObject({ error: { code: 'NOT_FOUND' } });
  expect(config()).toEqual(before);
  // Starting the server shows that the old folder is still usable, beyond an unchanged record.
  await start('g1');
});

test('two setups at once make one run for one game, and never share a folder', async () => {
  const { manager, folderOf } = await testServers({});
  serve({});
  const ended = new Promise((resolve) =>
    manager.setSetupProgressListener(({ done }) => done && resolve(null)),
  );
  const setUp = (id: string) =>
    manager.setupServerV2({ gameId: id, targetDir: folderOf('one') }, { ...GAME, id });
  // The second g1 joins the first one's run. The call for g2 finds the folder claimed, though no
  // setup has finished yet.
  expect(await Promise.all(['g1', 'g1', 'g2'].map(setUp))).toMatchObject([
    { ok: true },
    { ok: true },
    { code: 'FOLDER_IN_USE' },
  ]);
  // Waits for the background run, so that it doesn't go on after the test.
  await ended;
});

test('the older setup keeps nothing that differs from its pinned digest', async () => {
  const { manager, folderOf, machine } = await testServers({});
  // Right names with wrong content, so that nothing but the digest can refuse them.
  serve({ 'paper-1.21-130.jar': 'evil', 'bellsoft-jdk21.0.10+10-linux-amd64.tar.gz': 'evil' });
  const answers = [
    await manager.setupNewServer({
      gameId: 'g1',
      targetDir: folderOf('g1'),
      ramGb: 4,
      maxPlayers: 2,
      acceptEula: true,
    }),
    await manager.installJava(),
  ];
  expect(answers).toMatchObject(Array(2).fill({ code: 'CHECKSUM_MISMATCH' }));
  // Looks through the whole home folder, so a rejected download left in a cache or under a
  // temporary name would show up too.
  expect(Object.values(await filesBelow(machine.home))).not.toContain('evil');
});

test("the older setup keeps a present server's settings, and its JAR at a removal", async () => {
  const { manager, folderOf } = await testServers({});
  const targetDir = folderOf('g1');
  await writeFiles(targetDir, {
    'paper-1.21-130.jar': 'theirs',
    'server.properties': 'level-name=arena\nmax-players=9\n',
  });
  // maxPlayers 2 is an explicit choice and replaces the 9 in the file, while level-name has no
  // counterpart in the input and stays.
  await manager.setupNewServer({ gameId: 'g1', targetDir, ramGb: 4, maxPlayers: 2, acceptEula: false });
  expect(await manager.removeServer('g1', true)).toMatchObject({ data: { filesDeleted: false } });
  expect(await filesBelow(targetDir)).toMatchObject({
    'paper-1.21-130.jar': 'theirs',
    'server.properties': 'level-name=arena\nmax-players=2\nserver-ip=127.0.0.1\nmotd=g1 \\u00b7 Kelvori\n',
  });
});

test.each([
  ['server-ip=127.0.0.1', undefined],
  ['server-ip=', { mode: 'off' }],
])('an adopted server with %s gets the admin %j', async (line, admin) => {
  const { manager, folderOf, chooseFiles } = await testServers({});
  // The commented line must not count as acceptance; the effective value is false.
  await writeFiles(folderOf('g1'), {
    'server.properties': `${line}\nmax-players=20`,
    'eula.txt': '#eula=true\neula=false',
  });
  chooseFiles.mockResolvedValue([join(folderOf('g1'), 'mine.jar')]);
  expect(await manager.browseForServer('g1')).toMatchObject({
    data: { admin, maxPlayers: 20, eulaAccepted: false },
  });
});

test.each([
  ['ENOSPC', { code: 'DISK_FULL', message: 'The disk is full. Free some space and try again.' }],
  ['ENOENT', { code: 'NOT_WRITABLE', message: '/srv/mc is missing, or protected against changes.' }],
])('a run that the disk refuses with %s says so in plain words', async (code, error) => {
  const runs = createSetupRuns(virtualClock(), () => {});
  // The rejection carries code and path like an error from node:fs, which is what the plain
  // message is made from.
  runs.launch(GAME, 'setup', () => Promise.reject(Object.assign(new Error(code), { code, path: '/srv/mc' })));
  // launch returns before the rejection is handled, so the error appears a little later.
  await vi.waitFor(() => expect(runs.getSetupProgress('g1')?.error).toEqual(error));
});

test('a run counts down while a host is busy, and a failure marks the active step', async () => {
  const clock = virtualClock();
  const runs = createSetupRuns(clock, () => {});
  const seconds: (number | undefined)[] = [];
  runs.setSetupProgressListener(({ steps }) => seconds.push(steps[0]?.busyRetryInSeconds));
  const first = runs.launch(GAME, 'setup', async (reporter) => {
    reporter.active('java');
    reporter.waiting('java', 2500);
    // Keeps the work pending well past the wait of 2500 ms, to show that the countdown stops by
    // itself.
    await new Promise<void>((resolve) => clock.after(9000, resolve));
    throw new Error('No luck');
  });
  await clock.advance(9000);
  // The returned progress is a copy from before the work began, so the step still reads as
  // waiting.
  expect(first.steps[0]).toEqual({ key: 'java', state: 'waiting' });
  // The launch and the active step report no wait. Then come 3, 2 and 1 at 0, 1000 and 2000 ms,
  // nothing at 3000, and the failure at 9000 clears the field.
  expect(seconds).toEqual([undefined, undefined, 3, 2, 1, undefined]);
  expect(runs.getSetupProgress('g1')?.steps[0]).toMatchObject({ state: 'error', detail: 'No luck' });
});
