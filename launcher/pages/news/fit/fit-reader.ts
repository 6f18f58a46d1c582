import { find, findAll } from './marks.ts';
import {
  bottomIn,
  cutRows,
  hasLayout,
  heightOf,
  markLast,
  rowsOf,
  setHidden,
  shownRows,
  TOLERANCE,
} from './rows.ts';

const LEAST_HISTORY_ROWS = 3;
const LEAST_NEXT_ART = 70;
const POSTER_GAP = 14;
const POSTER_NAME_LINE = 26;
/** Below this a tile has no room for a name, and a row none for posters. */
const LEAST_POSTER = 110;

/** Shows whole rows, from as far up as leaves the open release in view. */
function fitHistory(list: HTMLElement): void {
  const rows = rowsOf(list);
  setHidden(rows, false);
  list.toggleAttribute('data-tight', false);
  const anchorAt = Math.max(
    0,
    rows.findIndex((row) => row.hasAttribute('aria-current')),
  );
  const anchor = rows[anchorAt];
  if (!anchor) return;

  const excess = bottomIn(list, anchor) - heightOf(list);
  const start = rows.findIndex((row) => bottomIn(list, row) - heightOf(row) >= excess - TOLERANCE);
  const isTight = start < 0 || start > anchorAt;
  list.toggleAttribute('data-tight', isTight);
  setHidden(rows.slice(0, isTight ? anchorAt : start), true);
  cutRows(list, heightOf(list), 1);
  markLast(list);
}

/** The next card gives way where the history would be left too few rows. Returns how many releases are shown. */
export function fitContext(column: HTMLElement): number {
  const list = find(column, 'history');
  if (!list || !hasLayout(column)) return 0;
  const next = find(column, 'next');
  const art = next && find(next, 'art');
  if (next) next.hidden = false;
  fitHistory(list);
  const lacksRows = shownRows(list).length < Math.min(LEAST_HISTORY_ROWS, rowsOf(list).length);
  if (next && art && (lacksRows || heightOf(art) < LEAST_NEXT_ART)) {
    next.hidden = true;
    fitHistory(list);
  }
  return findAll(list, 'release').filter(({ hidden }) => !hidden).length;
}

/** How many posters fill a row of this size, and how wide each is. The last place may go to the "more" tile. */
export function posterTiles(width: number, height: number, posters: number) {
  const natural = ((height - POSTER_NAME_LINE) * 2) / 3;
  const places = Math.max(1, Math.floor((width + POSTER_GAP) / (natural + POSTER_GAP)));
  return {
    shown: posters > places ? places - 1 : posters,
    tileWidth: Math.floor((width - POSTER_GAP * (places - 1)) / places),
  };
}

export function fitPosters(strip: HTMLElement): void {
  const row = find(strip, 'posters');
  const more = find(strip, 'more-posters');
  if (!row || !more) return;
  row.hidden = false;
  const tiles = findAll(row, 'poster');
  const total = Number(row.dataset.total);
  const { shown, tileWidth } = posterTiles(row.clientWidth, row.clientHeight, total);
  row.hidden = row.clientHeight < LEAST_POSTER;
  row.style.setProperty('--tile-width', `${tileWidth}px`);
  row.toggleAttribute('data-tight', tileWidth < LEAST_POSTER);
  setHidden(tiles.slice(0, shown), false);
  setHidden(tiles.slice(shown), true);
  const rest = total - Math.min(shown, tiles.length);
  more.hidden = rest === 0;
  find(more, 'count')?.replaceChildren(`+${rest}`);
}
