/*
 * Does the arithmetic of the wheel without keeping any state: colouring the segments, drawing a
 * winner by weight, and working out the countdown that follows. Chance comes in as a function and
 * the countdown as a value, so the same input gives the same answer.
 */
import type { Random } from '../random.ts';
import { formatClock } from '../text.ts';
import type { MuteWheelAction, MuteWheelPlay, MuteWheelSegment } from './config.ts';

export const FALLBACK_SEGMENT_COLOR = '#64748b';

export type MuteWheelStageSegment = { label: string; seconds: number; weight: number; color: string };
/** `totalMs` is the length that the countdown is shown against. */
export type MuteCountdown = { remainingMs: number; totalMs: number };

/**
 * One shared object is handed out for every ended countdown, so it must not be changed in place.
 */
export const NO_COUNTDOWN: MuteCountdown = { remainingMs: 0, totalMs: 0 };

export const muteWheelStageSegments = (
  segments: readonly MuteWheelSegment[],
  palette: readonly string[],
): MuteWheelStageSegment[] =>
  segments.map(({ label, seconds, weight, color }, index) => ({
    label,
    seconds,
    weight,
    color: color ?? palette[index % palette.length] ?? FALLBACK_SEGMENT_COLOR,
  }));

/** Null when no segment can win. */
export function pickMuteWheelSegment(segments: readonly { weight: number }[], random: Random): number | null {
  const weights = segments.map(({ weight }) => Math.max(0, weight));
  const total = weights.reduce((sum, weight) => sum + weight, 0);
  if (total <= 0) return null;
  // With weights 5 and 3 and a draw of 0.7, `left` is 5.6: it passes the first, and the remaining
  // 0.6 falls within the second.
  let left = random() * total;
  for (const [index, weight] of weights.entries()) {
    if (left < weight) return index;
    left -= weight;
  }
  // Reached when rounding, or a draw of 1, carries `left` past the end.
  return weights.findLastIndex((weight) => weight > 0);
}

export function applyMuteWheelResult(
  current: MuteCountdown,
  action: MuteWheelAction,
  seconds: number,
  { stacking, maxMuteSeconds }: Pick<MuteWheelPlay, 'stacking' | 'maxMuteSeconds'>,
): MuteCountdown {
  if (action === 'unmute') return NO_COUNTDOWN;
  const add = Math.max(0, seconds) * 1000;
  const left = Math.max(0, current.remainingMs);
  // A mute of zero seconds goes this way, so it takes nothing off and can't replace time still
  // running.
  if (action === 'demute' || add === 0) {
    const remainingMs = left - add;
    return remainingMs > 0 ? { remainingMs, totalMs: Math.max(current.totalMs, remainingMs) } : NO_COUNTDOWN;
  }
  const capped = (ms: number) => Math.min(maxMuteSeconds * 1000, ms);
  // With no time left the old total is dropped, and the new mute is shown against its own length.
  if (left === 0 || stacking === 'replace') return { remainingMs: capped(add), totalMs: capped(add) };
  const remainingMs = capped(stacking === 'longest' ? Math.max(left, add) : left + add);
  return { remainingMs, totalMs: capped(Math.max(current.totalMs, remainingMs)) };
}

/** "45s" below a minute, "1:05" from there on. */
export function formatMuteSeconds(seconds: number): string {
  // Rounded before the choice, so 59.6 is already a minute.
  const whole = Math.max(0, Math.round(seconds));
  return whole < 60 ? `${whole}s` : formatClock(whole * 1000);
}
