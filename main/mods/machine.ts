import { homedir } from 'node:os';
import type { RunTool } from '#node/run.ts';
import { runTool } from '#node/run.ts';
import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';

/** What the search for games and processes needs to know of the computer. */
export interface Machine {
  platform: NodeJS.Platform;
  env: NodeJS.ProcessEnv;
  home: string;
  /** The root folder of a drive letter. */
  driveRoot(letter: string): string;
  /** Runs one of the system's tools. */
  run: RunTool;
  clock: Clock;
}

export const thisMachine: Machine = {
  platform: process.platform,
  env: process.env,
  home: homedir(),
  driveRoot: (letter) => `${letter}:\\`,
  run: runTool,
  clock: realClock,
};
