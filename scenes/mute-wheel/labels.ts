import type { MuteWheelSpin } from '#shared/mute-wheel/frame.ts';
import type { MuteCountdown } from '#shared/mute-wheel/spin.ts';
import { formatMuteSeconds } from '#shared/mute-wheel/spin.ts';
import type { MuteWheelStyle } from '#shared/mute-wheel/style.ts';
import { LETTER_EM, textEm } from '#shared/text-width.ts';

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

export const fitFont = (label: string, ...[base, fits, least = 0.5]: TextFit): number =>
  base * Math.max(least, Math.min(1, (fits * LETTER_EM) / textEm(label)));

/** The share of the mute that is left. */
export const share = ({ remainingMs, totalMs }: MuteCountdown): number =>
  totalMs > 0 ? Math.min(1, remainingMs / totalMs) : 0;

/** The first whole character, so that an emoji or a flag stays in one piece. */
export function initialOf(name: string): string {
  const [first] = new Intl.Segmenter().segment(name);
  return first?.segment.toUpperCase() ?? '?';
}
