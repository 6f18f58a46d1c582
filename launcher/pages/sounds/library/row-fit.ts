/** A `SoundRow` and the gap below it. Counting rows spares rendering 500 of them to measure. */
const GAP = 6;
export const ROW_PITCH = 52 + GAP;

export const heightOfRows = (count: number): number => Math.max(0, count * ROW_PITCH - GAP);

/** All rows when they fit; otherwise the whole ones above the `reserve`, and at least one. */
export const fitRows = (count: number, height: number, reserve: number): number =>
  heightOfRows(count) <= height
    ? count
    : Math.min(count, Math.max(1, Math.floor((height - reserve + GAP) / ROW_PITCH)));
