/*
 * Counts uses per key in memory and refuses once a sliding window is full. The limiters hold no
 * counts themselves: all those made for one key share its list of times.
 */
import type { Clock } from '#shared/clock.ts';
import { refuse } from './errors.ts';

export interface Limiter {
  /** Refuses when the limit is used up. */
  check(): void;
  count(): void;
  /** Both. */
  use(): void;
  clear(): void;
}

/** So many in a sliding span of time, for each key. */
export function createLimits(clock: Clock) {
  const uses = new Map<string, number[]>();
  return (key: string, { limit, windowMs }: { limit: number; windowMs: number }): Limiter => {
    const recent = () => (uses.get(key) ?? []).filter((at) => clock.now() - at < windowMs);
    const limiter: Limiter = {
      check() {
        const [oldest, ...others] = recent();
        // With a limit of 3, two recent uses still pass and three refuse.
        if (oldest === undefined || others.length + 1 < limit) return;
        // In a window of 60,000 ms, an oldest use 45,500 ms ago gives 14.5, rounded up to 15.
        const seconds = Math.ceil((oldest + windowMs - clock.now()) / 1000);
        refuse('RATE_LIMITED', `Too many tries. Try again in ${seconds} seconds.`);
      },
      count() {
        uses.set(key, [...recent(), clock.now()]);
      },
      use() {
        limiter.check();
        limiter.count();
      },
      clear: () => void uses.delete(key),
    };
    return limiter;
  };
}
