/*
 * Drives the Minecraft page against a practice server and a service whose downloads and answers
 * can be made to fail. Each test opens a desk of its own and keeps it to the end, so its steps
 * build on one another: a folder, a setting or a backup made early is checked much later. Presses
 * go through the page helper, while the desk reports the state and the commands behind the page.
 * Four tests run a server on this machine, and the last one follows the address of a hosted game.
 */
import { readdir, readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { describe, expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { setServerProperties } from '#main/minecraft/files/properties-file.ts';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import { chooseFiles } from '../harness/dialogs.ts';
import { BLOCKFOLK, HIGH_BRIDGES, namesInArchive, openMinecraftDesk } from '../harness/minecraft-desk.ts';
import { minecraftPage } from '../harness/minecraft-page.ts';

// The practice server is a script, which can't be java.exe.
describe.skipIf(process.platform === 'win32')('a server on this machine', () => {
  test('is set up past a busy and a cut source, takes gifts, and gives way to another while live', async () => {
    const desk = await openMinecraftDesk();
    const { control, stateOf, commandsOf } = desk;
    const screen = desk.screen();
    const page = minecraftPage(screen);
    await page.open('Blockfolk');
    await page.press('Set up');
    await screen.sees('Any-version support');
    await page.agree();
    await (await screen.page.waitForSelector('dialog [aria-expanded]'))?.press('Space');
    await page.press('Change…');
    // The chosen folder isn't empty, so setup has to accept one that already holds a file.
    await writeFiles(desk.folderOf(BLOCKFOLK), { 'notes.txt': 'mine' });
    await chooseFiles(screen, 'Choose folder to install Minecraft server', desk.folderOf(BLOCKFOLK), []);
    await screen.sees(desk.folderOf(BLOCKFOLK));

    // Both faults are used up after one request each. The busy source is to be waited out with the
    // page still on the same setup, while the cut plugin file makes the setup fail until it is
    // tried again.
    control.fault('/outside/adoptium/files/*', { status: 503, retryAfter: 4, times: 1 });
    control.fault('GET /mods/*', { body: 'cut', times: 1 });
    await page.press('Set up server');
    await screen.sees('Download server is busy, retrying in');
    // Setup goes on without its page: the failure comes while the page is closed or just open
    // again, and has to be found there.
    await page.close();
    await page.open('Blockfolk');
    await screen.sees("Setup didn't finish");
    await page.press('Try again');
    await screen.sees('Check your internet connection and try again.');
    await page.press('Retry');
    await screen.sees('Blockfolk is ready');
    // The folder was chosen before the failure, so this shows that the retry didn't fall back to
    // another one.
    expect((await stateOf(BLOCKFOLK)).config?.serverDir).toBe(desk.folderOf(BLOCKFOLK));
    // The player joins after four seconds, which leaves time to see the hint about Multiplayer
    // first.
    await desk.order(BLOCKFOLK, { playerAfterMs: 4000 });
    await page.press('Start server');
    await screen.sees('Click Multiplayer');
    await screen.sees('Gifts land in');
    await desk.goLive(BLOCKFOLK);
    await screen.sees('Ready');
    control.relay.gift('Rose');
    // The gift has arrived once the server's own console was given a command that begins with "kvr
    // ".
    await expect
      .poll(() => commandsOf(BLOCKFOLK), { timeout: 20_000 })
      .toContainEqual(expect.stringMatching(/^kvr /));

    await desk.setUp(HIGH_BRIDGES);
    await page.open('High Bridges');
    await page.press('Start server');
    await screen.sees('Switch to High Bridges?');
    await page.press('Save & switch');
    await screen.sees('Server started');
    // The order matters: the world of the server that gives way is saved before it is told to
    // stop.
    expect((await commandsOf(BLOCKFOLK)).slice(-2)).toEqual(['save-all', 'stop']);
    // Exchanging the servers must not cost the stream its connection.
    expect(await desk.ask('getLiveStatus')).toMatchObject({ data: { state: 'connected' } });
  });

  test('names each problem, and its button ends in a running server', async () => {
    const desk = await openMinecraftDesk();
    const screen = desk.screen();
    const page = minecraftPage(screen);
    // Starts at 1 GB, so that the first case has a reason to offer more.
    await desk.setUp(BLOCKFOLK, { ramGb: 1 });
    await page.open('Blockfolk');
    // Each row holds the ordered problem, the title the page must show and the button that helps.
    // The rows share one server, so their order counts: the first raises the memory from 1 to 3
    // GB, and the second can then offer to go back to 1 GB.
    const cases = [
      ['memory', 'The server ran out of memory', 'Use 3 GB & restart'],
      ['pc-memory', 'The server ran out of memory', 'Use 1 GB & restart'],
      ['port', "Another program is using the server's port", 'Try again'],
      ['java', 'The server needs Java 21', 'Install Java 21'],
      ['eula', 'Accept the Minecraft EULA', 'Review & accept'],
      ['plugin', "The Blockfolk plugin didn't start", 'Reinstall the plugin'],
    ] as const;
    for (const [problem, title, fix] of cases) {
      // The complaint comes with every problem. It speaks of an address in use, but in the name of
      // a plugin, so it must not turn the other cases into the port problem.
      await desk.order(BLOCKFOLK, { problem, complain: '[TheirMap] Address already in use' });
      await page.press('Start server');
      await screen.sees(title);
      if (problem === 'plugin') await screen.sees('See below for the fix');
      await page.press(fix);
      // Installing Java ends at a server that is ready but not started, with the issue already
      // cleared.
      if (problem === 'java') {
        await screen.sees('Blockfolk is ready');
        expect((await desk.stateOf(BLOCKFOLK)).issue).toBeNull();
      }
      if (problem === 'eula') await page.agree();
      // These two buttons don't start the server, so it takes another press. The other four
      // restart it themselves.
      if (problem === 'java' || problem === 'eula') await page.press('Start server');
      // Waits for both at once, since a running server may still carry an issue, as one whose
      // plugin didn't start.
      await desk.untilState(
        BLOCKFOLK,
        'a sound server',
        ({ status, issue }) => status === 'running' && !issue,
      );
      await screen.sees('Server started');
      // The next round presses "Start server" again, which needs a stopped server.
      await desk.ask('mcStopServer', BLOCKFOLK);
    }

    // Keeps the config from before the Java path is spoilt, so that the working path can be put
    // back below.
    const { config } = await desk.untilStatus(BLOCKFOLK, 'stopped');
    await desk.ask('mcUpdateConfig', { gameId: BLOCKFOLK, javaPath: '/nowhere/java' });
    await page.press('Start server');
    await screen.sees('The server needs Java 21');
    // The path belongs in no message to the player, who is told which Java is needed instead.
    expect(await screen.text()).not.toContain('/nowhere/java');
    await desk.ask('mcUpdateConfig', { gameId: BLOCKFOLK, javaPath: config?.javaPath });

    // This server dies once it is ready, so the page has no button for the cause and points to the
    // log.
    await desk.order(BLOCKFOLK, { die: 'ready' });
    await page.press('Start server');
    await screen.sees('It stopped with an error. Server Control has the log.');
    await page.press('Server Control');
    await (await page.control('Console', 'tab')).click();
    await screen.sees('[server-manager] Server exited with code 1');
    await page.close();
    // Closing the dialog gives the focus back to the button that opened it, which keyboard users
    // depend on.
    expect(await page.focusedName()).toBe('Server Control');
  });

  test('of the older kind is updated in its place, and looked after in Server Control', async () => {
    const desk = await openMinecraftDesk();
    const { control, ask, stateOf } = desk;
    const screen = desk.screen();
    const page = minecraftPage(screen);
    const folder = desk.folderOf(BLOCKFOLK);
    // A server as somebody might already have it. The world's name has a space and an apostrophe,
    // which have to survive the properties file, the backup and the update.
    await writeFiles(folder, {
      "Dragon's Den/level.dat": 'their world',
      'mine.jar': 'server',
      'eula.txt': 'eula=true',
      'server.properties': "level-name=Dragon's Den\n",
    });
    // Not awaited yet: the call is answered after the dialog it opens, so waiting here would keep
    // the file from ever being chosen.
    const adopted = ask('mcBrowseServer', BLOCKFOLK);
    await chooseFiles(screen, 'Select Minecraft Server JAR', folder, ['mine.jar']);
    await adopted;
    await page.open('Blockfolk');
    await screen.sees('Update your server to 1.21');
    // Without a count the fault stays until it is lifted, so every download fails up to the retry.
    const lift = control.fault('/outside/*', { drop: true });
    await page.press('Back up & update');
    await screen.sees('Check your internet connection and try again.');
    lift();
    await page.press('Retry');
    await screen.sees('Blockfolk is ready');
    const [backup = ''] = await readdir(join(folder, 'backups'));
    // The backup holds the world and nothing else, neither the server's JAR nor its settings.
    expect(await namesInArchive(join(folder, 'backups', backup))).toEqual(["Dragon's Den/level.dat"]);
    await page.close();

    await page.press('Server Control');
    await screen.sees('Latest stable');
    // An impatient double click must still end in one running server, not in an error from the
    // second start.
    await (await page.control('Start server')).click({ count: 2, delay: 120 });
    await screen.sees('Server running');
    await page.press('Change');
    // The field drops what a Minecraft name can't contain: "Steve-01!" is saved as "Steve01".
    await (await page.control('Minecraft username', 'textbox')).type('Steve-01!');
    await page.press('Save');
    await screen.sees('Only Steve01');
    await (await page.control('Console', 'tab')).click();
    await screen.sees('Preparing level "island"');
    // The spaces around the command are cut off before it is sent and echoed.
    await (await page.control('Server command', 'textbox')).type(' list \n');
    await screen.sees('> list');
    await page.close();

    control.publish(BLOCKFOLK, { modVersion: '1.7.0', mapVersion: 4 });
    // The page learns of the newly published version when it loads again.
    await screen.page.reload();
    await page.open('Blockfolk');
    control.fault('GET /mods/*', { body: 'cut', times: 1 });
    await page.press('Update plugin to v1.7.0');
    await page.press('Stop and update');
    await screen.sees('Failed to download plugin');
    // A failed download leaves the config at the plugin that is still installed, so the update is
    // offered again.
    expect((await stateOf(BLOCKFOLK)).config).toMatchObject({ pluginVersion: '1.6.0' });
    // The server was stopped by the first try, so no question about stopping it comes this time.
    await page.press('Update plugin to v1.7.0');
    await screen.sees('Game server set up');

    // A plugin for a newer Minecraft comes with it, and after a backup.
    control.publish(BLOCKFOLK, { modVersion: '1.8.0', serverVersion: '1.21.4' });
    await screen.page.reload();
    await page.open('Blockfolk');
    await page.press('Start server');
    await screen.sees('Server started');
    // Counted right before the update, because earlier steps have already left backups in this
    // folder.
    const backups = await readdir(join(folder, 'backups'));
    await page.press('Update your server to 1.21.4');
    await page.press('Stop and update');
    await screen.sees('Blockfolk is ready');
    // Exactly one more: the newer Minecraft must not touch the world before a copy of it exists.
    expect(await readdir(join(folder, 'backups'))).toHaveLength(backups.length + 1);
    await page.press('Start server');
    expect(await desk.untilStatus(BLOCKFOLK, 'running')).toMatchObject({ issue: null });
    await screen.sees('Blockfolk · Minecraft 1.21.4');
    // The steps on the world below begin with a server that has come to rest, so the stop is
    // waited for and not just asked for.
    await desk.ask('mcStopServer', BLOCKFOLK);
    await desk.untilStatus(BLOCKFOLK, 'stopped');
    await page.press('Server Control');
    await (await page.control('World', 'tab')).click();
    await page.press('Back up');
    await screen.sees('Backup saved.');
    await page.press('Reinstall');
    await page.press('Reinstall map');
    await screen.sees('Map reinstalled. Your old world is in the backup.');
    await page.press('Remove server');
    await page.press('Delete server & files');
    await screen.sees('Set up your game server');
    // Even after "Delete server & files" the world that was in the folder before the app came is
    // still there, unchanged.
    expect(await readFile(join(folder, "Dragon's Den/level.dat"), 'utf8')).toBe('their world');
  });

  test('is set up, updated while it runs, exchanged and removed with the older dialogs', async () => {
    const desk = await openMinecraftDesk({
      // The flag has to be off before the app asks for it, so it is set while the desk is being
      // prepared.
      prepare: ({ control }) => control.flags({ 'minecraft.local-server-v2': false }),
    });
    const { control } = desk;
    const screen = desk.screen();
    const page = minecraftPage(screen);
    await page.open('Blockfolk');
    await page.press('Server Setup');
    await page.choose('Create a new server');
    await screen.sees('free on this drive');
    await page.press('Next');
    await page.press('Next');
    await page.agree();
    await page.press('Install Java');
    // Cuts the server's download once. It is set right before the press that starts it, and
    // "Retry" then gets the whole file.
    control.fault('/outside/paper/v1/*', { body: 'cut', times: 1 });
    await page.press('Next');
    await page.control('Retry');
    await page.press('Retry');
    await page.press('Continue');
    await page.press('Install the plugin');
    await screen.sees('v1.6.0');
    // The older setup leaves the usual port, which test files would share.
    await setServerProperties((await desk.stateOf(BLOCKFOLK)).config?.serverDir ?? '', {
      'server-port': desk.port,
    });
    await page.press('Start Server');
    await screen.sees('Your server is running!');
    await page.press('Done');
    await screen.sees('Waiting for the Kelvori plugin to answer');
    // After "Done" the focus lands on the page's main button, which at this moment reads
    // "Connecting...".
    expect(await page.focusedName()).toBe('Connecting...');

    // The process id is kept to tell a real restart from a server that simply went on running.
    const { pid } = await desk.stateOf(BLOCKFOLK);
    await page.press('Server Control');
    await page.press('Make Player OP');
    await screen.page.keyboard.type('Noor\n');
    await screen.sees('> op Noor');
    await page.press('Reinstall');
    await screen.sees('Plugin reinstalled — restarting your server so it loads…');
    // The status alone would prove nothing, as it was 'running' before the reinstall too.
    expect((await desk.untilStatus(BLOCKFOLK, 'running')).pid).not.toBe(pid);
    await page.press('Stop');
    const slots = await page.control('Slots', 'slider');
    // Pressed quickly in a row, with no wait for a save in between. Three steps from 10 make 13,
    // and a lost press would leave a lower number.
    for (let presses = 0; presses < 3; presses++) await slots.press('ArrowRight');
    await desk.untilState(BLOCKFOLK, 'every press', ({ config }) => config?.maxPlayers === 13);
    await desk.untilStatus(BLOCKFOLK, 'stopped');

    // Removes Java behind the app's back, so the config names a program that is gone. Without a
    // path in the config, rm rejects and the test ends here.
    await rm((await desk.stateOf(BLOCKFOLK)).config?.javaPath ?? '');
    await page.close();
    await page.press('Start server');
    await screen.sees('The server needs Java');
    await page.press('Install Java');
    // In this page "Install Java" also starts the server, so no second press is needed.
    await desk.untilStatus(BLOCKFOLK, 'running');
    await desk.ask('mcStopServer', BLOCKFOLK);
    await desk.untilStatus(BLOCKFOLK, 'stopped');
    await page.press('Server Control');

    const folder = desk.folderOf(BLOCKFOLK);
    // Somebody's own server: its JAR, a plugin and a setting, all of which must outlive being
    // taken over and removed.
    const theirs = {
      'mine.jar': 'server',
      'plugins/Theirs.jar': 'their plugin',
      'server.properties': 'pvp=false\n',
    };
    await writeFiles(folder, theirs);
    await page.press('Change Server');
    await page.choose('Browse for Server');
    await chooseFiles(screen, 'Select Minecraft Server JAR', folder, ['mine.jar']);
    await page.control('I Accept');
    await page.press('I Accept');
    await page.press('Install Plugin');
    await page.press('Remove');
    await page.press('Delete server & files');
    await screen.sees('Create a new server, or use one you already have');
    // The JAR and the plugin must be the same to the letter. The properties may have gained lines,
    // as long as theirs is among them, and further files don't matter.
    expect(await filesBelow(folder)).toMatchObject({
      ...theirs,
      'server.properties': expect.stringContaining('pvp=false'),
    });
  });
});

// The address is a secret that viewers must not see, so the test watches when it comes and goes.
// It is hidden through a lost network and a connection given up for good, and it returns when the
// person ends the live connection.
test("a hosted game's address is hidden from going live to the end, also once the connection is given up", async () => {
  const { ask, control, goLive, ...desk } = await openMinecraftDesk();
  const screen = desk.screen();
  const page = minecraftPage(screen);
  const [gameId, address] = ['game-block-party', 'abc.play.kelvori.example'];
  const lift = control.fault('POST /api/minecraft/link', { code: 'FORBIDDEN', status: 403 });
  await page.open('Block Party');
  await screen.sees('Could not get your address.');
  lift();
  await page.press('Try again');
  // The account changes on the service without a press in the app, so the page has to pick up the
  // address by itself.
  control.edit(SEEDED_LOGIN.email, (account) => {
    account.minecraftLink = { gameId, address, entersAt: 0, playerName: 'Mira' };
  });
  await screen.sees(address);
  await screen.sees('Playing as Mira');

  await goLive(gameId);
  await screen.sees("Address hidden while you're LIVE");
  await control.offline(true);
  // Losing the network takes a while to be noticed. Checking earlier would test the address while
  // still connected.
  await expect
    .poll(() => ask('getLiveStatus'), { timeout: 20_000 })
    .not.toMatchObject({ data: { state: 'connected' } });
  // Looks through the whole markup and not just the visible text, so an address hidden by style
  // alone would be found.
  expect(await screen.page.content()).not.toContain(address);
  await control.offline(false);
  const untilLiveIs = (state: string) =>
    expect.poll(() => ask('getLiveStatus'), { timeout: 20_000 }).toMatchObject({ data: { state } });
  await untilLiveIs('connected');
  // An error that can't be retried makes the app give up the connection, which says nothing about
  // whether the stream itself has ended. That is why the address stays hidden.
  control.relay.fatal({ message: 'This stream is banned', retryable: false });
  await untilLiveIs('disconnected');
  await screen.sees('This stream is banned');
  expect(await screen.page.content()).not.toContain(address);
  await goLive(gameId);
  // Ending it by choice is different from losing it: now the address may be shown again.
  await ask('disconnectFromLive');
  await screen.sees(address);

  await page.press('Reset address');
  await screen.sees('Reset your address?');
  // The first press opens the question and the second, on the button of the same name, confirms
  // it.
  await page.press('Reset address');
  await screen.sees('The first Minecraft account to join is linked to this address');
  expect(await screen.text()).not.toContain(address);
});
