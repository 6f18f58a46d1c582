import { realClock } from '#shared/clock.ts';

/** The system's clock counts whole milliseconds, and most gifts need no more than a few. */
export const preciseClock = { ...realClock, now: () => performance.timeOrigin + performance.now() };
