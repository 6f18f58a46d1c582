import { clamp01 } from '#shared/lucky/plan/math.ts';
import { LUCKY_EASING, LUCKY_TIMING } from '#shared/lucky/plan/timing.ts';
import type { BlurSample, LuckyPlan } from '#shared/lucky/plan/types.ts';
import type { LuckyPlayClock } from './clock.ts';

/** Only transform and opacity move, which the compositor does without the page's help. */
export interface LuckyFrame {
  /** In the plan's milliseconds. */
  at: number;
  transform?: string;
  opacity?: number;
  /** Shapes the way to the next frame. */
  easing?: string;
}

/** A selector within the design, or `ROOT`, and the frames of whatever it matches. */
export type LuckyTrack = readonly [target: string, frames: readonly LuckyFrame[]];

export const ROOT = ':scope';

/** With reduced effects, what would have travelled fades in for this long. */
export const REDUCED_FADE_MS = 320;

/** Two frames at one time are a step, and keep their order. The first and the last are held. */
export function luckyKeyframes(clock: LuckyPlayClock, frames: readonly LuckyFrame[]): Keyframe[] {
  const keyframes = frames
    .filter(({ at }) => Number.isFinite(at))
    .sort((a, b) => a.at - b.at)
    .map(({ at, ...values }) => ({ ...values, offset: clamp01(clock.at(at) / clock.durationMs) }));
  const [first] = keyframes;
  const last = keyframes.at(-1);
  return first && last ? [{ ...first, offset: 0 }, ...keyframes, { ...last, offset: 1 }] : [];
}

export const luckyRootFrames = ({ exitStartMs, durationMs }: LuckyPlan): LuckyFrame[] => [
  { at: 0, opacity: 0, transform: 'scale(0.96)', easing: LUCKY_EASING.fade },
  { at: LUCKY_TIMING.enterMs, opacity: 1, transform: 'scale(1)' },
  { at: exitStartMs, opacity: 1, transform: 'scale(1)', easing: LUCKY_EASING.fade },
  { at: durationMs, opacity: 0, transform: 'scale(1)' },
];

export const luckyRevealFrames = (
  startMs: number,
  durationMs: number = LUCKY_TIMING.plateMs,
): LuckyFrame[] => [
  { at: startMs, opacity: 0, transform: 'scale(0.9)', easing: LUCKY_EASING.standard },
  { at: startMs + durationMs, opacity: 1, transform: 'scale(1)' },
];

export const luckyFadeFrames = (startMs: number, durationMs: number, from = 0, to = 1): LuckyFrame[] => [
  { at: startMs, opacity: from, easing: LUCKY_EASING.fade },
  { at: startMs + durationMs, opacity: to },
];

export const moveFrames = (
  startMs: number,
  durationMs: number,
  from: string,
  to: string,
  easing: string = LUCKY_EASING.standard,
): LuckyFrame[] => [
  { at: startMs, transform: from, easing },
  { at: startMs + durationMs, transform: to },
];

/** Comes up from nothing, or it would hide what is about to move. */
export const blurFrames = (blur: readonly BlurSample[], startMs: number, motionMs: number): LuckyFrame[] =>
  blur.map(({ offset, opacity }) => ({
    at: startMs + offset * motionMs,
    opacity: offset > 0 ? opacity : 0,
  }));

export const rotate = (degrees: number): string => `rotate(${degrees}deg)`;
