import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { text } from 'node:stream/consumers';
import { expect, onTestFinished, test } from 'vitest';
import { withArchive } from '#node/archive.ts';
import { writeFiles } from '#node/testing/temporary-folder.ts';
import { testServers } from '../testing/test-servers.ts';
import { javaArguments } from './launch.ts';

/** Saves its world at SIGTERM, as a real server does. */
const SERVER = `
  process.on('SIGTERM', () => {
    require('node:fs').writeFileSync('world/level.dat', 'saved');
    process.exit(143);
  });
  setInterval(() => {}, 1000);
  console.log('ready');
`;

test.skipIf(process.platform === 'win32')(
  'a server that outlived the application saves its world and ends before a backup; others run on',
  async () => {
    const { manager, clock, folderOf } = await testServers({ g1: {}, g2: {} });
    async function run(gameId: string, args: readonly string[]) {
      await writeFiles(folderOf(gameId), { 'server.cjs': SERVER, 'world/level.dat': 'half' });
      const server = spawn(process.execPath, ['server.cjs', ...args], { cwd: folderOf(gameId) });
      onTestFinished(() => void server.kill('SIGKILL'));
      await once(server.stdout, 'data');
      return server;
    }
    const config = manager.getServerConfig('g1');
    if (!config) throw new Error('No server');
    const leftover = await run('g1', javaArguments(config));
    const others = [await run('g2', javaArguments(config)), await run('g1', ['-jar', 'paper.jar'])];

    const backup = manager.backupWorldNow('g1');
    await once(leftover, 'exit');
    await clock.advance(1000);
    const answer = await backup;
    const path = (answer.ok && answer.data.backupPath) || '';
    expect(await withArchive(path, async ([world]) => world && text(world.read()))).toBe('saved');
    expect([leftover, ...others].map(({ exitCode }) => exitCode)).toEqual([143, null, null]);
  },
);
