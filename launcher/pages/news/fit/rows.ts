import { find } from './marks.ts';

/** Layout is fractional, and `clientHeight` is rounded. */
export const TOLERANCE = 0.5;

export type CountText = (count: number) => string;

export const rowsOf = (list: Element | null): HTMLElement[] =>
  [...(list?.children ?? [])].filter((row) => row instanceof HTMLElement);
export const shownRows = (list: Element | null): HTMLElement[] => rowsOf(list).filter((row) => !row.hidden);

export function setHidden(rows: readonly HTMLElement[], hidden: boolean): void {
  for (const row of rows) row.hidden = hidden;
}

export const heightOf = (element: Element): number => element.getBoundingClientRect().height;
export const hasLayout = (element: Element): boolean => heightOf(element) > 0;
export const overflows = (box: Element): boolean => box.scrollHeight > box.clientHeight + 1;
export const bottomIn = (box: Element, row: Element): number =>
  row.getBoundingClientRect().bottom - box.getBoundingClientRect().top;

/** Hides the first row that ends below `room` and all after it, so that a short row never slips into a gap. */
export function cutRows(list: HTMLElement, room = heightOf(list), keep = 0): void {
  const rows = shownRows(list);
  const cut = rows.findIndex((row, index) => index >= keep && bottomIn(list, row) > room + TOLERANCE);
  if (cut >= 0) setHidden(rows.slice(cut), true);
}

/** Shows whole rows only, and returns how many. */
export function fitList(list: HTMLElement): number {
  setHidden(rowsOf(list), false);
  cutRows(list);
  return shownRows(list).length;
}

/** A timeline's line ends at its last shown row. `:has()` could tell, but would restyle the page at every cut. */
export function markLast(list: HTMLElement): void {
  const last = shownRows(list).at(-1);
  for (const row of rowsOf(list)) row.toggleAttribute('data-last', row === last);
}

/** Without `lines` the style sheet's own clamp holds again. */
export function clampLines(text: Element | null | undefined, lines?: number): void {
  if (text instanceof HTMLElement) text.style.webkitLineClamp = lines ? String(lines) : '';
}

/** Rows that were cut, or never rendered. */
export const hiddenCount = (list: HTMLElement): number => Number(list.dataset.total) - shownRows(list).length;

export const shownLines = (owner: Element): HTMLElement[] => shownRows(find(owner, 'entries'));

/** Shows every entry of a card or a release again. */
export function resetLines(owner: Element): void {
  const lines = rowsOf(find(owner, 'entries'));
  setHidden(lines, false);
  clampLines(lines[0]?.lastElementChild);
  find(owner, 'count')?.replaceChildren();
}

export function writeHiddenLines(owner: Element, text: CountText): void {
  const entries = find(owner, 'entries');
  const hidden = entries ? hiddenCount(entries) : 0;
  if (hidden > 0) find(owner, 'count')?.replaceChildren(text(hidden));
}
