/*
 * Answers whether a game can take events, by mapping the state of its run to a ready-made failure
 * or to a success with the installed mod version. The run watch derives that state from process
 * and log, and the queue's waiting flag adds a hint to a success. Exceptions on the way become an
 * "unreachable" failure, so callers get a result instead of a rejection.
 */
import type { Clock } from '#shared/clock.ts';
import { LOADER_FAILURES } from '#shared/failures/games.ts';
import { GAME_AS_ADMINISTRATOR, GAME_LOADING, GAME_WITHOUT_MOD } from '#shared/games/game-status.ts';
import { errorText, fail, ok } from '#shared/result.ts';
import type { GameInbox } from '../../../mods/transport/command-transport.ts';
import { readInstalledVersion } from '../install/installed-runtime.ts';
import { blackOps3Context } from './context.ts';
import type { RunScan } from './game-run.ts';
import { createRunWatch } from './game-run.ts';

const unreachable = (message: string) => fail('MOD_UNREACHABLE', message);
/**
 * Has one answer for each run state except "ready". A missing log and a log without the marker
 * share a code, but differ in their message.
 */
const SILENT = {
  closed: unreachable(LOADER_FAILURES.zombiesClosed),
  'as administrator': fail(GAME_AS_ADMINISTRATOR, LOADER_FAILURES.zombiesAsAdministrator),
  'without log': fail(GAME_LOADING, LOADER_FAILURES.zombiesNoLog),
  loading: fail(GAME_LOADING, LOADER_FAILURES.zombiesLoading),
  'without mod': fail(GAME_WITHOUT_MOD, LOADER_FAILURES.zombiesWithoutMod),
};

interface Dependencies {
  processes: RunScan;
  clock: Pick<Clock, 'now'>;
  /** Whether events wait until the game is in front. */
  isWaiting(gameId: string): boolean;
}

export function createHealthCheck({ processes, clock, isWaiting }: Dependencies): GameInbox['health'] {
  // Created once per health check, so its log reader is kept from one call to the next.
  const gameRun = createRunWatch(processes, clock);

  return async function checkBlackOps3Health(id) {
    try {
      const { gameId, ...places } = blackOps3Context(id);
      const run = await gameRun(places);
      if (run !== 'ready') return SILENT[run];
      // While no events wait, the spread of false adds nothing and the "trouble" field is absent.
      return ok({
        modVersion: (await readInstalledVersion(places.modRoot)) ?? 'unknown',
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
