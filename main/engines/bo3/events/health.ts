import { stat } from 'node:fs/promises';
import { resolve } from 'node:path';
import { errorText, fail, ok } from '#shared/result.ts';
import type { ProcessScan } from '../../../mods/diagnose/process-scan.ts';
import type { GameInbox } from '../../../mods/transport/command-transport.ts';
import { readInstalledVersion } from '../install/installed-runtime.ts';
import { blackOps3Context } from './context.ts';
import { createReadyLog } from './ready-log.ts';

/** The game notes its start a moment after it has opened its log. */
const LOG_SKEW_MS = 2000;

const unreachable = (message: string) => fail('MOD_UNREACHABLE', message);
const comparable = (path: string): string => path.toLowerCase().replaceAll('/', '\\');

/** The mod can't be asked: that it works is read off the game's process and its log. */
export function createHealthCheck({
  listRunningProcesses,
}: Pick<ProcessScan, 'listRunningProcesses'>): GameInbox['health'] {
  const blackOps3LogShowsReady = createReadyLog();

  async function startOf(executablePath: string): Promise<number | null> {
    const wanted = comparable(resolve(executablePath));
    const processes = await listRunningProcesses();
    return processes?.find(({ path }) => comparable(path) === wanted)?.started ?? null;
  }

  return async function checkBlackOps3Health(gameId) {
    try {
      const { executablePath, logPath, modRoot } = blackOps3Context(gameId);
      const started = await startOf(executablePath);
      if (started === null) return unreachable('Call of Duty: Black Ops III is not running.');
      const log = await stat(logPath).catch(() => null);
      if (!log) return unreachable('BO3 is running, but the Zombies mod log is not ready.');
      const isOfThisRun = started > 0 && log.mtimeMs >= started - LOG_SKEW_MS;
      if (!isOfThisRun || !(await blackOps3LogShowsReady(logPath, log, started))) {
        return unreachable(
          'BO3 is running, but the Kelvori Zombies mod has not reported ready for this session.',
        );
      }
      return ok({
        modVersion: (await readInstalledVersion(modRoot)) ?? 'unknown',
        gameVersion: 'Black Ops III',
        playerName: 'Streamer',
        worldName: 'Zombies',
        serverRunning: true,
        gameSlug: 'call-of-duty-black-ops-3-zombies',
      });
    } catch (error) {
      return unreachable(errorText(error));
    }
  };
}
