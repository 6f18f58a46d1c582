import { stat } from 'node:fs/promises';
import { resolve } from 'node:path';
import type { Clock } from '#shared/clock.ts';
import type { ProcessScan, ProcessScanOptions } from '../../../mods/diagnose/process-scan.ts';
import type { GamePlaces } from './context.ts';
import { createReadyLog } from './ready-log.ts';

/** The recorded start of the process may be a little later than the first write to its log. */
const LOG_SKEW_MS = 2000;
/** A mod that was started with its game has reported ready by then. */
const LOADING_LIMIT_MS = 90_000;

export type GameRun = 'closed' | 'without log' | 'loading' | 'without mod' | 'ready';

const comparable = (path: string): string => path.toLowerCase().replaceAll('/', '\\');

/** The mod has no health check, so its state is derived from the game's process and log. */
export function createRunWatch(
  { listRunningProcesses }: Pick<ProcessScan, 'listRunningProcesses'>,
  clock: Pick<Clock, 'now'>,
) {
  const blackOps3LogShowsReady = createReadyLog();

  return async function gameRun(
    { executablePath, logPath }: Pick<GamePlaces, 'executablePath' | 'logPath'>,
    options?: ProcessScanOptions,
  ): Promise<GameRun> {
    const wanted = comparable(resolve(executablePath));
    const processes = await listRunningProcesses(options);
    const started = processes?.find(({ path }) => comparable(path) === wanted)?.started;
    if (started === undefined) return 'closed';
    const log = await stat(logPath).catch(() => null);
    const isOfThisRun = log && started > 0 && log.mtimeMs >= started - LOG_SKEW_MS;
    if (isOfThisRun && (await blackOps3LogShowsReady(logPath, log, started))) return 'ready';
    if (started > 0 && clock.now() - started > LOADING_LIMIT_MS) return 'without mod';
    return log ? 'loading' : 'without log';
  };
}
