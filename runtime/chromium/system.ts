import { spawn } from 'node:child_process';
import { access } from 'node:fs/promises';

const OPENERS: Partial<Record<NodeJS.Platform, string[]>> = {
  win32: ['rundll32', 'url.dll,FileProtocolHandler'],
  darwin: ['open'],
};
/** An opener that still runs by then has found its program. */
const PATIENCE_MS = 3000;

/** Hands an address or a path to the system as one argument, never through a shell. */
export function openExternal(target: string): Promise<void> {
  const [program = '', ...args] = OPENERS[process.platform] ?? ['xdg-open'];
  return new Promise((resolve, reject) => {
    const child = spawn(program, [...args, target], { detached: true, stdio: 'ignore' });
    const patience = setTimeout(resolve, PATIENCE_MS);
    child.once('error', reject);
    child.once('exit', (code) => {
      clearTimeout(patience);
      if (code) reject(new Error(`${program} ended with ${code}`));
      else resolve();
    });
    child.unref();
  });
}

export async function openPath(path: string): Promise<void> {
  // Not every system says that there is nothing to open.
  await access(path);
  await openExternal(path);
}
