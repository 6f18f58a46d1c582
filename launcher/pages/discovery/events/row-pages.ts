const FALLBACK_PAGE_SIZE = 12;
/** Layout rounds to fractions of a pixel. */
const TOLERANCE = 1;

export interface RowPage {
  start: number;
  /** The index after the page's last card. */
  end: number;
  /** 0 when the grid couldn't be measured. */
  rows: number;
}

/** Splits laid-out cards into pages of whole rows. A row higher than the box has a page of its own. */
export function wholeRowPages(
  cards: readonly { top: number; height: number }[],
  boxHeight: number,
): RowPage[] {
  const rows: { start: number; top: number; bottom: number }[] = [];
  cards.forEach(({ top, height }, index) => {
    const row = rows.at(-1);
    if (row && Math.abs(top - row.top) <= TOLERANCE) row.bottom = Math.max(row.bottom, top + height);
    else rows.push({ start: index, top, bottom: top + height });
  });

  const pages: RowPage[] = [];
  let pageTop = 0;
  for (const row of rows) {
    const page = pages.at(-1);
    if (page && row.bottom - pageTop <= boxHeight + TOLERANCE) {
      page.rows += 1;
      continue;
    }
    if (page) page.end = row.start;
    pages.push({ start: row.start, end: cards.length, rows: 1 });
    pageTop = row.top;
  }
  return pages;
}

export const fallbackPages = (count: number): RowPage[] =>
  Array.from({ length: Math.ceil(count / FALLBACK_PAGE_SIZE) }, (_, page) => ({
    start: page * FALLBACK_PAGE_SIZE,
    end: Math.min(count, (page + 1) * FALLBACK_PAGE_SIZE),
    rows: 0,
  }));
