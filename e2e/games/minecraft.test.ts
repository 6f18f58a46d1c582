/*
 * Takes Minecraft servers through their whole life against a practice server: setup, gifts as
 * commands, switching, adopting a server that already exists, updates and removal. The desk drives
 * the application through ask, and order changes how the practice server behaves. What the server
 * was sent is read back with commandsOf, what the application believes with stateOf and the until
 * helpers. Failures are set up on the way, and each has to leave a state from which the next step
 * succeeds. The last test covers a hosted game, where commands go by way of the service.
 */
import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { read } from 'nbtify';
import { Rcon } from 'rcon-client';
import { describe, expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { readServerProperty } from '#main/minecraft/files/properties-file.ts';
import { RconClient } from '#main/minecraft/server/rcon-client.ts';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import { realClock } from '#shared/clock.ts';
import { chooseFiles } from '../harness/dialogs.ts';
import { BLOCKFOLK, HIGH_BRIDGES, namesInArchive, openMinecraftDesk } from '../harness/minecraft-desk.ts';

const succeeds = expect.objectContaining({ ok: true });
/**
 * Signal 0 is never delivered, it just asks whether the process exists, and kill throws if it
 * doesn't. A pid of null counts as not alive.
 */
const isAlive = (pid: number | null) => {
  try {
    return pid !== null && process.kill(pid, 0);
  } catch {
    return false;
  }
};

/** Against a client written elsewhere, so that ours and the practice server can't share a mistake. */
async function expectClientsToAgree(serverDir: string): Promise<void> {
  const host = '127.0.0.1';
  const port = Number(await readServerProperty(serverDir, 'rcon.port'));
  const password = (await readServerProperty(serverDir, 'rcon.password')) ?? '';
  // The wrong password comes first: a server that let everybody in would make the agreement below
  // worthless as a test of the login.
  await expect(Rcon.connect({ host, port, password: 'wrong' })).rejects.toThrow('Authentication failed');
  const [ours, theirs] = [new RconClient(realClock), await Rcon.connect({ host, port, password })];
  await ours.connect(host, port, password);
  // The second word has letters that take two bytes in UTF-8, so a length counted in characters
  // instead of bytes would show.
  for (const command of ['list', 'grüße']) expect(await ours.send(command)).toBe(await theirs.send(command));
  // A long answer has to arrive whole. A client that took the first packet for all of it would
  // come up short if the server splits it.
  expect((await ours.send('help')).split('\n')).toHaveLength(500);
  ours.close();
  await theirs.end();
}

// The practice server is a script, which can't be java.exe.
describe.skipIf(process.platform === 'win32')('a server on this machine', () => {
  test('is set up, starts with the stream, takes gifts in order, and is saved at a switch and at quitting', async () => {
    const desk = await openMinecraftDesk();
    const { app, control, home, port, ask, setUp, order, commandsOf, untilState, untilStatus, stateOf } =
      desk;
    await writeFiles(home, { '.minecraft/launcher_profiles.json': '{}' });

    // A busy source is waited for, a cut one fails the run, and the next try finishes.
    control.fault('/outside/paper/v1/*', { body: 'cut', times: 1 });
    control.fault('/outside/adoptium/files/*', { status: 503, retryAfter: 1, times: 1 });
    expect(await setUp(BLOCKFOLK)).toMatchObject({ error: { code: 'DOWNLOAD_FAILED' } });
    // The spaces around the name are meant to be there: further down the server has to receive "op
    // Mira", without them.
    const run = await setUp(BLOCKFOLK, { admin: { mode: 'username', username: ' Mira ' } });
    expect(run.steps.map(({ state }) => state)).toEqual(Array(6).fill('done'));
    const list = await read(await readFile(join(home, '.minecraft', 'servers.dat')));
    // The setup also puts the server in the game's own server list, which is a binary NBT file and
    // therefore read with a parser.
    expect(list.data).toEqual({ servers: [{ name: 'KVR · Blockfolk', ip: `localhost:${port}` }] });

    // Counts the requests for server files and for Java. The setup of the second game must not add
    // any, so it has to use what the first one fetched.
    const downloads = () =>
      control.requests.filter(({ path }) => /objects|adoptium\/files/.test(path)).length;
    const before = downloads();
    // A folder that holds another game's server is refused, and the message names that game.
    const taken = await ask('mcSetupV2', { gameId: HIGH_BRIDGES, targetDir: desk.folderOf(BLOCKFOLK) });
    expect(taken).toMatchObject({ code: 'FOLDER_IN_USE', message: expect.stringContaining('Blockfolk') });
    expect(await setUp(HIGH_BRIDGES)).toMatchObject({ error: null });
    expect(downloads()).toBe(before);

    await order(BLOCKFOLK, { rconOpensAfterMs: 200 });
    await ask('mcUpdateConfig', { gameId: BLOCKFOLK, autoStartOnLive: true });
    control.edit(SEEDED_LOGIN.email, ({ mappings }) => {
      const [rule] = mappings.filter(({ giftId }) => giftId === 'tiktok-rose');
      const pet = {
        gameId: BLOCKFOLK,
        commandId: 'blockfolk.named_pet',
        commandParams: '{"name":"for {nickname}"}',
      };
      // Changes the account's own array in place. The Rose rule stays as the single one, now with
      // a command that takes the viewer's name.
      if (rule) mappings.splice(0, mappings.length, { ...rule, ...pet });
    });
    expect(await desk.goLive(BLOCKFOLK)).toEqual(succeeds);
    await untilState(BLOCKFOLK, 'the streamer in the world', (state) => state.giftsConnected);
    // Two of the viewers are called like lines with which a server reports trouble. Their names
    // reach it within commands, and must not be taken for a missing EULA or a lack of memory,
    // which the check for a null issue shows.
    const viewers = ['Noor', 'You need to agree to the EULA', 'java.lang.OutOfMemoryError', 'Per'];
    for (const [id, displayName] of viewers.entries()) {
      control.relay.gift('Rose', { user: { id: `${id}`, handle: `viewer${id}`, displayName, avatar: null } });
    }
    await expect
      .poll(() => commandsOf(BLOCKFOLK), { timeout: 20_000 })
      .toEqual(['op Mira', ...viewers.map((name) => `kvr named_pet {"name":"for ${name}"}`)]);
    expect(await stateOf(BLOCKFOLK)).toMatchObject({ status: 'running', issue: null });

    // A whole combo runs on air; what still waits at the end of the stream doesn't.
    const pets = async () =>
      (await commandsOf(BLOCKFOLK)).filter((line) => line.includes('named_pet')).length;
    control.relay.gift('Rose', { count: 40 });
    // Four pets from the viewers and forty from the combo make 44.
    await expect.poll(pets, { timeout: 40_000 }).toBe(viewers.length + 40);
    // At half a second for each answer, forty commands sent one after another need about twenty
    // seconds, so the stream can end while most of them still wait.
    await order(BLOCKFOLK, { rconAnswersAfterMs: 500 });
    control.relay.gift('Rose', { count: 40 });
    await expect.poll(pets, { timeout: 20_000 }).toBeGreaterThan(viewers.length + 40);
    await ask('disconnectFromLive');
    await ask('sendGameCommand', { gameId: BLOCKFOLK, command: 'storm' });
    // More than 44 shows that the second combo had begun, fewer than 84 that its rest was dropped
    // when the stream ended.
    expect(await pets()).toBeLessThan(viewers.length + 80);
    // A command sent by hand still gets through after the stream, and no waiting gift comes after
    // it.
    expect((await commandsOf(BLOCKFOLK)).at(-1)).toBe('kvr storm');
    await order(BLOCKFOLK);
    expect(await desk.goLive(BLOCKFOLK)).toEqual(succeeds);

    await expectClientsToAgree(desk.folderOf(BLOCKFOLK));

    await ask('mcUpdateConfig', { gameId: HIGH_BRIDGES, javaPath: join(home, 'no-java') });
    // The switch fails because of the Java path, and the server that was running has to go on
    // running, as the next line checks.
    expect(await ask('mcSwitchServer', HIGH_BRIDGES)).toMatchObject({ code: 'JAVA_NOT_FOUND' });
    const first = await untilStatus(BLOCKFOLK, 'running');
    await ask('mcUpdateConfig', { gameId: HIGH_BRIDGES, javaPath: first.config?.javaPath });
    expect(await ask('mcSwitchServer', HIGH_BRIDGES)).toEqual(succeeds);
    // The world is saved before the server is told to stop. The same pair is expected again after
    // quitting.
    expect((await commandsOf(BLOCKFOLK)).slice(-2)).toEqual(['save-all', 'stop']);
    const second = await untilStatus(HIGH_BRIDGES, 'running');
    // The connection to the stream outlasts the change of server.
    expect(await ask('getLiveStatus')).toMatchObject({ data: { state: 'connected' } });

    await app.quit();
    expect((await commandsOf(HIGH_BRIDGES)).slice(-2)).toEqual(['save-all', 'stop']);
    // The pids were noted while the servers ran, since the application can't be asked for them
    // once it has quit.
    expect([first.pid, second.pid].filter(isAlive)).toEqual([]);
  });

  test("of the streamer's own is adopted and updated, and keeps its world through failures and a power cut", async () => {
    const desk = await openMinecraftDesk();
    const { control, ask, folderOf, stateOf, runEnd, untilStatus } = desk;
    const folder = folderOf(BLOCKFOLK);
    // The space and the apostrophe in the world's name have to survive the properties file, the
    // backup and the removal.
    const theirs = {
      "Dragon's Den/level.dat": 'their world',
      'plugins/Theirs.jar': 'their plugin',
      'mine.jar': 'server',
    };
    await writeFiles(folder, {
      ...theirs,
      'server.properties': "level-name=Dragon's Den\nwhite-list=true\n",
    });
    // Not awaited yet: the call ends when the file dialog has been answered, which the next line
    // does. Awaiting it here would wait forever.
    const adopted = ask('mcBrowseServer', BLOCKFOLK);
    await chooseFiles(desk.screen(), 'Select Minecraft Server JAR', folder, ['mine.jar']);
    expect(await adopted).toMatchObject({ data: { serverJar: 'mine.jar', admin: { mode: 'off' } } });

    await desk.cutPowerAt('server.properties');
    // The application goes down in the middle of this call, so its failure is expected and the end
    // of the process is what to wait for.
    await ask('mcMigrateV2', BLOCKFOLK).catch(() => {});
    await desk.app.run.ended;
    await desk.restartAfterCrash();
    // The slow download keeps the run going while three other operations try to get in. Each of
    // them has to be refused, or it would work on files that are being changed.
    const lift = control.fault('/outside/hangar/files/*', { delayMs: 1500 });
    expect(await ask('mcMigrateV2', BLOCKFOLK)).toEqual(succeeds);
    const refused = await Promise.all([
      ask('mcStartServer', BLOCKFOLK),
      ask('mcInstallPlugin', { gameId: BLOCKFOLK }),
      ask('mcRemoveServer', { gameId: BLOCKFOLK, deleteFiles: false }),
    ]);
    expect(refused).toMatchObject(Array(3).fill({ code: 'SETUP_RUNNING' }));
    lift();
    expect(await runEnd(BLOCKFOLK)).toMatchObject({ error: null });
    const [backup = ''] = await readdir(join(folder, 'backups'));
    // The backup holds the world alone, under the name it had before.
    expect(await namesInArchive(join(folder, 'backups', backup))).toEqual(["Dragon's Den/level.dat"]);

    // Neither a cut download nor a file in use costs the old plugin.
    const installed = await filesBelow(folder);
    control.publish(BLOCKFOLK, { modVersion: '1.7.0', mapVersion: 4 });
    await ask('getGames');
    control.fault('GET /mods/*', { body: 'cut', times: 1 });
    expect(await ask('mcInstallPlugin', { gameId: BLOCKFOLK })).toMatchObject({ code: 'DOWNLOAD_FAILED' });
    await desk.lock('kvr-map-original/level.dat');
    expect(await ask('mcInstallPlugin', { gameId: BLOCKFOLK })).toMatchObject({ code: 'INSTALL_FAILED' });
    expect(await filesBelow(folder)).toEqual(installed);
    // The recorded version must stay the old one too, or the application would take the failed
    // update for done.
    expect((await stateOf(BLOCKFOLK)).config).toMatchObject({ pluginVersion: '1.6.0' });
    // Called without a name, this frees the file, and the same install then succeeds.
    await desk.lock();
    const updated = await ask('mcInstallPlugin', { gameId: BLOCKFOLK });
    expect(updated).toMatchObject({ data: { pluginVersion: '1.7.0', pack: { mapVersion: 4 } } });

    // Starting is refused until the EULA has been accepted, and the refusal is also kept as the
    // server's issue.
    expect(await ask('mcStartServer', BLOCKFOLK)).toMatchObject({ code: 'EULA_NOT_ACCEPTED' });
    expect((await stateOf(BLOCKFOLK)).issue).toMatchObject({ code: 'EULA_NOT_ACCEPTED' });
    await ask('mcAcceptEula', BLOCKFOLK);
    await ask('mcStartServer', BLOCKFOLK);
    const { logs } = await untilStatus(BLOCKFOLK, 'running');
    // The server loads the game's map, not the streamer's own world, which stays untouched in the
    // folder until the end.
    expect(logs.join('\n')).toContain('Preparing level "island"');

    await ask('mcStopServer', BLOCKFOLK);
    await untilStatus(BLOCKFOLK, 'stopped');
    // Even with deleteFiles, the files that were there before the adoption have to stay. What goes
    // is what the setup added, such as the game's plugin.
    expect(await ask('mcRemoveServer', { gameId: BLOCKFOLK, deleteFiles: true })).toMatchObject({
      data: { filesDeleted: true },
    });
    const left = await filesBelow(folder);
    expect(left).toMatchObject({
      ...theirs,
      'server.properties': expect.stringContaining('white-list=true'),
    });
    // The comparison above allows further files, so the plugins folder is checked exactly.
    expect(await readdir(join(folder, 'plugins'))).toEqual(['Theirs.jar']);
  });
});

test('a hosted game gets its commands from the service, once the streamer plays', async () => {
  const { ask, control } = await openMinecraftDesk();
  const gameId = 'game-block-party';
  // Built anew for each call, so that the same command can be sent before and after the player has
  // joined.
  const send = () => ask('sendGameCommand', { gameId, command: 'swap_places' });
  expect(await send()).toMatchObject({
    code: 'MOD_UNREACHABLE',
    message: 'Join the game from Minecraft first.',
  });
  control.edit(SEEDED_LOGIN.email, (account) => {
    // The link is set at the service and the application isn't told of it, so the second call has
    // to succeed without a restart.
    account.minecraftLink = { gameId, address: 'abc.play.kelvori.example', entersAt: 0, playerName: 'Mira' };
  });
  expect(await send()).toMatchObject({ data: { message: 'Sent' } });
});
