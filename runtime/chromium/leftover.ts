import { existsSync } from 'node:fs';
import { listProcesses } from '#node/processes.ts';
import { realClock, wait } from '#shared/clock.ts';

const POLL_MS = 50;
const CLOSING_LIMIT_MS = 5000;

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
