import { EventEmitter, once } from 'node:events';
import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { PassThrough } from 'node:stream';
import { vi } from 'vitest';
import { writeJsonAtomic } from '#node/files.ts';
import { temporaryFolder, writeFiles } from '#node/testing/temporary-folder.ts';
import { settled, virtualClock } from '#shared/testing/virtual-clock.ts';
import type { McMachine } from '../machine.ts';
import { realMcMachine } from '../machine.ts';
import { createServerManager } from '../server-manager.ts';
import type { StoredServerConfig } from '../store.ts';

// These tests write real files, for which a busy machine needs its time.
vi.setConfig({ testTimeout: 60_000 });

/** A Java process whose output and end the test decides. */
class FakeJava extends EventEmitter {
  readonly pid = 4711;
  readonly stdin = new PassThrough();
  readonly stdout = new PassThrough();
  readonly stderr = new PassThrough();
  typed = '';

  constructor(readonly args: readonly string[]) {
    super();
    this.stdin.on('data', (chunk) => {
      this.typed += chunk;
    });
    queueMicrotask(() => this.emit('spawn'));
  }

  kill = () => this.exit(null);

  async print(...lines: string[]): Promise<void> {
    for (const line of lines) this.stdout.write(`[12:00:00 INFO]: ${line}\n`);
    await settled();
  }

  becomeReady = () => this.print('Done (1.2s)! For help, type "help"');

  async exit(code: number | null): Promise<void> {
    this.emit('close', code);
    await settled();
  }
}

/** A computer with folders of its own and virtual time. */
export async function testMachine(more: Partial<McMachine> = {}) {
  const home = await temporaryFolder();
  const folders = {
    userData: join(home, 'data'),
    temp: join(home, 'temp'),
    documents: join(home, 'Documents'),
  };
  await mkdir(folders.temp);
  const machine: McMachine = {
    ...realMcMachine({ folders, version: '1.0.0' }),
    platform: 'linux',
    arch: 'x64',
    env: {},
    home,
    ports: { game: 25565, rcon: 0 },
    execPromise: async () => ({ stdout: '', stderr: 'openjdk version "21.0.5"' }),
    ...more,
  };
  return { ...machine, clock: virtualClock() };
}

/** A manager with these games' servers, each ready to start in a folder of its own. */
export async function testServers(
  servers: Record<string, Partial<StoredServerConfig>>,
  more: Partial<McMachine> = {},
) {
  const spawned: FakeJava[] = [];
  const spawns = new EventEmitter();
  const machine = await testMachine({
    spawnJava(_, args) {
      const java = new FakeJava(args);
      spawned.push(java);
      spawns.emit('spawn');
      return java;
    },
    ...more,
  });
  const folderOf = (gameId: string) => join(machine.home, 'servers', gameId);
  const records: Record<string, Partial<StoredServerConfig>> = {};
  for (const [gameId, facts] of Object.entries(servers)) {
    await writeFiles(folderOf(gameId), { 'paper.jar': 'server' });
    records[gameId] = { serverDir: folderOf(gameId), serverJar: 'paper.jar', eulaAccepted: true, ...facts };
  }
  await writeJsonAtomic(join(machine.folders.userData, 'mc-server-configs.json'), records);
  const chooseFiles = vi.fn(async (): Promise<string[]> => []);

  /** As after a restart of the application. */
  const reopen = () =>
    createServerManager({
      machine,
      desktop: { chooseFiles, openPath: async () => {} },
      catalogue: { getCatalogGame: async () => null },
      isV2Enabled: () => true,
      recordInstall: () => {},
      log: () => {},
    });
  const manager = reopen();

  async function spawnNumber(number: number): Promise<FakeJava> {
    for (;;) {
      const java = spawned[number - 1];
      if (java) return java;
      await once(spawns, 'spawn');
    }
  }

  return {
    manager,
    reopen,
    machine,
    clock: machine.clock,
    folderOf,
    chooseFiles,
    spawned,
    spawnNumber,
    stateOf: (gameId: string) => manager.getServerState(gameId).data,
    async start(gameId: string): Promise<FakeJava> {
      const next = spawnNumber(spawned.length + 1);
      const answer = await manager.startServer(gameId);
      if (!answer.ok) throw new Error(answer.message);
      return next;
    },
  };
}
