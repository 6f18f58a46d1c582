import type { Section } from './sections.ts';

export const HEAD_H = 26;
export const GAP = 10;
const TILE_HEIGHT = { min: 56, max: 70 };
/** Smaller tiles have to fill the page better by more than this. */
const CLEARLY_BETTER = 4;

/** The part of a section that lies on one page, under a head of its own. */
export interface Group {
  section: Section;
  /** How many of the section's tiles lie on earlier pages. */
  before: number;
  ids: string[];
}

interface Page {
  groups: Group[];
  height: number;
}

export interface Grid {
  columns: number;
  height: number;
}

export function columnsFor(width: number): number {
  if (!width) return 3;
  const tileWidth = width < 700 ? 186 : 206;
  return Math.max(2, Math.floor((width + GAP) / (tileWidth + GAP)));
}

/** A head never ends a page, and a page holds at least one row of tiles, however low it is. */
export function packPages(
  sections: readonly Section[],
  { columns, height }: Grid,
  tileHeight: number,
): Page[] {
  const pages: Page[] = [];
  const row = GAP + tileHeight;
  for (const section of sections) {
    for (let before = 0; before < section.ids.length; ) {
      let page = pages.at(-1);
      if (!page || page.height + GAP + HEAD_H + row > height) {
        page = { groups: [], height: -GAP };
        pages.push(page);
      }
      page.height += GAP + HEAD_H;
      const rows = Math.max(1, Math.floor((height - page.height) / row));
      const ids = section.ids.slice(before, before + rows * columns);
      page.groups.push({ section, before, ids });
      page.height += Math.ceil(ids.length / columns) * row;
      before += ids.length;
    }
  }
  return pages;
}

/** The tile height that best fills the page with `focusId`, or else the first. */
export function bestTileHeight(sections: readonly Section[], grid: Grid, focusId: string) {
  function layOut(tileHeight: number) {
    const pages = packPages(sections, grid, tileHeight);
    const holdsFocus = ({ groups }: Page) => groups.some(({ ids }) => ids.includes(focusId));
    const focusPage = Math.max(0, pages.findIndex(holdsFocus));
    return { tileHeight, pages, focusPage, unused: grid.height - (pages[focusPage]?.height ?? 0) };
  }
  let best = layOut(TILE_HEIGHT.max);
  for (let tileHeight = TILE_HEIGHT.max - 1; tileHeight >= TILE_HEIGHT.min; tileHeight--) {
    const layout = layOut(tileHeight);
    if (layout.unused < best.unused - CLEARLY_BETTER) best = layout;
  }
  return best;
}
