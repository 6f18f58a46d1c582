import { find, findAll } from './marks.ts';
import type { CountText } from './rows.ts';
import {
  bottomIn,
  clampLines,
  heightOf,
  overflows,
  resetLines,
  setHidden,
  shownLines,
  TOLERANCE,
  writeHiddenLines,
} from './rows.ts';

const SHORT_WINDOW = 900;
/** The least height of the art, in the first and in the second row. */
const LEAST_ART = { tall: [200, 104], short: [130, 92] } as const;
/** A cut that frees less than this isn't worth a line. */
const LEAST_GAIN = 16;
const LINES_PADDING = 10;
const LINE_HEIGHT = 19.6;

/** Folds months into "Earlier" from the oldest on, but never the newest or the active one. Returns their keys. */
export function fitMonths(strip: HTMLElement): string[] {
  const months = findAll(strip, 'month');
  const earlier = find(strip, 'earlier');
  const last = months.at(-1);
  setHidden(months, false);
  if (!earlier) return [];
  const fits = (button: Element) =>
    button.getBoundingClientRect().right <= strip.getBoundingClientRect().right + TOLERANCE;

  earlier.hidden = !last || fits(last);
  for (const month of months.slice(1).reverse()) {
    if (earlier.hidden || fits(earlier)) break;
    month.hidden = !month.hasAttribute('aria-current');
  }
  return months.flatMap(({ hidden, dataset }) => (hidden && dataset.month) || []);
}

function naturalHeight(card: HTMLElement): number {
  const notes = find(card, 'notes');
  const entries = find(card, 'entries');
  if (notes) return heightOf(notes);
  return entries ? Math.max(0, ...shownLines(card).map((line) => bottomIn(entries, line))) : 0;
}

/** Takes lines from the tallest cards until the row is clearly lower; changes nothing if it can't be. */
function shortenRow(cards: HTMLElement[]): boolean {
  const goal = Math.max(...cards.map(naturalHeight)) - LEAST_GAIN;
  const cut: HTMLElement[] = [];
  for (const card of cards) {
    // The lead has two columns, where one line less may free nothing.
    const spare = shownLines(card).slice(1);
    while (naturalHeight(card) > goal) {
      const line = spare.pop();
      if (!line) {
        setHidden(cut, false);
        return false;
      }
      line.hidden = true;
      cut.push(line);
    }
  }
  return true;
}

function fitSidewaysLead(lead: HTMLElement): void {
  const entries = find(lead, 'entries');
  if (!entries) return;
  const [first, ...spare] = shownLines(lead);
  while (spare.length && overflows(entries)) setHidden(spare.splice(-1), true);
  if (!overflows(entries)) return;
  clampLines(
    first?.lastElementChild,
    Math.max(1, Math.floor((entries.clientHeight - LINES_PADDING) / LINE_HEIGHT)),
  );
}

/** Hides entry lines until every card's art has its least height. */
export function fitCards(board: HTMLElement, isNarrow: boolean, moreLabel: CountText): void {
  const cards = findAll(board, 'card');
  cards.forEach(resetLines);
  const [firstArt, secondArt] = LEAST_ART[innerHeight < SHORT_WINDOW ? 'short' : 'tall'];
  const lacksArt = ([card]: HTMLElement[], least: number) => {
    const art = card && find(card, 'art');
    return Boolean(art && heightOf(art) < least);
  };

  let rows = [
    { row: isNarrow ? [] : cards.slice(0, 2), least: firstArt },
    { row: cards.slice(isNarrow ? 1 : 2), least: secondArt },
  ];
  // The rows share the height, so they take turns. Each turn hides a line or ends its row.
  while (rows.length) rows = rows.filter(({ row, least }) => lacksArt(row, least) && shortenRow(row));

  if (isNarrow && cards[0]) fitSidewaysLead(cards[0]);
  for (const card of cards) writeHiddenLines(card, moreLabel);
}
