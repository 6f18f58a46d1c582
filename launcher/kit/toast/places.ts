/** Part of the toasts' column, in pixels above its floor. */
export interface Span {
  from: number;
  to: number;
}

export const GAP_PX = 10;

/**
 * The lowest free place for a toast, or the one that it has while that is free. What is in its way comes in order of
 * importance: where there isn't room beside all of it, the toast covers what matters least. A list counts as one.
 */
export function findPlace(
  height: number,
  room: number,
  inTheWay: readonly (Span | readonly Span[])[],
  present = 0,
): number {
  let place = present;
  let respected: Span[] = [];
  for (const next of inTheWay) {
    const spans = respected.concat(next);
    const above = spans.map(({ to }) => to + GAP_PX).toSorted((a, b) => a - b);
    const free = [present, 0, ...above].find(
      (at) =>
        at + height <= room &&
        spans.every(({ from, to }) => at >= to + GAP_PX || at + height + GAP_PX <= from),
    );
    if (free === undefined) continue;
    place = free;
    respected = spans;
  }
  return place;
}
