import { readlink, realpath } from 'node:fs/promises';
import { listProcesses } from '#node/processes.ts';
import { wait } from '#shared/clock.ts';
import type { McMachine } from '../machine.ts';
import { GRACEFUL_STOP_TIMEOUT_MS } from './server-process.ts';

const POLL_MS = 100;
const KILL_WAIT_MS = 2000;
/**
 * The end of the command line from `javaArguments`, so that a server that the streamer started by hand is left alone.
 */
const OURS = /^\s*(\d+) .* -Xmx\d+G -Xms\d+G -jar .+ nogui\s*$/;

async function workingFolderOf({ platform, execPromise }: McMachine, pid: string): Promise<string | null> {
  if (platform === 'linux') return readlink(`/proc/${pid}/cwd`).catch(() => null);
  const output = await execPromise('lsof', ['-a', '-p', pid, '-d', 'cwd', '-Fn']).catch(() => null);
  return /^n(.+)$/m.exec(output?.stdout ?? '')?.[1] ?? null;
}

function signal(pid: string, name: NodeJS.Signals): void {
  try {
    process.kill(Number(pid), name);
  } catch {
    // It has ended meanwhile.
  }
}

/**
 * Stops an orphaned server, which a killed application has left running in this folder, where it holds the port and the
 * world. At SIGTERM a server saves its world. On Windows it always ends with its parent.
 */
export async function endLeftoverServer(machine: McMachine, serverDir: string): Promise<void> {
  const folder = machine.platform === 'win32' ? null : await realpath(serverDir).catch(() => null);
  if (!folder) return;
  async function findLeftovers(): Promise<string[]> {
    const processes = await listProcesses().catch(() => []);
    const pids = processes.flatMap((line) => OURS.exec(line)?.[1] ?? []);
    const folders = await Promise.all(pids.map((pid) => workingFolderOf(machine, pid)));
    return pids.filter((_, index) => folders[index] === folder);
  }

  let found = await findLeftovers();
  for (const pid of found) signal(pid, 'SIGTERM');
  for (let waited = 0; found.length && waited < GRACEFUL_STOP_TIMEOUT_MS + KILL_WAIT_MS; waited += POLL_MS) {
    if (waited === GRACEFUL_STOP_TIMEOUT_MS) for (const pid of found) signal(pid, 'SIGKILL');
    await wait(machine.clock, POLL_MS);
    found = await findLeftovers();
  }
}
