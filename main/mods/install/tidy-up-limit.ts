import type { Clock } from '#shared/clock.ts';

/** The next operation begins 5 s after a stop at the latest; the stopped one may write nothing by then. */
const TIDY_UP_LIMIT_MS = 4500;

/** Answers a check that throws once an operation has been stopped for too long to put anything in order. */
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
