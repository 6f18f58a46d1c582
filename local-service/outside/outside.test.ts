/*
 * Tries the outside pages as a client would: the first test downloads files and hashes them, the
 * second unpacks the offered Java and runs a server with it. Both start a service of their own and
 * take the file links from the listings. The second follows its child process by the lines it
 * prints, which tell when the server is up and on which port it takes commands, so its steps
 * depend on their order.
 */
import { execFile, spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { writeFile } from 'node:fs/promises';
import { connect } from 'node:net';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { Rcon } from 'rcon-client';
import { encodePacket } from 'rcon-client/lib/packet.js';
import { expect, onTestFinished, test } from 'vitest';
import { temporaryFolder, writeFiles } from '#node/testing/temporary-folder.ts';
import { startForTest } from '../testing/start.ts';

const run = promisify(execFile);
const sha256 = (bytes: Uint8Array) => createHash('sha256').update(bytes).digest('hex');

test('files have the digests that their sources tell, until a test spoils them', async () => {
  const { service } = await startForTest();
  const outside = `${service.origin}/outside`;
  const json = async (path: string) => (await fetch(`${outside}${path}`)).json();
  const bytes = async (url: string) => new Uint8Array(await (await fetch(url)).arrayBuffer());

  // The developer build is listed first, so the asset to download is the second.
  const [developerBuild, build] = (await json('/releases/repos/UE4SS-RE/RE-UE4SS/releases/latest')).assets;
  expect(developerBuild.name).toMatch(/^zDEV/);
  // This listing puts `sha256:` before the digest, unlike Paper's below, which has the bare hex.
  expect(`sha256:${sha256(await bytes(build.browser_download_url))}`).toBe(build.digest);

  const [newest, stable] = await json('/paper/v3/projects/paper/versions/1.21/builds');
  expect(newest.channel).not.toBe('STABLE');
  const jar = stable.downloads['server:default'];
  expect(sha256(await bytes(jar.url))).toBe(jar.checksums.sha256);
  // Each fault holds for one answer, so the next download uses it up and the cut below starts
  // clean. A wrong digest still arrives whole; a cut body fails while it is read.
  service.control.fault('/outside/paper/*', { body: 'wrong-digest', times: 1 });
  expect(sha256(await bytes(jar.url))).not.toBe(jar.checksums.sha256);
  service.control.fault('/outside/paper/*', { body: 'cut', times: 1 });
  await expect(bytes(jar.url)).rejects.toThrow();
});

test.skipIf(process.platform === 'win32')(
  'the Java that is offered runs a server that can be asked',
  async () => {
    const { service } = await startForTest();
    const query = 'os=linux&architecture=x64&image_type=jre&vendor=eclipse';
    const assets = await (
      await fetch(`${service.origin}/outside/adoptium/v3/assets/latest/21/hotspot?${query}`)
    ).json();
    // Picked by its ending, as the list starts with an installer.
    const archive = assets.find((entry: { binary: { package: { name: string } } }) =>
      entry.binary.package.name.endsWith('.tar.gz'),
    );
    const home = await temporaryFolder();
    const download = await fetch(archive.binary.package.link);
    await writeFile(join(home, 'java.tar.gz'), new Uint8Array(await download.arrayBuffer()));
    // Drops the archive's top folder, which puts `bin/java` right under `home`.
    await run('tar', ['-xzf', 'java.tar.gz', '--strip-components=1'], { cwd: home });
    const java = join(home, 'bin', 'java');
    // Java prints its version on stderr, and so does the script.
    expect((await run(java, ['-version'])).stderr).toContain('version "21.');

    // Port 0 lets the system choose, so runs side by side don't collide. The port it chose is read
    // from the output below.
    const settings = ['server-port=0', 'enable-rcon=true', 'rcon.port=0', 'rcon.password=secret'];
    // Plain text will do for the plugins, since the server only searches them for an `api-version`
    // line. The name `paper.jar` holds no version, so the server takes itself for 1.21: it loads
    // the first plugin and refuses the second.
    await writeFiles(home, {
      'server.properties': settings.join('\n'),
      'eula.txt': 'eula=true\n',
      'plugins/Fits.jar': 'api-version: 1.21\n',
      'plugins/Newer.jar': 'api-version: 1.21.4\n',
    });
    const server = spawn(java, ['-jar', 'paper.jar', 'nogui'], { cwd: home });
    onTestFinished(() => void server.kill());
    let output = '';
    server.stdout.on('data', (chunk) => {
      output += chunk;
    });
    // Tests all the output so far, because a line can arrive split over two chunks.
    while (!/Done \(.+\)!/.test(output)) await once(server.stdout, 'data');
    expect(output.match(/Could not load .+/g)).toEqual([
      "Could not load plugin 'Newer.jar' in folder 'plugins'",
    ]);
    const port = Number(/RCON running on 127\.0\.0\.1:(\d+)/.exec(output)?.[1]);
    const client = await Rcon.connect({ host: '127.0.0.1', port, password: 'secret' });
    // `ok` also proves that the fitting plugin was loaded; without it the command would be
    // unknown.
    expect(await client.send('kvr anvil_rain {"amount":"5"}')).toBe('ok');
    await client.end();

    // As strict as a real one about two packets in one read, and never left behind by its starter.
    const login = encodePacket({ id: 1, type: 3, payload: Buffer.from('secret') });
    const hasty = connect(port, '127.0.0.1');
    // Each login is 20 bytes. A read of 40 whose length field says 16 isn't one packet, so the
    // server hangs up without a word.
    hasty.write(Buffer.concat([login, login]));
    expect(await hasty.toArray()).toEqual([]);
    // The end of its input is how the server notices that its starter is gone.
    server.stdin.end();
    await once(server, 'exit');
  },
);
