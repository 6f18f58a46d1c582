import type { Clock } from '#shared/clock.ts';

/** Waits for some work, but no longer than this. The work goes on by itself, and may also fail. */
export const waitAtMost = (clock: Clock, ms: number, work: Promise<unknown>): Promise<void> =>
  new Promise((resolve) => {
    const cancel = clock.after(ms, resolve);
    const done = () => {
      cancel();
      resolve();
    };
    work.then(done, done);
  });
