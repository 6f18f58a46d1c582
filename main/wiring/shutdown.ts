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
 * The end of the application: everything open is closed and stored, once, however often the end is asked for. A task
 * that fails or hangs keeps neither the others nor the process.
 */
export function createShutdown({ clock = realClock, log }: Dependencies) {
  const tasks: ShutdownTask[] = [];

  async function carryOut({ name: task, run, limitMs = TASK_LIMIT_MS }: ShutdownTask): Promise<void> {
    let cancelLimit = () => {};
    const limit = new Promise<void>((resolve) => {
      cancelLimit = clock.after(limitMs, () => {
        log('warn', 'Shutdown task took too long', { task, limitMs });
        resolve();
      });
    });
    // What a task does before its first wait is done before the next task begins.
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
    /** They begin in this order and run side by side. */
    add: (...more: ShutdownTask[]): void => void tasks.push(...more),
    get hasBegun(): boolean {
      return hasBegun;
    },
    begin(): void {
      if (hasBegun) return;
      hasBegun = true;
      void Promise.all(tasks.map(carryOut)).then(finish);
    },
    /** Everything is closed, or was given up. */
    ended,
  };
}
