/*
 * Keeps the progress of each game's latest run in memory and starts new ones. A launch stores the
 * record, emits it once and gives the work a ProgressReporter that changes the same object; when
 * the work settles, the reporter ends the run. Callers and the listener get clones, so they can't
 * alter the live record. Launching doesn't look for a run in progress: callers ask runInFlight
 * first.
 */
import type { Clock } from '#shared/clock.ts';
import type { Log } from '#shared/log.ts';
import type { McSetupProgress, McSetupStepKey } from '#shared/minecraft/server.ts';
import { toPlainFailure } from '../plain-failure.ts';
import type { McSetupGame } from '../setup-game.ts';
import { ProgressReporter } from './progress.ts';

const STEPS: readonly McSetupStepKey[] = ['java', 'server', 'plugin', 'map', 'via', 'serversDat'];

export const setupSteps = (game: McSetupGame): McSetupStepKey[] =>
  STEPS.filter((key) => key !== 'map' || game.map);

/** Each game's latest setup or migration. Getter and listener get copies. */
export function createSetupRuns(clock: Clock, log: Log) {
  const runs = new Map<string, McSetupProgress>();
  let listener = (_: McSetupProgress) => {};

  const getSetupProgress = (gameId: string): McSetupProgress | null =>
    structuredClone(runs.get(gameId) ?? null);

  /** Registers the run synchronously, and returns its initial progress. */
  function launch(
    game: McSetupGame,
    kind: McSetupProgress['kind'],
    work: (reporter: ProgressReporter) => Promise<void>,
  ): McSetupProgress {
    const steps = setupSteps(game).map((key) => ({ key, state: 'waiting' as const }));
    const progress: McSetupProgress = {
      gameId: game.id,
      kind,
      steps,
      done: false,
      error: null,
      startedAt: clock.now(),
    };
    // Taken before the work is called: an async function runs at once up to its first await, and
    // could already have made a step active.
    const first = structuredClone(progress);
    const emit = () => listener(structuredClone(progress));
    const reporter = new ProgressReporter(progress, clock, emit);
    runs.set(game.id, progress);
    emit();
    // Not awaited, so the caller gets its answer while the work goes on. A rejection becomes the
    // run's error.
    work(reporter).then(
      () => reporter.end(null),
      (error) => {
        const { code, message } = toPlainFailure(error, 'SETUP_FAILED');
        log('warn', 'Minecraft: setup failed', { gameId: game.id, kind, code, message });
        reporter.end({ code, message });
      },
    );
    return first;
  }

  return {
    launch,
    getSetupProgress,
    // Null both for a game without a run and for one whose run has ended, since undefined isn't
    // false.
    runInFlight: (gameId: string) => (runs.get(gameId)?.done === false ? getSetupProgress(gameId) : null),
    setSetupProgressListener(next: (progress: McSetupProgress) => void): void {
      listener = next;
    },
  };
}

export type SetupRuns = ReturnType<typeof createSetupRuns>;
