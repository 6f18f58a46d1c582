import { LUCKY_WHEEL_GEOMETRY as WHEEL } from '#shared/lucky/geometry.ts';
import { toRadians } from '#shared/lucky/plan/math.ts';
import { normalizeLabel, truncateToEm } from '#shared/text-width.ts';
import type { LuckyLabelBox, LuckyLabelFit } from './fit-label.ts';
import { FONT_STEP_PX, fitLuckyLabel, hiddenFit, LUCKY_LINE_HEIGHT, MIN_SHOWN_EM } from './fit-label.ts';

/** Between two distances from the wheel's centre. */
interface Band {
  radiusStart: number;
  radiusEnd: number;
}

/** One line along the middle of a slice. */
export interface WheelLabelFit extends LuckyLabelFit, Band {}

export const fitInBand = (
  label: string,
  band: Band,
  font: string,
  sizes: Pick<LuckyLabelBox, 'maxPx' | 'minPx'>,
): WheelLabelFit => ({
  ...fitLuckyLabel(label, { widthPx: band.radiusEnd - band.radiusStart, maxLines: 1, ...sizes }, font),
  ...band,
});

const noLabel = (text: string, radiusEnd: number): WheelLabelFit => ({
  ...hiddenFit(text, WHEEL.labelMinPx),
  radiusStart: radiusEnd,
  radiusEnd,
});

/** As many letters as the band holds at the smallest size. */
export function fillBand(label: string, { radiusStart, radiusEnd }: Band, font: string): WheelLabelFit {
  const text = normalizeLabel(label);
  const roomEm = (radiusEnd - radiusStart) / WHEEL.labelMinPx;
  if (roomEm < MIN_SHOWN_EM) return noLabel(text, radiusEnd);
  const shown = truncateToEm(text, roomEm, font);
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
  font: string,
  radiusEnd = WHEEL.radius - WHEEL.labelRimInset,
): WheelLabelFit {
  const text = normalizeLabel(label);
  if (!text || !(sweepDeg >= WHEEL.minLabelSweepDeg)) return noLabel(text, radiusEnd);

  // A label starts where its slice is one line wide.
  const bandAt = (fontPx: number): Band => ({
    radiusStart: Math.max(
      WHEEL.labelMinRadius,
      (fontPx * LUCKY_LINE_HEIGHT) / toRadians(Math.min(sweepDeg, 180)),
    ),
    radiusEnd,
  });
  for (let fontPx: number = WHEEL.labelMaxPx; fontPx >= WHEEL.labelMinPx; fontPx -= FONT_STEP_PX) {
    const fit = fitInBand(text, bandAt(fontPx), font, { maxPx: fontPx, minPx: fontPx });
    if (!fit.truncated) return fit;
  }
  return fillBand(text, bandAt(WHEEL.labelMinPx), font);
}
