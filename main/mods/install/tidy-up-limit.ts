import type { Clock } from '#shared/clock.ts';

/** The next operation starts 5 s after a stop at the latest; the stopped one must not write any more by then. */
const TIDY_UP_LIMIT_MS = 4500;

/** Returns a check that throws once a stopped operation has run out of time for its clean-up. */
export function tidyUpLimit(signal: AbortSignal, clock: Clock): () => void {
  let stoppedAt: number | null = signal.aborted ? clock.now() : null;
  signal.addEventListener(
    'abort',
    () => {
      stoppedAt = clock.now();
    },
    { once: true },
  );
  return () => {
    if (stoppedAt !== null && clock.now() - stoppedAt > TIDY_UP_LIMIT_MS) throw signal.reason;
  };
}
