import type { Log } from '#shared/log.ts';
import { errorText } from '#shared/result.ts';

export type StartStep = readonly [name: string, run: () => unknown];

interface Dependencies {
  /** False once the streamer has quit during the start. */
  goesOn(): boolean;
  log: Log;
}

/** Runs the steps in order. A failed step is logged and skipped, so that the window opens in any case. */
export async function runStartSteps(
  steps: readonly StartStep[],
  { goesOn, log }: Dependencies,
): Promise<void> {
  for (const [step, run] of steps) {
    if (!goesOn()) return;
    try {
      await run();
    } catch (error) {
      log('error', 'Start step failed', { step, error: errorText(error) });
    }
  }
}
