import { spawn } from 'node:child_process';
import { dirname } from 'node:path';

/** Starts a game as a detached process. Without a shell, so that no folder's name is interpreted. */
export const startProgram = (program: string): Promise<void> =>
  new Promise((resolve, reject) => {
    const child = spawn(program, { cwd: dirname(program), detached: true, stdio: 'ignore' });
    child.once('error', reject);
    child.once('spawn', () => {
      child.unref();
      resolve();
    });
  });
