import { LUCKY_MIN_TEXT_PX } from '#shared/lucky/geometry.ts';
import {
  LUCKY_CHAR_WIDTH_EM,
  longestWordUnits,
  luckyTextUnits,
  normalizeLabel,
  truncateLuckyText,
  wrapLuckyLabel,
} from './text-units.ts';

export const LUCKY_LINE_HEIGHT = 1.15;
/** Keeps a slanted letter from being clipped. */
export const LUCKY_LABEL_SIDE_PAD_EM = 0.12;
export const FONT_STEP_PX = 2;
/** With less room than this, a shortened label says nothing. */
export const MIN_SHOWN_CHARS = 4;
const ZERO_WIDTH_SPACE = '\u200b';

export interface LuckyLabelBox {
  widthPx: number;
  heightPx?: number;
  /** Taken off the width, in em of the size that is tried. */
  insetEm?: number;
  maxLines: number;
  maxPx: number;
  minPx?: number;
}

export interface LuckyLabelFit {
  text: string;
  fontPx: number;
  lines: number;
  truncated: boolean;
  hidden: boolean;
  /** Where a word is longer than a line: the share of it that the line holds. */
  wordShare?: number;
}

export const hiddenFit = (label: string, fontPx: number): LuckyLabelFit => ({
  text: '',
  fontPx,
  lines: 0,
  truncated: label.trim() !== '',
  hidden: true,
});

export function luckyLabelCapacity(
  { widthPx, heightPx = Number.POSITIVE_INFINITY, insetEm = 0, maxLines }: LuckyLabelBox,
  fontPx: number,
) {
  return {
    charsPerLine: Math.floor((widthPx - insetEm * fontPx) / (fontPx * LUCKY_CHAR_WIDTH_EM)),
    maxLines: Math.min(maxLines, Math.floor(heightPx / (fontPx * LUCKY_LINE_HEIGHT))),
  };
}

function shortenedFit(text: string, box: LuckyLabelBox, fontPx: number): LuckyLabelFit {
  const { charsPerLine, maxLines } = luckyLabelCapacity(box, fontPx);
  if (charsPerLine < MIN_SHOWN_CHARS || maxLines < 1) return hiddenFit(text, fontPx);
  const kept = wrapLuckyLabel(text, charsPerLine).slice(0, maxLines);
  const taken = text.slice(
    0,
    kept.reduce((from, line) => text.indexOf(line, from) + line.length, 0),
  );
  const excess = luckyTextUnits(kept.at(-1) ?? '') + 1 - charsPerLine;
  const shown = truncateLuckyText(taken, luckyTextUnits(taken) - excess).trimEnd();
  return { text: `${shown}…`, fontPx, lines: kept.length, truncated: true, hidden: false };
}

function fitToBox(label: string, box: LuckyLabelBox): LuckyLabelFit {
  const text = normalizeLabel(label);
  const minPx = Math.max(LUCKY_MIN_TEXT_PX, box.minPx ?? 0);
  if (!text) return hiddenFit(text, minPx);
  for (let size = box.maxPx; ; size -= FONT_STEP_PX) {
    const fontPx = Math.max(size, minPx);
    const isSmallest = fontPx === minPx;
    const { charsPerLine, maxLines } = luckyLabelCapacity(box, fontPx);
    const lines = wrapLuckyLabel(text, charsPerLine).length;
    if (charsPerLine >= 1 && lines <= maxLines && (isSmallest || longestWordUnits(text) <= charsPerLine)) {
      return { text, fontPx, lines, truncated: false, hidden: false };
    }
    if (isSmallest) return shortenedFit(text, box, fontPx);
  }
}

/** Breaks long words into even pieces, so that no single letter is left for a line of its own. */
function withEvenBreaks({ text, lines }: LuckyLabelFit, charsPerLine: number): string {
  const pieces = text.split(' ').map((word) => {
    const letters = [...word];
    const count = Math.ceil(letters.length / charsPerLine);
    const size = Math.ceil(letters.length / count);
    return Array.from({ length: count }, (_, index) =>
      letters.slice(index * size, (index + 1) * size).join(''),
    );
  });
  const needed = wrapLuckyLabel(pieces.flat().join(' '), charsPerLine).length;
  return needed <= lines ? pieces.map((word) => word.join(ZERO_WIDTH_SPACE)).join(' ') : text;
}

/** The largest size at which the whole label fits; else shortened at the smallest; else hidden. */
export function fitLuckyLabel(label: string, box: LuckyLabelBox): LuckyLabelFit {
  const fit = fitToBox(label, box);
  const { charsPerLine } = luckyLabelCapacity(box, fit.fontPx);
  const wordShare = charsPerLine / longestWordUnits(fit.text);
  if (fit.hidden || wordShare >= 1) return fit;
  return { ...fit, text: withEvenBreaks(fit, charsPerLine), wordShare };
}
