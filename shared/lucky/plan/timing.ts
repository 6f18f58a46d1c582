/*
 * Holds the durations, speed limits and easing curves that the planners share, and the rules that
 * shorten a play when others wait. A pace from 0.45 to 1 scales a base duration, and a floor stops
 * it from becoming too short.
 */
import { clampNumber } from '../sanitize.ts';

// These limits protect photosensitive viewers.
export const MIN_REVISIT_MS = 600;
/**
 * The orbit wheel turns this into degrees: 12 items are 30 degrees apart, so 450 degrees a second.
 * With fewer than 6 items the degree limit is the lower one.
 */
export const MAX_TICKS_PER_SECOND = 15;
export const MAX_WHEEL_DEG_PER_SECOND = 900;
export const MAX_WHEEL_DEG_PER_SECOND_REDUCED = 540;
export const MAX_REEL_TILES_PER_SECOND = 15;

export const maxWheelSpeed = (reducedEffects: boolean): number =>
  reducedEffects ? MAX_WHEEL_DEG_PER_SECOND_REDUCED : MAX_WHEEL_DEG_PER_SECOND;

/**
 * finishPlan raises any shorter hold to this, whatever the input asked for.
 */
export const MIN_HOLD_MS = 1200;

const CUT = { cutPassMs: 350, minCutPassMs: 200, cutPasses: 3 } as const;

/** A duration with a `min…` twin shrinks with the pace, down to that twin. */
export const LUCKY_TIMING = {
  enterMs: 300,
  exitMs: 400,
  plateMs: 300,
  plateDelayMs: 200,
  fireAfterMs: 400,
  wheel: { windupMs: 250, minWindupMs: 150, decelMs: 4950, settleMs: 500, minLaps: 1 },
  reel: { scrollMs: 5200, minScrollMs: 1500, settleMs: 400 },
  carousel: { scrollMs: 5200, minScrollMs: 1500, settleMs: 450 },
  orbit: { spinMs: 5000, minSpinMs: 1500, settleMs: 500 },
  fan: {
    openMs: 700,
    minOpenMs: 400,
    openStaggerMs: 45,
    sweepMs: 3600,
    minSweepMs: 1500,
    swings: 3,
    settleMs: 450,
    revealMs: 700,
  },
  tiles: {
    shufflePassMs: 600,
    minShufflePassMs: 350,
    shufflePasses: 3,
    pickMs: 600,
    minPickMs: 400,
    flipMs: 600,
    revealMs: 600,
  },
  spotlight: {
    ...CUT,
    dealStaggerMs: 90,
    minDealStaggerMs: 50,
    dealFlightMs: 450,
    minDealFlightMs: 250,
    selectMs: 3600,
    maxHopMs: 600,
    minHopFloorMs: 150,
    maxLaps: 4,
    settleMs: 450,
    revealOthersMs: 450,
    revealWinnerMs: 600,
  },
  topcard: { ...CUT, slideMs: 500, minSlideMs: 300, auraMs: 600, minAuraMs: 400, flipMs: 600 },
} as const;

/**
 * The planners compute ticks, peak speeds and blur for outCubic by formula, so another curve under
 * that name would put them out of step with the motion.
 */
export const LUCKY_EASING = {
  inQuad: 'cubic-bezier(0.333, 0, 0.667, 0.333)',
  outCubic: 'cubic-bezier(0.333, 1, 0.667, 1)',
  /** Overshoots: for positions, never for opacity. */
  spring: 'cubic-bezier(0.34, 1.56, 0.64, 1)',
  standard: 'cubic-bezier(0.2, 0, 0, 1)',
  fade: 'cubic-bezier(0.4, 0, 0.2, 1)',
  shuffle: 'cubic-bezier(0.45, 0, 0.55, 1)',
} as const;

export const LUCKY_PACE = { min: 0.45, max: 1 } as const;

/**
 * A pace of 0.2 becomes 0.45, and a missing one becomes 1.
 */
export const clampPace = (value: unknown): number =>
  clampNumber(value, LUCKY_PACE.max, LUCKY_PACE.min, LUCKY_PACE.max);

/**
 * At pace 0.45, 5200 ms becomes 2340, while 600 ms would be 270 and stops at a floor of 350.
 */
export const paced = (baseMs: number, pace: number, floorMs: number): number =>
  Math.max(floorMs, Math.round(baseMs * pace));

/** The pace of the next play while `depth` plays wait. */
export function luckyPace(depth: number, fastMode: boolean): number {
  // Up to 2 waiting plays run at full length, 3 to 5 at 0.6, and 6 or more at 0.45.
  if (!fastMode || depth < 3) return LUCKY_PACE.max;
  return depth < 6 ? 0.6 : LUCKY_PACE.min;
}
