import { spawn } from 'node:child_process';

/** Chromium refuses to run as root with its sandbox; nobody but a container does that. */
const AS_ROOT = process.getuid?.() === 0 ? ['--no-sandbox'] : [];

/** The exit code of a build in its source folder that wants to be started again. */
export const START_AGAIN = 75;

/** Tells the process that runs Electron what the next start's arguments are. */
export const askForStart = (args: readonly string[]): Promise<void> =>
  new Promise((resolve) => {
    if (process.send) process.send(args, undefined, undefined, () => resolve());
    else resolve();
  });

/** Runs a built main process in Electron; completes with its exit code. */
export async function runElectron(
  program: string,
  mainFile: string,
  args: readonly string[],
): Promise<number> {
  // The terminal tells both processes of Ctrl+C, and the other one ends in order.
  process.on('SIGINT', () => {});
  let next = args;
  for (;;) {
    const child = spawn(program, [...AS_ROOT, mainFile, ...next], {
      stdio: ['inherit', 'inherit', 'inherit', 'ipc'],
    });
    next = [];
    child.on('message', (wanted) => {
      next = wanted as string[];
    });
    const end = () => void child.kill('SIGTERM');
    process.once('SIGTERM', end);
    const code = await new Promise<number>((resolve, reject) => {
      child.once('error', reject);
      child.once('exit', (exitCode) => resolve(exitCode ?? 1));
    });
    process.off('SIGTERM', end);
    if (code !== START_AGAIN) return code;
  }
}
