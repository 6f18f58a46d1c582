import { monthKey } from '../feed/months.ts';

/** The rows' heights are fixed, so the window follows from the list's height alone. */
export const ITEM_HEIGHT = 52;
export const HEADING_HEIGHT = 28;
const MOST_ITEMS = 40;

export interface IndexRow<T> {
  item: T;
  /** The month that begins here; undated items have none. */
  heading: string | null;
}

/** The whole rows that fit from `start` on; at least one. */
export function indexRows<T extends { time: number }>(items: readonly T[], start: number, height: number) {
  const rows: IndexRow<T>[] = [];
  let free = height;
  let lastMonth: string | null = null;
  for (const item of items.slice(start, start + MOST_ITEMS)) {
    const month = monthKey(item.time);
    const heading = month === lastMonth ? null : month;
    free -= ITEM_HEIGHT + (heading ? HEADING_HEIGHT : 0);
    if (free < 0 && rows.length) break;
    rows.push({ item, heading });
    lastMonth = month;
  }
  return rows;
}

type Items = readonly { time: number }[];

/** The start of the window that ends just before `end`, so that paging back skips nothing. */
export function startBefore(items: Items, end: number, height: number): number {
  let start = Math.max(0, end - 1);
  while (start > 0 && start - 1 + indexRows(items, start - 1, height).length >= end) start -= 1;
  return start;
}

/** Shows the item at `position` in second place, and more above it where the list's end leaves room. */
export function startAround(items: Items, position: number, height: number): number {
  const second = Math.max(0, position - 1);
  const isInView = second + indexRows(items, second, height).length > position;
  return isInView ? Math.min(second, startBefore(items, items.length, height)) : position;
}
