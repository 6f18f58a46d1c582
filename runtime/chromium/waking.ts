import type { Clock } from '#shared/clock.ts';

const LOOK_EVERY_MS = 5000;
/** More than a busy machine would be late. */
const SLEPT_MS = 30_000;

/** Nobody tells a plain process that the machine slept, but its timer then comes far too late. */
export function watchWaking(clock: Clock, onWake: () => void): () => void {
  let last = clock.now();
  return clock.every(LOOK_EVERY_MS, () => {
    const slept = clock.now() - last - LOOK_EVERY_MS;
    last = clock.now();
    if (slept > SLEPT_MS) onWake();
  });
}
