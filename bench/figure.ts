import type { TestContext } from 'vitest';

interface Figure {
  what: string;
  value: number;
  unit: string;
  /** What the same machine needs at the very least, measured in the same run. */
  floor: { what: string; value: number };
}

interface Series {
  what: string;
  times: readonly number[];
}

const short = (value: number) => value.toLocaleString('en', { maximumSignificantDigits: 3 });

export const report = ({ annotate }: TestContext, { what, value, unit, floor }: Figure) =>
  annotate(
    `${what}: ${short(value)} ${unit}, ${short(value / floor.value)} × ${floor.what} (${short(floor.value)} ${unit})`,
  );

/** The value that this share of all values doesn't exceed. */
export function percentile(values: readonly number[], share: number): number {
  const sorted = [...values].sort((a, b) => a - b);
  return sorted[Math.ceil(sorted.length * share) - 1] ?? Number.NaN;
}

export const median = (values: readonly number[]): number => percentile(values, 0.5);

/** Reports one percentile of two series of times, the second being the floor. */
export const reportTimes = (context: TestContext, share: number, { what, times }: Series, floor: Series) =>
  report(context, {
    what,
    value: percentile(times, share),
    unit: 'ms',
    floor: { what: floor.what, value: percentile(floor.times, share) },
  });
