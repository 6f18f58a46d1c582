import type { TestContext } from 'vitest';

interface Figure {
  what: string;
  value: number;
  unit: string;
  /** What the same machine needs at the very least, measured in the same run. */
  floor: { what: string; value: number };
}

const short = (value: number) => value.toLocaleString('en', { maximumSignificantDigits: 3 });

export const report = ({ annotate }: TestContext, { what, value, unit, floor }: Figure) =>
  annotate(
    `${what}: ${short(value)} ${unit}, ${short(value / floor.value)} × ${floor.what} (${short(floor.value)} ${unit})`,
  );

export function median(values: readonly number[]): number {
  const sorted = [...values].sort((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)] ?? Number.NaN;
}
