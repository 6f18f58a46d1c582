import { execFile } from 'node:child_process';

export interface RunOptions {
  timeoutMs?: number;
  signal?: AbortSignal;
}

export type RunTool = (program: string, args: readonly string[], options?: RunOptions) => Promise<string>;

/** Runs a program without a shell, so that nothing in an argument is interpreted; resolves to what it printed. */
export const runTool: RunTool = (program, args, { timeoutMs = 0, signal } = {}) =>
  new Promise((resolve, reject) => {
    // Windows looks for a program in the working folder first, where a download of the same name may lie.
    const cwd = process.env.SystemRoot;
    const options = { cwd, timeout: timeoutMs, signal, windowsHide: true, maxBuffer: 32 * 1024 * 1024 };
    execFile(program, args, options, (error, stdout) => {
      if (error?.killed && !signal?.aborted) reject(new Error(`ETIMEDOUT: ${program} took too long`));
      else if (error) reject(error);
      else resolve(stdout);
    });
  });

/** Without this the answer comes in the machine's old code page, and folders with accents are never found. */
const UTF8 = '[Console]::OutputEncoding = [System.Text.UTF8Encoding]::new($false)\n';

/** Handed over encoded: quotes and line breaks arrive as they are. */
export const runPowerShell = (
  script: string,
  options?: RunOptions,
  run: RunTool = runTool,
): Promise<string> =>
  run(
    'powershell.exe',
    [
      '-NoProfile',
      '-NonInteractive',
      '-ExecutionPolicy',
      'Bypass',
      '-EncodedCommand',
      Buffer.from(UTF8 + script, 'utf16le').toString('base64'),
    ],
    options,
  );

/** A text literal. PowerShell takes typographic quotes for the plain one: in a folder's name they would end it, too. */
export const powerShellText = (text: string): string => `'${text.replace(/['‘’‚‛]/g, '$&$&')}'`;
