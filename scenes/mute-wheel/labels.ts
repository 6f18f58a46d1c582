import { clamp } from '#shared/limits.ts';
import type { MuteWheelSpin } from '#shared/mute-wheel/frame.ts';
import type { MuteCountdown } from '#shared/mute-wheel/spin.ts';
import { formatMuteSeconds } from '#shared/mute-wheel/spin.ts';
import type { MuteWheelStyle } from '#shared/mute-wheel/style.ts';
import type { Lettering } from '#shared/text-width.ts';
import { LETTER_EM, textEm } from '#shared/text-width.ts';
import type { FittedLabel } from '#shared/text-wrap.ts';
import { fitLines } from '#shared/text-wrap.ts';

export function segmentLabel(
  { label, seconds }: { label: string; seconds: number },
  demute: boolean,
  nothingLabel: string,
): string {
  if (label) return label;
  return seconds > 0 ? `${demute ? '−' : '+'}${formatMuteSeconds(seconds)}` : nothingLabel;
}

/** `index` wraps around, for the designs that repeat their segments. */
export const segmentAt = ({ segments }: MuteWheelSpin, index: number) => segments[index % segments.length];

export function labelAt(spin: MuteWheelSpin, style: MuteWheelStyle, index: number): string {
  const segment = segmentAt(spin, index);
  return segment ? segmentLabel(segment, spin.action === 'demute', style.text.nothingLabel) : '';
}

export function spinResult(spin: MuteWheelSpin, style: MuteWheelStyle, index = spin.winner) {
  const kind = segmentAt(spin, index)?.seconds ? spin.action : ('safe' as const);
  return { kind, big: labelAt(spin, style, index), small: kind === 'mute' ? style.text.mutedLabel : '' };
}

export const spinTitle = (spin: MuteWheelSpin, { text }: MuteWheelStyle): string =>
  spin.action === 'demute' ? text.demuteTitle : text.muteTitle;

/** A font size, how many narrow characters have room at it, and to which share of it a longer label may shrink. */
export type TextFit = readonly [base: number, fits: number, least?: number];

export const fitFont = (label: string, [base, fits, least = 0.5]: TextFit, lettering?: Lettering): number =>
  base * Math.max(least, Math.min(1, (fits * LETTER_EM) / textEm(label, lettering)));

export interface SegmentBox {
  /** The size of a short label. */
  basePx: number;
  widthPx: number;
  heightPx: number;
  /** How much narrower the box gets with each pixel below its middle. */
  taper?: number;
}

const MAX_LINES = 3;
/** How small a label may get, and how small to save it from a bad break or a cut. */
const LEAST_SHARES = { usual: 0.42, last: 0.33 };
/** Two good ones, between the parts of a long word. */
const USUAL_BADNESS = 2;
export const SEGMENT_LINE_HEIGHT = 1.05;

export function fitSegment(label: string, box: SegmentBox, lettering?: Lettering): FittedLabel {
  const { basePx, widthPx, heightPx, taper = 0 } = box;
  const roomAt = (px: number) => {
    const linePx = px * SEGMENT_LINE_HEIGHT;
    const maxLines = clamp(Math.floor(heightPx / linePx), { min: 1, max: MAX_LINES });
    return { lineEm: (widthPx - (taper * linePx * (maxLines - 1)) / 2) / px, maxLines };
  };
  const fitDownTo = (least: number) =>
    fitLines(label, { maxPx: basePx, minPx: least * basePx, stepPx: 0.5, roomAt }, lettering);
  const fit = fitDownTo(LEAST_SHARES.usual);
  return fit.badness > USUAL_BADNESS || fit.isCut ? fitDownTo(LEAST_SHARES.last) : fit;
}

/** The share of the mute that is left. */
export const share = ({ remainingMs, totalMs }: MuteCountdown): number =>
  totalMs > 0 ? Math.min(1, remainingMs / totalMs) : 0;
