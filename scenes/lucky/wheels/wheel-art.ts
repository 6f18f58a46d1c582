/*
 * Works out the wheel's shapes and lettering as plain data and path strings, which the drawing
 * components then render. wheelArt joins each slice with its item's colour, label and odds, and
 * sliceLettering chooses how label and odds share the slice. conicBlend reduces the same art to a
 * CSS gradient. Angles run clockwise from the top throughout, as wheelPoint defines them.
 */
import { LUCKY_MIN_TEXT_PX, LUCKY_WHEEL_GEOMETRY as WHEEL } from '#shared/lucky/geometry.ts';
import { toRadians } from '#shared/lucky/plan/math.ts';
import type { WheelSlice } from '#shared/lucky/plan/types.ts';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import { normalizeLabel } from '#shared/text-breaks.ts';
import { textEm } from '#shared/text-width.ts';
import { mixHex } from '../colors.ts';
import type { WheelLabelFit } from '../labels/wheel-label.ts';
import { fitInSlice, fitWheelLabel, labelHeight, legibility } from '../labels/wheel-label.ts';
import { shownOdds } from '../parts/play-texts.ts';
import { luckySegmentColor } from '../theme-style.ts';
import type { LuckyTheme } from '../themes.ts';
import { wheelPoint } from './wheel-point.ts';

// The wheel's drawings have their origin at its centre.

export const RIM_OUTER = WHEEL.radius + 20;
export const WHEEL_VIEW_BOX = `${-RIM_OUTER} ${-RIM_OUTER} ${2 * RIM_OUTER} ${2 * RIM_OUTER}`;
export const CHIP_HEIGHT = 44;
const LANE_GAP = 8;
const CHIP_LANE = LANE_GAP + CHIP_HEIGHT;

export function rimPoint(angleDeg: number): string {
  const { x, y } = wheelPoint(angleDeg, WHEEL.radius);
  return `${x.toFixed(2)} ${y.toFixed(2)}`;
}

const arcTo = (angleDeg: number, isLarge: boolean) =>
  `A${WHEEL.radius} ${WHEEL.radius} 0 ${Number(isLarge)} 1 ${rimPoint(angleDeg)}`;

/**
 * Two half circles, because SVG leaves out an arc that starts and ends at the same point.
 */
export const DISC_PATH = `M${rimPoint(0)}${arcTo(180, true)}${arcTo(0, true)}Z`;

/**
 * The bound lies just under 360 because rimPoint rounds to two decimals, which would make the ends
 * of an almost full slice coincide. Above 180 degrees the large-arc flag is needed, or the arc
 * would take the short way round.
 */
export const wheelSlicePath = ({ startDeg, endDeg, sweepDeg }: WheelSlice): string =>
  sweepDeg >= 359.999 ? DISC_PATH : `M0 0L${rimPoint(startDeg)}${arcTo(endDeg, sweepDeg > 180)}Z`;

/** A shift is the distance from the slice's middle line, clockwise. */
interface Lettering {
  label: WheelLabelFit;
  labelShift: number;
  odds: { text: string; centerRadius: number; width: number; shift: number } | null;
}

export interface SliceArt extends Lettering {
  slice: WheelSlice;
  color: string;
}

/** Label and odds side by side or one behind the other, whichever reads better; on a narrow slice the label alone. */
export function sliceLettering(
  text: string,
  oddsText: string | null,
  sweepDeg: number,
  font: string,
): Lettering {
  const label = fitWheelLabel(text, sweepDeg, font);
  const alone = { label, labelShift: 0, odds: null };
  if (!oddsText || label.hidden) return alone;

  const { radiusEnd } = label;
  // Half the slice's width gained per pixel of radius. The cap at 180 matters: beyond it the
  // tangent would turn negative, while at it the value is so large that width sets no limit.
  const slope = Math.tan(toRadians(Math.min(sweepDeg, 180)) / 2);
  const width = Math.ceil(textEm(oddsText) * LUCKY_MIN_TEXT_PX) + 28;
  const chipStart = radiusEnd - width;
  // The slice is narrowest at the chip's inner end and must be at least 50px wide there. At 15
  // degrees that means a chipStart of about 190px or more.
  if (2 * slope * chipStart < CHIP_HEIGHT + 6) return alone;
  const chip = { text: oddsText, width, centerRadius: radiusEnd - width / 2 };

  /** A label reaches furthest inward on the middle line, so a long one leaves it only as far as the chip needs. */
  const neededShift = (heightPx: number) => Math.max(0, heightPx / 2 + CHIP_LANE - chipStart * slope);
  // At least 26, which centres label and chip as a pair on the middle line. The needed shift keeps
  // the chip's far edge inside the slice: with a label 60 high and a half width of 70 at chipStart
  // it is 30 + 52 - 70 = 12, and the chip then ends at 30 + 8 + 44 - 12 = 70.
  const evenShift = (heightPx: number) => Math.max(CHIP_LANE / 2, neededShift(heightPx));
  const beside = [evenShift, neededShift].map((shiftOf): Lettering => {
    // The label's outer corner lies heightPx / 2 plus the shift from the middle line, and this is
    // the radius at which the slice becomes wide enough for it. It depends on the height, so the
    // shift is taken anew below from the height that was fitted.
    const startOf = (heightPx: number) => (heightPx / 2 + shiftOf(heightPx)) / slope;
    const fit = fitInSlice(normalizeLabel(text), { radiusEnd, startOf }, font);
    const height = labelHeight(fit);
    const shift = shiftOf(height);
    return {
      label: fit,
      labelShift: -shift,
      odds: { ...chip, shift: height / 2 + LANE_GAP + CHIP_HEIGHT / 2 - shift },
    };
  });
  const behind = {
    label: fitWheelLabel(text, sweepDeg, font, chipStart - 12),
    labelShift: 0,
    odds: { ...chip, shift: 0 },
  };
  // The comparison is strict, so on a tie the earlier layout stays: the centred pair, then the
  // barely shifted one, then label behind chip.
  return [...beside, behind].reduce((best, one) =>
    legibility(one.label) > legibility(best.label) ? one : best,
  );
}

export const wheelArt = (
  play: LuckyPlayMessage,
  slices: readonly WheelSlice[],
  theme: LuckyTheme,
): SliceArt[] =>
  slices.map((slice) => {
    const item = play.items[slice.index];
    return {
      slice,
      color: luckySegmentColor(theme, slice.index, slices.length),
      ...sliceLettering(item?.label ?? '', shownOdds(play, item), slice.sweepDeg, theme.font.display),
    };
  });

/** The slices' colours run together, as they do to the eye at speed. */
export function conicBlend(art: readonly SliceArt[]): string {
  // The same mix stands at 0 and 360 degrees, so the blend has no jump at the top. Two equal
  // slices give the seam at 0, their colours at 90 and 270, and the seam again at 360. The art
  // must be in order of angle.
  const seam = mixHex(art.at(-1)?.color ?? '', art[0]?.color ?? '');
  const stops = art.map(({ color, slice }) => `${color} ${slice.midDeg.toFixed(2)}deg`);
  return `conic-gradient(${seam} 0deg, ${stops.join(', ')}, ${seam} 360deg)`;
}
