import { LUCKY_WHEEL_GEOMETRY as WHEEL } from '#shared/lucky/geometry.ts';
import { toRadians } from '#shared/lucky/plan/math.ts';
import { normalizeLabel } from '#shared/text-breaks.ts';
import { fitLines, legibleShare } from '#shared/text-wrap.ts';
import type { LuckyLabelFit } from './fit-label.ts';
import {
  FONT_STEP_PX,
  hiddenFit,
  LEAST_SQUEEZE,
  LUCKY_LINE_HEIGHT,
  luckyLettering,
  MIN_SHOWN_EM,
  shownFit,
} from './fit-label.ts';

/** Distances from the wheel's centre, between which a label lies along its slice. */
interface SliceRoom {
  /** Where the slice is wide enough for a label of this height. */
  startOf: (heightPx: number) => number;
  radiusEnd: number;
}

export interface WheelLabelFit extends LuckyLabelFit, Pick<SliceRoom, 'radiusEnd'> {}

const LINE_COUNTS = [1, 2, 3];
/** A block of lines reaches into the slice's corners, and keeps off its border. */
const BLOCK_PADDING = 4;
/** In letters: a cut label is worth another line only if that shows so many more. */
const LINE_COST = 4;
/** What each line leaves of a label's worth. */
const LINE_SHARE = 0.85;

export const labelHeight = ({ lines, fontPx }: Pick<LuckyLabelFit, 'lines' | 'fontPx'>): number =>
  lines * fontPx * LUCKY_LINE_HEIGHT;

/** Any whole label before one that is cut; then large letters in whole words, and rather on one line. */
export function legibility(fit: LuckyLabelFit): number {
  const { hidden, truncated, badness, text, lines, fontPx, squeeze = 1 } = fit;
  if (hidden) return Number.NEGATIVE_INFINITY;
  if (truncated) return text.length - LINE_COST * lines - 1000;
  return fontPx * legibleShare({ squeeze, badness }) * LINE_SHARE ** lines;
}

/** On as few lines as hold it at any size; a label that none do is condensed, broken or cut. */
export function fitInSlice(text: string, { radiusEnd, startOf }: SliceRoom, font: string): WheelLabelFit {
  const fits = LINE_COUNTS.map((maxLines): LuckyLabelFit => {
    const roomAt = (px: number) => {
      const heightPx = labelHeight({ lines: maxLines, fontPx: px }) + (maxLines > 1 ? BLOCK_PADDING : 0);
      const widthPx = radiusEnd - Math.max(WHEEL.labelMinRadius, startOf(heightPx));
      return { lineEm: widthPx / px, maxLines };
    };
    const [maxPx, minPx] = [WHEEL.labelMaxPx, WHEEL.labelMinPx];
    if (roomAt(minPx).lineEm < MIN_SHOWN_EM) return hiddenFit(text, minPx);
    const box = { maxPx, minPx, stepPx: FONT_STEP_PX, leastSqueeze: LEAST_SQUEEZE, roomAt };
    return shownFit(fitLines(text, box, luckyLettering(font)));
  });
  const best = fits.reduce((one, other) => (legibility(other) > legibility(one) ? other : one));
  return { ...best, radiusEnd };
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
