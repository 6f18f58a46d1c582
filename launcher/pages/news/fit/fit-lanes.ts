import { find } from './marks.ts';
import type { CountText } from './rows.ts';
import {
  bottomIn,
  clampLines,
  cutRows,
  fitList,
  hasLayout,
  heightOf,
  hiddenCount,
  markLast,
  overflows,
  resetLines,
  rowsOf,
  setHidden,
  shownLines,
  shownRows,
  TOLERANCE,
  writeHiddenLines,
} from './rows.ts';

const LEAST_POST_TEXT = 68;
const POST_LINE_HEIGHT = 21.7;
const LEAST_LINES = 2;

/** Ends the text on a whole line. */
function fitPostText(box: HTMLElement): void {
  const room = heightOf(box) + TOLERANCE;
  const paragraphs = rowsOf(box);
  const cutAt = paragraphs.findIndex((paragraph) => bottomIn(box, paragraph) > room);
  const cut = paragraphs[cutAt];
  if (!cut) return;
  const lines = Math.floor((room - bottomIn(box, cut) + heightOf(cut)) / POST_LINE_HEIGHT);
  const isKept = lines >= LEAST_LINES;
  if (isKept) clampLines(cut, lines);
  setHidden(paragraphs.slice(isKept ? cutAt + 1 : cutAt), true);
}

/** Gives up older releases, then lines of the newest one, for as long as `needsRoom`. */
function squeezeTimeline(timeline: HTMLElement, needsRoom: () => boolean): void {
  const [newest, ...older] = shownRows(timeline);
  const spare = [...(newest ? shownLines(newest).slice(LEAST_LINES) : []), ...older];
  while (spare.length && needsRoom()) setHidden(spare.splice(-1), true);
}

interface LaneLabels {
  moreChanges: CountText;
  older: CountText;
  allShown: CountText;
}

/** The newest post and the application's releases share the lane's height. */
export function fitLaneA(lane: HTMLElement, labels: LaneLabels): void {
  if (!hasLayout(lane)) return;
  const text = find(lane, 'post-text');
  const timeline = find(lane, 'timeline');
  setHidden([...rowsOf(text), ...rowsOf(timeline)], false);
  for (const paragraph of rowsOf(text)) clampLines(paragraph);

  if (timeline) {
    rowsOf(timeline).forEach(resetLines);
    // In one measurement, what couldn't fit even alone.
    cutRows(timeline, heightOf(lane), 1);
    // A short post needs no more than its own height.
    const isTextSqueezed = () => text !== null && heightOf(text) < LEAST_POST_TEXT && overflows(text);
    squeezeTimeline(timeline, () => isTextSqueezed() || overflows(lane));

    markLast(timeline);
    for (const release of shownRows(timeline)) writeHiddenLines(release, labels.moreChanges);
    const hidden = hiddenCount(timeline);
    const count = hidden ? labels.older(hidden) : labels.allShown(shownRows(timeline).length);
    find(lane, 'timeline-count')?.replaceChildren(count);
  }
  if (text) fitPostText(text);
}

/** The note on the games that are on the board takes its large form only where that costs no row. */
export function fitNewGames(lane: HTMLElement): void {
  const list = find(lane, 'game-list');
  if (!list || !hasLayout(lane)) return;
  const note = find(lane, 'on-board');
  const gap = find(lane, 'gap');
  const fitWith = (isBig: boolean) => {
    note?.toggleAttribute('data-big', isBig);
    return fitList(list);
  };
  const shown = fitWith(false);
  if (note && (fitWith(true) < shown || (gap && heightOf(gap) < 1))) fitWith(false);
}
