export interface MonthGroup {
  /** "2025-03" */
  key: string;
  count: number;
}

type Timed = { time: number };

/** Null for an item without a date. */
export function monthKey(time: number): string | null {
  if (!time) return null;
  const date = new Date(time);
  return `${date.getFullYear()}-${String(date.getMonth() + 1).padStart(2, '0')}`;
}

/** Every month of `all`, newest first, with the number of `shown` items in it. */
export function monthsWithCounts(all: readonly Timed[], shown: readonly Timed[]): MonthGroup[] {
  const counts = new Map<string | null, number>();
  for (const { time } of shown) {
    const key = monthKey(time);
    counts.set(key, (counts.get(key) ?? 0) + 1);
  }
  const keys = new Set(all.flatMap(({ time }) => monthKey(time) ?? []));
  return [...keys]
    .sort()
    .reverse()
    .map((key) => ({ key, count: counts.get(key) ?? 0 }));
}
