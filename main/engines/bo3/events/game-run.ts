import { stat } from 'node:fs/promises';
import { basename, resolve } from 'node:path';
import type { Clock } from '#shared/clock.ts';
import type { ProcessScan, ProcessScanOptions } from '../../../mods/diagnose/process-scan.ts';
import type { GamePlaces } from './context.ts';
import { createReadyLog } from './ready-log.ts';

/** The recorded start of the process may be a little later than the first write to its log. */
const LOG_SKEW_MS = 2000;
/** A mod that was started with its game has mostly reported ready by then. */
const LOADING_LIMIT_MS = 90_000;

type GameRun = 'closed' | 'as administrator' | 'without log' | 'loading' | 'without mod' | 'ready';

export type RunScan = Pick<ProcessScan, 'listRunningProcesses' | 'commandLineOf'>;

const comparable = (path: string): string => path.toLowerCase().replaceAll('/', '\\');

/** Whether the game was told to load another mod, or none. A command line that can't be read tells nothing. */
function leavesOut(modRoot: string, commandLine: string): boolean {
  const loaded = [...commandLine.matchAll(/\+set\s+"?fs_game"?\s+"?([^\s"]*)/gi)].at(-1)?.[1];
  return commandLine !== '' && loaded?.toLowerCase() !== basename(modRoot).toLowerCase();
}

/** The mod has no health check, so its state is derived from the game's process and log. */
export function createRunWatch({ listRunningProcesses, commandLineOf }: RunScan, clock: Pick<Clock, 'now'>) {
  const blackOps3LogShowsReady = createReadyLog();

  return async function gameRun(
    { executablePath, modRoot, logPath }: GamePlaces,
    options?: ProcessScanOptions,
  ): Promise<GameRun> {
    const wanted = comparable(resolve(executablePath));
    const processes = await listRunningProcesses(options);
    const game = processes?.find(({ path }) => comparable(path) === wanted);
    if (!game) {
      const name = basename(executablePath).toLowerCase();
      return processes?.some(({ path }) => path === name) ? 'as administrator' : 'closed';
    }
    const { started } = game;
    const log = await stat(logPath).catch(() => null);
    const isOfThisRun = log && started > 0 && log.mtimeMs >= started - LOG_SKEW_MS;
    if (isOfThisRun && (await blackOps3LogShowsReady(logPath, log, started))) return 'ready';
    const isOverdue = started > 0 && clock.now() - started > LOADING_LIMIT_MS;
    if (isOverdue && leavesOut(modRoot, await commandLineOf(game))) return 'without mod';
    return log ? 'loading' : 'without log';
  };
}
