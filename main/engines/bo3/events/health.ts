import type { Clock } from '#shared/clock.ts';
import { LOADER_FAILURES } from '#shared/failures/games.ts';
import { GAME_WITHOUT_MOD } from '#shared/games/game-status.ts';
import { errorText, fail, ok } from '#shared/result.ts';
import type { ProcessScan } from '../../../mods/diagnose/process-scan.ts';
import type { GameInbox } from '../../../mods/transport/command-transport.ts';
import { readInstalledVersion } from '../install/installed-runtime.ts';
import { blackOps3Context } from './context.ts';
import type { GameRun } from './game-run.ts';
import { createRunWatch } from './game-run.ts';

const unreachable = (message: string) => fail('MOD_UNREACHABLE', message);
const SILENT: Readonly<Record<Exclude<GameRun, 'ready'>, string>> = {
  closed: LOADER_FAILURES.zombiesClosed,
  'without log': LOADER_FAILURES.zombiesNoLog,
  loading: LOADER_FAILURES.zombiesLoading,
  'without mod': LOADER_FAILURES.zombiesWithoutMod,
};

interface Dependencies {
  processes: Pick<ProcessScan, 'listRunningProcesses'>;
  clock: Pick<Clock, 'now'>;
  /** Whether events wait until the game is in front. */
  isWaiting(gameId: string): boolean;
}

export function createHealthCheck({ processes, clock, isWaiting }: Dependencies): GameInbox['health'] {
  const gameRun = createRunWatch(processes, clock);

  return async function checkBlackOps3Health(id) {
    try {
      const { gameId, modRoot, ...places } = blackOps3Context(id);
      const run = await gameRun(places);
      if (run === 'without mod') return fail(GAME_WITHOUT_MOD, SILENT[run]);
      if (run !== 'ready') return unreachable(SILENT[run]);
      return ok({
        modVersion: (await readInstalledVersion(modRoot)) ?? 'unknown',
        gameVersion: 'Black Ops III',
        playerName: 'Streamer',
        worldName: 'Zombies',
        serverRunning: true,
        gameSlug: 'call-of-duty-black-ops-3-zombies',
        ...(isWaiting(gameId) && { trouble: 'in-background' }),
      });
    } catch (error) {
      return unreachable(errorText(error));
    }
  };
}
