import { execFile } from 'node:child_process';
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { promisify } from 'node:util';
import { realClock, wait } from '#shared/clock.ts';

const POLL_MS = 50;
const CLOSING_LIMIT_MS = 5000;

function commandLineOf(pid: string): string {
  try {
    return readFileSync(`/proc/${pid}/cmdline`, 'utf8').replaceAll('\0', ' ');
  } catch {
    return '';
  }
}

/** A line for each process: its id, then its command line. */
async function listProcesses(): Promise<string[]> {
  if (process.platform !== 'linux') {
    return (await promisify(execFile)('ps', ['-xww', '-o', 'pid=,args='])).stdout.split('\n');
  }
  // A slim system has no `ps`.
  return readdirSync('/proc')
    .filter((name) => /^\d+$/.test(name))
    .map((pid) => `${pid} ${commandLineOf(pid)}`);
}

/** Signals the browser's processes; false when there are none. */
async function signalBrowser(profile: string, signal: NodeJS.Signals | 0): Promise<boolean> {
  const found = (await listProcesses()).filter(
    (line) =>
      line.includes(' --remote-debugging-pipe') && `${line} `.includes(` --user-data-dir=${profile} `),
  );
  for (const line of found) {
    try {
      process.kill(Number.parseInt(line, 10), signal);
    } catch {
      // It has ended meanwhile.
    }
  }
  return found.length > 0;
}

/**
 * Ends the browser that a killed application has left behind with this profile. A browser ends with its pipe, unless it
 * hangs; on Windows it always ends with its parent.
 */
export async function closeLeftover(profile: string): Promise<void> {
  if (process.platform === 'win32' || !existsSync(profile)) return;
  if (!(await signalBrowser(profile, 'SIGTERM'))) return;
  for (let waited = 0; waited < 2 * CLOSING_LIMIT_MS; waited += POLL_MS) {
    await wait(realClock, POLL_MS);
    if (!(await signalBrowser(profile, waited < CLOSING_LIMIT_MS ? 0 : 'SIGKILL'))) return;
  }
}
