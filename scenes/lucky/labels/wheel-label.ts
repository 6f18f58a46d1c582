import { LUCKY_WHEEL_GEOMETRY as WHEEL } from '#shared/lucky/geometry.ts';
import { toRadians } from '#shared/lucky/plan/math.ts';
import { normalizeLabel, textEm, truncateToEm, withoutBreak, wrapLabel } from '#shared/text-width.ts';
import type { LuckyLabelBox, LuckyLabelFit } from './fit-label.ts';
import { FONT_STEP_PX, fitSmallest, fitWhole, hiddenFit, LUCKY_LINE_HEIGHT } from './fit-label.ts';

/** Distances from the wheel's centre, between which a label lies along its slice. */
interface SliceRoom {
  /** Where the slice is wide enough for a label of this height. */
  startOf: (heightPx: number) => number;
  radiusEnd: number;
}

export interface WheelLabelFit extends LuckyLabelFit, Pick<SliceRoom, 'radiusEnd'> {}

const LINE_COUNTS = [1, 2, 3];
const BALANCE_STEP_EM = 0.25;
/** A block of lines reaches into the slice's corners, and keeps off its border. */
const BLOCK_PADDING = 4;
/** In letters: a cut label is worth another line only if that shows so many more. */
const LINE_COST = 4;

const isBroken = (rows: readonly string[]) => rows.some((row) => withoutBreak(row) !== row);

/** Lines of much the same width, where whole words allow it. */
function balance(rows: readonly string[], font: string): readonly string[] {
  if (rows.length < 2 || isBroken(rows)) return rows;
  const text = rows.join(' ');
  for (let lineEm = textEm(text, font) / rows.length; ; lineEm += BALANCE_STEP_EM) {
    const even = wrapLabel(text, lineEm, font);
    if (even.length <= rows.length && !isBroken(even)) return even;
  }
}

export const labelHeight = ({ lines, fontPx }: Pick<LuckyLabelFit, 'lines' | 'fontPx'>): number =>
  lines * fontPx * LUCKY_LINE_HEIGHT;

/** Whole words before broken ones, and those before a cut; then the widest letters. */
export function legibility({ hidden, truncated, text, rows, squeeze = 1 }: LuckyLabelFit): number {
  if (hidden) return Number.NEGATIVE_INFINITY;
  if (truncated) return text.length - LINE_COST * rows.length - 1000;
  return isBroken(rows) ? squeeze - 1 : squeeze;
}

/** On as few lines as hold it at any size; a label that none do is condensed, broken or cut. */
export function fitInSlice(text: string, { radiusEnd, startOf }: SliceRoom, font: string): WheelLabelFit {
  const boxOf = (fontPx: number, maxLines: number): LuckyLabelBox => {
    const heightPx = labelHeight({ lines: maxLines, fontPx }) + (maxLines > 1 ? BLOCK_PADDING : 0);
    const widthPx = radiusEnd - Math.max(WHEEL.labelMinRadius, startOf(heightPx));
    return { widthPx, maxLines, maxPx: fontPx, condenses: true };
  };
  const placed = (fit: LuckyLabelFit) => ({ ...fit, rows: balance(fit.rows, font), radiusEnd });

  for (const maxLines of LINE_COUNTS)
    for (let fontPx: number = WHEEL.labelMaxPx; fontPx >= WHEEL.labelMinPx; fontPx -= FONT_STEP_PX) {
      const fit = fitWhole(text, boxOf(fontPx, maxLines), fontPx, font);
      if (fit) return placed(fit);
    }
  const smallest = LINE_COUNTS.map((maxLines) => {
    const box = boxOf(WHEEL.labelMinPx, maxLines);
    const fit = fitSmallest(text, box, WHEEL.labelMinPx, font);
    if (fit.hidden || !fit.truncated || maxLines > 1) return fit;
    // A single line says too little to be cut between words.
    const shown = truncateToEm(text, box.widthPx / WHEEL.labelMinPx, font);
    return { ...fit, text: shown, rows: [shown] };
  });
  return placed(smallest.reduce((best, fit) => (legibility(fit) > legibility(best) ? fit : best)));
}

export function fitWheelLabel(
  label: string,
  sweepDeg: number,
  font: string,
  radiusEnd = WHEEL.radius - WHEEL.labelRimInset,
): WheelLabelFit {
  const text = normalizeLabel(label);
  if (text && sweepDeg >= WHEEL.minLabelSweepDeg) {
    const sweep = toRadians(Math.min(sweepDeg, 180));
    return fitInSlice(text, { radiusEnd, startOf: (heightPx) => heightPx / sweep }, font);
  }
  return { ...hiddenFit(text, WHEEL.labelMinPx), radiusEnd };
}
