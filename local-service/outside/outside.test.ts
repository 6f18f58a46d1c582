import { execFile, spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { writeFile } from 'node:fs/promises';
import { connect } from 'node:net';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { expect, onTestFinished, test } from 'vitest';
import { temporaryFolder } from '#node/testing/temporary-folder.ts';
import { startForTest } from '../testing/start.ts';

const run = promisify(execFile);
const sha256 = (bytes: Uint8Array) => createHash('sha256').update(bytes).digest('hex');

test('files have the digests that their sources tell, until a test spoils them', async () => {
  const { service } = await startForTest();
  const outside = `${service.origin}/outside`;
  const json = async (path: string) => (await fetch(`${outside}${path}`)).json();
  const bytes = async (url: string) => new Uint8Array(await (await fetch(url)).arrayBuffer());

  const [developerBuild, build] = (await json('/releases/repos/UE4SS-RE/RE-UE4SS/releases/latest')).assets;
  expect(developerBuild.name).toMatch(/^zDEV/);
  expect(`sha256:${sha256(await bytes(build.browser_download_url))}`).toBe(build.digest);

  const [newest, stable] = await json('/paper/v3/projects/paper/versions/1.21/builds');
  expect(newest.channel).not.toBe('STABLE');
  const jar = stable.downloads['server:default'];
  expect(sha256(await bytes(jar.url))).toBe(jar.checksums.sha256);
  service.control.fault('/outside/paper/*', { body: 'wrong-digest', times: 1 });
  expect(sha256(await bytes(jar.url))).not.toBe(jar.checksums.sha256);
  service.control.fault('/outside/paper/*', { body: 'cut', times: 1 });
  await expect(bytes(jar.url)).rejects.toThrow();
});

/** Says one thing over the server's remote console and waits for the answer. */
async function ask(port: number, password: string, command: string): Promise<string> {
  const packet = (id: number, type: number, body: string) => {
    const bytes = Buffer.alloc(14 + body.length);
    [10 + body.length, id, type].forEach((value, index) => {
      bytes.writeInt32LE(value, index * 4);
    });
    bytes.write(body, 12);
    return bytes;
  };
  const socket = connect(port, '127.0.0.1');
  socket.write(Buffer.concat([packet(1, 3, password), packet(2, 2, command)]));
  let received = Buffer.alloc(0);
  for await (const chunk of socket) {
    received = Buffer.concat([received, chunk]);
    // The first packet, without a text, says that the password was right.
    if (received.length > 28) break;
  }
  socket.destroy();
  return received.subarray(26, -2).toString();
}

test.skipIf(process.platform === 'win32')(
  'the Java that is offered runs a server that can be asked',
  async () => {
    const { service } = await startForTest();
    const query = 'os=linux&architecture=x64&image_type=jre&vendor=eclipse';
    const assets = await (
      await fetch(`${service.origin}/outside/adoptium/v3/assets/latest/21/hotspot?${query}`)
    ).json();
    const archive = assets.find((entry: { binary: { package: { name: string } } }) =>
      entry.binary.package.name.endsWith('.tar.gz'),
    );
    const home = await temporaryFolder();
    const download = await fetch(archive.binary.package.link);
    await writeFile(join(home, 'java.tar.gz'), new Uint8Array(await download.arrayBuffer()));
    await run('tar', ['-xzf', 'java.tar.gz', '--strip-components=1'], { cwd: home });
    const java = join(home, 'bin', 'java');
    expect((await run(java, ['-version'])).stderr).toContain('version "21.');

    const settings = ['server-port=0', 'enable-rcon=true', 'rcon.port=0', 'rcon.password=secret'];
    await writeFile(join(home, 'server.properties'), settings.join('\n'));
    await writeFile(join(home, 'eula.txt'), 'eula=true\n');
    const server = spawn(java, ['-jar', 'paper.jar', 'nogui'], { cwd: home });
    onTestFinished(() => void server.kill());
    let output = '';
    for await (const chunk of server.stdout) {
      output += chunk;
      if (/Done \(.+\)!/.test(output)) break;
    }
    const port = Number(/RCON running on 127\.0\.0\.1:(\d+)/.exec(output)?.[1]);
    expect(await ask(port, 'secret', 'kvr anvil_rain {"amount":"5"}')).toBe('ok');
  },
);
