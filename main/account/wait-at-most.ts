import type { Clock } from '#shared/clock.ts';

/** Resolves to false when the work takes longer than this; it then goes on. True doesn't mean that it succeeded. */
export const waitAtMost = (clock: Clock, ms: number, work: Promise<unknown>): Promise<boolean> =>
  new Promise((resolve) => {
    const cancel = clock.after(ms, () => resolve(false));
    const done = () => {
      cancel();
      resolve(true);
    };
    work.then(done, done);
  });
