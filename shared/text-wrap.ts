import { lettersOf } from './letters.ts';
import type { Pieces } from './text-breaks.ts';
import { normalizeLabel, piecesOf, SOFT_HYPHEN } from './text-breaks.ts';
import type { Lettering } from './text-width.ts';
import { SPARE } from './text-width.ts';

/** Lines that end within a word keep the mark that says so. */
const SOFT_BREAK = /[\u00ad\u200b]$/;

/** For drawings, which know no soft hyphens. */
export const shownLine = (line: string): string =>
  line.replace(SOFT_BREAK, (mark) => (mark === SOFT_HYPHEN ? '-' : ''));

/** Where the browser might break a line anew: before the "to:" of "Deliver to:", and after a hyphen. */
const keepTogether = (line: string): string =>
  line.replace(/ (?=[^ ]+[:,;.!?]$)/, '\u00a0').replace(/[-‐–/](?=[\p{L}\p{N}])/gu, '$&\u2060');

/** One text again, which the browser breaks at the same places. */
export const joinLines = (lines: readonly string[]): string =>
  lines.length > 1
    ? lines.map(keepTogether).reduce((text, line) => text + (SOFT_BREAK.test(text) ? '' : ' ') + line)
    : lines.join('');

interface LineRoom {
  lineEm: number;
  maxLines: number;
}

interface Wrapped {
  lines: readonly string[];
  /** How badly words are broken. */
  badness: number;
}

/** For the sums of fractions. */
const TOLERANCE_EM = 1e-9;
/** Fewer lines come before fewer broken words, and those before lines of much the same width. */
const LINE_COST = 1000;
const BREAK_COST = 10;

/** The best lines, or null. Only words that are longer than a line are broken, unless all may be. */
function wrap(pieces: Pieces, room: LineRoom, breaksAnyWord = false): Wrapped | null {
  const { list, longestEm, totalEm, blankEm, hyphenEm } = pieces;
  const lineEm = room.lineEm + TOLERANCE_EM;
  if (longestEm > lineEm || totalEm > lineEm * room.maxLines) return null;
  const unbrokenEm = breaksAnyWord ? 0 : lineEm;
  // From the last piece to the first: how well a line can begin with it, and where it then ends.
  const costs = [...list.map(() => Number.POSITIVE_INFINITY), 0];
  const ends: number[] = [];
  for (let from = list.length - 1; from >= 0; from--) {
    let em = 0;
    for (const [index, piece] of list.slice(from).entries()) {
      em += piece.em;
      if (em > lineEm) break;
      const shownEm = em + (piece.mark === SOFT_HYPHEN ? hyphenEm : 0);
      if (piece.mark === ' ') em += blankEm;
      if (shownEm > lineEm || (piece.badness > 0 && piece.wordEm <= unbrokenEm)) continue;
      const end = from + index + 1;
      const slack = 1 - shownEm / lineEm;
      const cost = LINE_COST + BREAK_COST * piece.badness + slack ** 2 + (costs[end] ?? 0);
      if (cost >= (costs[from] ?? 0)) continue;
      costs[from] = cost;
      ends[from] = end;
    }
  }

  const lines: string[] = [];
  let badness = 0;
  for (let from = 0; from < list.length; ) {
    const end = ends[from];
    if (end === undefined || lines.length === room.maxLines) return null;
    const line = list.slice(from, end);
    const last = line.at(-1);
    const text = line.map((piece) => (piece.mark === ' ' ? `${piece.text} ` : piece.text)).join('');
    lines.push(text.trimEnd() + (last?.mark.trim() ?? ''));
    badness += last?.badness ?? 0;
    from = end;
  }
  return { lines, badness };
}

/** As much of a label's beginning as has room before an ellipsis. */
function cut(label: string, room: LineRoom, lettering?: Lettering): readonly string[] {
  const { parts } = piecesOf(label, lettering);
  const way = parts.longestEm > room.lineEm ? 'letters' : 'parts';
  const letters = lettersOf(normalizeLabel(label));
  const cutAfter = (count: number) => {
    const kept = letters.slice(0, count).join('');
    const shown = `${kept.replace(/[\s\u00ad]+$/, '')}…`;
    return wrap(piecesOf(shown, lettering)[way], room)?.lines;
  };
  let fitting = 0;
  let tooMany = letters.length;
  while (tooMany - fitting > 1) {
    const middle = Math.floor((fitting + tooMany) / 2);
    if (cutAfter(middle)) fitting = middle;
    else tooMany = middle;
  }
  return cutAfter(fitting) ?? [];
}

export interface LabelBox {
  maxPx: number;
  minPx: number;
  stepPx?: number;
  /** At its smallest size a label may be condensed to this share of its width. */
  leastSqueeze?: number;
  roomAt(px: number): LineRoom;
}

export interface FittedLabel extends Wrapped {
  px: number;
  /** The share of their width to which its letters are condensed. */
  squeeze: number;
  isCut: boolean;
}

/** To which share of its size a label may shrink, rather than be broken so badly. */
export const legibleShare = ({ squeeze, badness }: Pick<FittedLabel, 'squeeze' | 'badness'>): number =>
  squeeze / (1 + badness ** 2 / 5);

/** The size at which a label reads best: the largest, unless it can do with fewer broken words at another. */
function bestFit(pieces: Pieces, box: LabelBox, breaksAnyWord?: boolean) {
  const { maxPx, minPx, stepPx = 1, leastSqueeze = 1, roomAt } = box;
  let best: Omit<FittedLabel, 'isCut'> | null = null;
  let worth = 0;
  const leastPx = minPx * leastSqueeze;
  const tried = Math.ceil((maxPx - leastPx) / stepPx);
  for (let step = 0; step <= tried; step++) {
    const letterPx = Math.max(leastPx, maxPx - step * stepPx);
    if (letterPx <= worth) break;
    const px = Math.max(minPx, letterPx);
    const squeeze = letterPx / px;
    const { lineEm, maxLines } = roomAt(px);
    const wrapped = wrap(pieces, { lineEm: lineEm / squeeze, maxLines }, breaksAnyWord);
    if (!wrapped) continue;
    const fit = { ...wrapped, px, squeeze };
    const fitWorth = px * legibleShare(fit);
    if (fitWorth > worth) [best, worth] = [fit, fitWorth];
  }
  return best;
}

/** A label that fits at no size is torn where a part of a word is longer than a line, or cut. */
export function fitLines(label: string, given: LabelBox, lettering?: Lettering): FittedLabel {
  const { parts, letters } = piecesOf(label, lettering);
  const box = {
    ...given,
    roomAt(px: number) {
      const { lineEm, maxLines } = given.roomAt(px);
      return { lineEm: lineEm / SPARE, maxLines };
    },
  };
  const fitting = bestFit(parts, box) ?? bestFit(parts, box, true);
  if (fitting) return { ...fitting, isCut: false };

  const { minPx: px, leastSqueeze: squeeze = 1, roomAt } = box;
  const { lineEm, maxLines } = roomAt(px);
  const room = { lineEm: lineEm / squeeze, maxLines };
  const torn = parts.longestEm > room.lineEm && bestFit(letters, { ...box, maxPx: px });
  if (torn) return { ...torn, isCut: false };
  return { lines: cut(label, room, lettering), px, squeeze, badness: 0, isCut: true };
}
