import { LUCKY_MIN_TEXT_PX } from '#shared/lucky/geometry.ts';
import {
  joinLines,
  LETTER_EM,
  longestWordEm,
  normalizeLabel,
  textEm,
  truncateToEm,
  withoutBreak,
  wrapInto,
  wrapLabel,
} from '#shared/text-width.ts';

export const LUCKY_LINE_HEIGHT = 1.15;
/** Keeps the letters off the edge of their box. */
export const LUCKY_LABEL_SIDE_PAD_EM = 0.12;
export const FONT_STEP_PX = 2;
/** Four letters: with less room than this, a shortened label says nothing. */
const MIN_SHOWN_EM = 4 * LETTER_EM;
/** Letters that are condensed further can't be read. */
const MIN_SQUEEZE = 0.65;
const SQUEEZE_STEP = 0.05;

export interface LuckyLabelBox {
  widthPx: number;
  heightPx?: number;
  /** Taken off the width, in em of the size that is tried. */
  insetEm?: number;
  maxLines: number;
  maxPx: number;
  minPx?: number;
  /** In a narrow box, a long name reads better condensed than broken or cut. */
  condenses?: boolean;
}

export interface LuckyLabelFit {
  text: string;
  /** The text's lines, for drawings, which don't wrap. */
  rows: readonly string[];
  fontPx: number;
  lines: number;
  truncated: boolean;
  hidden: boolean;
  /** The share of their width to which the letters are condensed. */
  squeeze?: number;
}

export const hiddenFit = (label: string, fontPx: number): LuckyLabelFit => ({
  text: '',
  rows: [],
  fontPx,
  lines: 0,
  truncated: label.trim() !== '',
  hidden: true,
});

const fitted = (rows: readonly string[], fontPx: number) => ({
  text: joinLines(rows),
  rows,
  fontPx,
  lines: rows.length,
  hidden: false,
});

const luckyLabelCapacity = (
  { widthPx, heightPx = Number.POSITIVE_INFINITY, insetEm = 0, maxLines }: LuckyLabelBox,
  fontPx: number,
) => ({
  lineEm: widthPx / fontPx - insetEm,
  maxLines: Math.min(maxLines, Math.floor(heightPx / (fontPx * LUCKY_LINE_HEIGHT))),
});

/** At the smallest size long words are condensed or broken, and what is left over is cut. */
export function fitSmallest(text: string, box: LuckyLabelBox, fontPx: number, font?: string): LuckyLabelFit {
  const { lineEm, maxLines } = luckyLabelCapacity(box, fontPx);
  if (lineEm < MIN_SHOWN_EM || maxLines < 1) return hiddenFit(text, fontPx);

  const leastSqueeze = box.condenses ? MIN_SQUEEZE : 1;
  const share = lineEm / longestWordEm(text, font);
  const hasRoom = textEm(text, font) * leastSqueeze <= lineEm * maxLines;
  // Whole words first.
  let squeeze = share >= leastSqueeze ? Math.min(1, share) : 1;
  for (; hasRoom && squeeze > leastSqueeze - SQUEEZE_STEP / 2; squeeze -= SQUEEZE_STEP) {
    const rows = wrapInto(text, lineEm / squeeze, maxLines, font);
    if (rows) {
      const fit = { ...fitted(rows, fontPx), truncated: false };
      return squeeze < 1 ? { ...fit, squeeze } : fit;
    }
  }

  const rows = wrapLabel(text, lineEm, font, 'full').slice(0, maxLines);
  const last = truncateToEm(`${withoutBreak(rows.pop() ?? '')}…`, lineEm, font);
  return { ...fitted([...rows, last], fontPx), truncated: true };
}

/** Whole words at full width, or null. */
export function fitWhole(
  text: string,
  box: LuckyLabelBox,
  fontPx: number,
  font?: string,
): LuckyLabelFit | null {
  const { lineEm, maxLines } = luckyLabelCapacity(box, fontPx);
  if (longestWordEm(text, font) > lineEm) return null;
  const rows = wrapLabel(text, lineEm, font);
  return rows.length <= maxLines ? { ...fitted(rows, fontPx), text, truncated: false } : null;
}

/** The largest size at which the whole label fits; else shortened at the smallest; else hidden. */
export function fitLuckyLabel(label: string, box: LuckyLabelBox, font?: string): LuckyLabelFit {
  const text = normalizeLabel(label);
  const minPx = Math.max(LUCKY_MIN_TEXT_PX, box.minPx ?? 0);
  if (!text) return hiddenFit(text, minPx);
  for (let fontPx = box.maxPx; fontPx > minPx; fontPx -= FONT_STEP_PX) {
    const fit = fitWhole(text, box, fontPx, font);
    if (fit) return fit;
  }
  return fitSmallest(text, box, minPx, font);
}
