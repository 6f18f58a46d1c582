import type { Log } from '#shared/log.ts';
import { errorText } from '#shared/result.ts';

export type StartStep = readonly [name: string, run: () => unknown];

interface Dependencies {
  /** The streamer may quit before the application has started. */
  goesOn(): boolean;
  log: Log;
}

/** One after another. Whatever a step comes to, the streamer gets a window. */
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
