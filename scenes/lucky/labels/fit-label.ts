import { FONT_WIDTHS } from '#shared/font-widths/pickers.ts';
import { LUCKY_MIN_TEXT_PX } from '#shared/lucky/geometry.ts';
import { normalizeLabel } from '#shared/text-breaks.ts';
import type { Lettering } from '#shared/text-width.ts';
import { LETTER_EM } from '#shared/text-width.ts';
import type { FittedLabel } from '#shared/text-wrap.ts';
import { fitLines, joinLines } from '#shared/text-wrap.ts';

export const LUCKY_LINE_HEIGHT = 1.15;
/** Keeps the letters off the edge of their box. */
export const LUCKY_LABEL_SIDE_PAD_EM = 0.12;
export const FONT_STEP_PX = 2;
/** Four letters: with less room than this, a shortened label says nothing. */
export const MIN_SHOWN_EM = 4 * LETTER_EM;
/** Letters that are condensed further can't be read. */
export const LEAST_SQUEEZE = 0.58;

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
  /** How badly words are broken. */
  badness: number;
  truncated: boolean;
  hidden: boolean;
  /** The share of their width to which the letters are condensed. */
  squeeze?: number;
}

/** As the style sheets set the themes' fonts. */
export const luckyLettering = (font = ''): Lettering => ({
  font: FONT_WIDTHS[font],
  spacing: font === 'Bangers' ? 0.03 : 0.01,
});

export const hiddenFit = (label: string, fontPx: number): LuckyLabelFit => ({
  text: '',
  rows: [],
  fontPx,
  lines: 0,
  badness: 0,
  truncated: label.trim() !== '',
  hidden: true,
});

export const shownFit = ({ px, squeeze, lines, badness, isCut }: FittedLabel): LuckyLabelFit => ({
  text: joinLines(lines),
  rows: lines,
  fontPx: px,
  lines: lines.length,
  badness,
  truncated: isCut,
  hidden: false,
  ...(squeeze < 1 && { squeeze }),
});

/** The largest size at which the whole label fits; else shortened at the smallest; else hidden. */
export function fitLuckyLabel(label: string, box: LuckyLabelBox, font?: string): LuckyLabelFit {
  const { widthPx, heightPx = Number.POSITIVE_INFINITY, insetEm = 0 } = box;
  const text = normalizeLabel(label);
  const minPx = Math.max(LUCKY_MIN_TEXT_PX, box.minPx ?? 0);
  const roomAt = (px: number) => ({
    lineEm: widthPx / px - insetEm,
    maxLines: Math.min(box.maxLines, Math.floor(heightPx / (px * LUCKY_LINE_HEIGHT))),
  });
  const { lineEm, maxLines } = roomAt(minPx);
  if (!text || lineEm < MIN_SHOWN_EM || maxLines < 1) return hiddenFit(text, minPx);
  const sizes = { maxPx: Math.max(minPx, box.maxPx), minPx, stepPx: FONT_STEP_PX };
  const leastSqueeze = box.condenses ? LEAST_SQUEEZE : 1;
  return shownFit(fitLines(text, { ...sizes, leastSqueeze, roomAt }, luckyLettering(font)));
}
