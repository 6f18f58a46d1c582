import { execFile, spawn } from 'node:child_process';
import type { EventEmitter } from 'node:events';
import { totalmem } from 'node:os';
import type { Readable, Writable } from 'node:stream';
import type { Machine } from '../mods/machine.ts';
import { thisMachine } from '../mods/machine.ts';

const SERVER_PORT = 25565;
const DEFAULT_RCON_PORT = 25575;

export interface JavaProcess extends EventEmitter {
  readonly pid?: number;
  readonly stdin: Writable;
  readonly stdout: Readable;
  readonly stderr: Readable;
  kill(signal: 'SIGKILL'): unknown;
}

type Output = { stdout: string; stderr: string };

/** What the Minecraft servers need of the computer that they run on. */
export interface McMachine extends Omit<Machine, 'run'> {
  arch: string;
  memoryBytes: number;
  folders: { userData: string; temp: string; documents: string };
  /** Of the application, for the user agent. */
  version: string;
  /** Where players join, and the first port that RCON tries. */
  ports: { game: number; rcon: number };
  /** Runs a program to its end. Unlike `runTool` it also returns the error output, where Java prints its version. */
  execPromise(program: string, args: readonly string[], timeoutMs?: number): Promise<Output>;
  spawnJava(java: string, args: readonly string[], cwd: string): JavaProcess;
}

const execPromise: McMachine['execPromise'] = (program, args, timeout = 10_000) =>
  new Promise((resolve, reject) => {
    // Windows looks for a program in the working folder first.
    const options = { cwd: process.env.SystemRoot, timeout, windowsHide: true };
    execFile(program, args, options, (error, stdout, stderr) =>
      error ? reject(error) : resolve({ stdout, stderr }),
    );
  });

export const realMcMachine = (app: Pick<McMachine, 'folders' | 'version'>): McMachine => ({
  ...thisMachine,
  ...app,
  arch: process.arch,
  memoryBytes: totalmem(),
  ports: { game: SERVER_PORT, rcon: DEFAULT_RCON_PORT },
  execPromise,
  spawnJava: (java, args, cwd) => spawn(java, args, { cwd, windowsHide: true }),
});
