import type { Clock } from '#shared/clock.ts';

/** Waits for some work, but no longer than this; false: it still goes on. It may also have failed. */
export const waitAtMost = (clock: Clock, ms: number, work: Promise<unknown>): Promise<boolean> =>
  new Promise((resolve) => {
    const cancel = clock.after(ms, () => resolve(false));
    const done = () => {
      cancel();
      resolve(true);
    };
    work.then(done, done);
  });
