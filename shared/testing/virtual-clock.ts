import type { Clock } from '../clock.ts';

export interface VirtualClock extends Clock {
  /** Lets time pass; whatever falls due runs in its order. */
  advance(ms: number): Promise<void>;
}

/** Lets everything run that waits for nothing but its turn. */
export const settled = (): Promise<void> => new Promise((resolve) => setImmediate(resolve));

/** Time that only passes when a test says so. */
export function virtualClock(start = Date.UTC(2026, 2, 2, 18)): VirtualClock {
  let now = start;
  let timers: { at: number; run: () => void }[] = [];
  const after = (ms: number, run: () => void) => {
    const timer = { at: now + Math.max(0, ms), run };
    timers.push(timer);
    return () => {
      timers = timers.filter((other) => other !== timer);
    };
  };
  return {
    now: () => now,
    after,
    every(ms, run) {
      const again = () => {
        cancel = after(ms, again);
        run();
      };
      let cancel = after(ms, again);
      return () => cancel();
    },
    async advance(ms) {
      const end = now + ms;
      for (;;) {
        // What runs now may want to wait, too.
        await settled();
        const [next] = timers.filter((timer) => timer.at <= end).sort((a, b) => a.at - b.at);
        if (!next) break;
        timers = timers.filter((timer) => timer !== next);
        now = next.at;
        next.run();
      }
      now = end;
    },
  };
}
