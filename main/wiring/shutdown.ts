import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import type { Log } from '#shared/log.ts';
import { errorText } from '#shared/result.ts';

const TASK_LIMIT_MS = 5000;

export interface ShutdownTask {
  /** For the log. */
  name: string;
  run(): unknown;
  limitMs?: number;
}

interface Dependencies {
  clock?: Clock;
  log: Log;
}

/**
 * Runs the shutdown tasks once, however often it is called. A task that fails or hangs blocks neither the others nor
 * the exit.
 */
export function createShutdown({ clock = realClock, log }: Dependencies) {
  const tasks: ShutdownTask[] = [];

  async function runTask({ name: task, run, limitMs = TASK_LIMIT_MS }: ShutdownTask): Promise<void> {
    let cancelLimit = () => {};
    const limit = new Promise<void>((resolve) => {
      cancelLimit = clock.after(limitMs, () => {
        log('warn', 'Shutdown task took too long', { task, limitMs });
        resolve();
      });
    });
    // A task's synchronous part is done before the next task starts.
    const work = (async () => run())().catch((error) => {
      log('warn', 'Shutdown task failed', { task, error: errorText(error) });
    });
    await Promise.race([work, limit]);
    cancelLimit();
  }

  let finish = () => {};
  const ended = new Promise<void>((resolve) => {
    finish = resolve;
  });
  let hasBegun = false;

  return {
    /** Tasks start in this order and run in parallel. */
    add: (...more: ShutdownTask[]): void => void tasks.push(...more),
    get hasBegun(): boolean {
      return hasBegun;
    },
    begin(): void {
      if (hasBegun) return;
      hasBegun = true;
      void Promise.all(tasks.map(runTask)).then(finish);
    },
    /** Resolves when every task is done or has timed out. */
    ended,
  };
}
