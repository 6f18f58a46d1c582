import { LUCKY_WHEEL_GEOMETRY as WHEEL } from '#shared/lucky/geometry.ts';
import { toRadians } from '#shared/lucky/plan/math.ts';
import {
  FONT_STEP_PX,
  fitLuckyLabel,
  hiddenFit,
  LUCKY_LINE_HEIGHT,
  type LuckyLabelFit,
  MIN_SHOWN_CHARS,
} from './fit-label.ts';
import { LUCKY_CHAR_WIDTH_EM, normalizeLabel, truncateLuckyText } from './text-units.ts';

/** One line along the middle of a slice, between two distances from the wheel's centre. */
export interface WheelLabelFit extends LuckyLabelFit {
  radiusStart: number;
  radiusEnd: number;
}

export const fitInBand = (
  label: string,
  radiusStart: number,
  radiusEnd: number,
  maxPx: number,
  minPx?: number,
): WheelLabelFit => ({
  ...fitLuckyLabel(label, { widthPx: radiusEnd - radiusStart, maxLines: 1, maxPx, minPx }),
  radiusStart,
  radiusEnd,
});

const noLabel = (text: string, radiusEnd: number): WheelLabelFit => ({
  ...hiddenFit(text, WHEEL.labelMinPx),
  radiusStart: radiusEnd,
  radiusEnd,
});

/** As many letters as the band holds at the smallest size. */
export function fillBand(label: string, radiusStart: number, radiusEnd: number): WheelLabelFit {
  const text = normalizeLabel(label);
  const chars = Math.floor((radiusEnd - radiusStart) / (WHEEL.labelMinPx * LUCKY_CHAR_WIDTH_EM));
  if (chars < MIN_SHOWN_CHARS) return noLabel(text, radiusEnd);
  const shown = truncateLuckyText(text, chars, true);
  return {
    text: shown,
    fontPx: WHEEL.labelMinPx,
    lines: 1,
    truncated: shown !== text,
    hidden: false,
    radiusStart,
    radiusEnd,
  };
}

export function fitWheelLabel(
  label: string,
  sweepDeg: number,
  radiusEnd = WHEEL.radius - WHEEL.labelRimInset,
): WheelLabelFit {
  const text = normalizeLabel(label);
  if (!text || !(sweepDeg >= WHEEL.minLabelSweepDeg)) return noLabel(text, radiusEnd);

  // A label starts where its slice is one line wide.
  const startAt = (fontPx: number) =>
    Math.max(WHEEL.labelMinRadius, (fontPx * LUCKY_LINE_HEIGHT) / toRadians(Math.min(sweepDeg, 180)));
  for (let fontPx: number = WHEEL.labelMaxPx; fontPx >= WHEEL.labelMinPx; fontPx -= FONT_STEP_PX) {
    const fit = fitInBand(text, startAt(fontPx), radiusEnd, fontPx, fontPx);
    if (!fit.truncated) return fit;
  }
  return fillBand(text, startAt(WHEEL.labelMinPx), radiusEnd);
}
