/*
 * Plans the classic wheel: slices sized by weight, a landing angle inside the winner's slice, and
 * a spin that ends with that angle under the pointer. The spin is a quadratic wind-up followed by
 * a cubic deceleration, and the times, the turn and the keyframes all rest on those two curves.
 * Randomness comes from the seed alone, so equal inputs give equal plans.
 */
import { mulberry32 } from '../../random.ts';
import { LUCKY_WHEEL_GEOMETRY } from '../geometry.ts';
import { luckyPickWeight, totalPickWeight } from '../pick.ts';
import { thinTimes } from './cues.ts';
import { wheelPlanHead, winnerPlace } from './head.ts';
import { clamp01, easeOutCubicInverse, mod, sequence, toThousandths } from './math.ts';
import { LUCKY_EASING, LUCKY_TIMING, MAX_WHEEL_DEG_PER_SECOND, maxWheelSpeed, paced } from './timing.ts';
import type { BlurSample, LuckyPlanItem, LuckyPlannerInput, LuckyPlanOf, WheelSlice } from './types.ts';

export function wheelSlices(items: readonly LuckyPlanItem[]): WheelSlice[] {
  const total = totalPickWeight(items);
  let endDeg = 0;
  return items.map(({ id, weight }, index) => {
    // When no item has a weight, the slices are equal, which avoids dividing by zero.
    const fraction = total > 0 ? luckyPickWeight(weight) / total : 1 / items.length;
    const startDeg = endDeg;
    // The last slice ends at exactly 360, so rounding leaves no gap. Weights 1, 1 and 2 give 0–90,
    // 90–180 and 180–360.
    endDeg = index === items.length - 1 ? 360 : startDeg + fraction * 360;
    return {
      id,
      index,
      startDeg,
      endDeg,
      sweepDeg: endDeg - startDeg,
      midDeg: (startDeg + endDeg) / 2,
      fraction,
    };
  });
}

/** Clear of the slice's edges, so that nobody doubts the result. */
export const wheelLandingAngle = (slice: WheelSlice, fraction: number): number =>
  slice.startDeg + slice.sweepDeg * (0.15 + 0.7 * clamp01(fraction));

/** The turn that brings an angle of the wheel under the pointer. */
export const wheelRotationOffset = (
  targetDeg: number,
  pointerDeg: number = LUCKY_WHEEL_GEOMETRY.pointerAngleDeg,
): number => mod(pointerDeg - targetDeg, 360);

/**
 * No blur up to 30% of the peak speed and full blur from 80%; a share of 0.49 gives 0.38.
 */
export const blurOpacity = (shareOfPeak: number): number => toThousandths(clamp01((shareOfPeak - 0.3) / 0.5));

/**
 * The speed of a cubic ease-out falls with the square of the time left, hence the power of 2.
 * Offsets are shares of the whole spin, wind-up included.
 */
const spinBlur = (windupMs: number, decelMs: number): BlurSample[] => [
  { offset: 0, opacity: 0 },
  ...sequence(11, (step) => ({
    offset: (windupMs + (step / 10) * decelMs) / (windupMs + decelMs),
    opacity: blurOpacity((1 - step / 10) ** 2),
  })),
];

/** The turns, ascending, at which the edge of a slice passes the pointer. */
function edgeTurns(slices: readonly WheelSlice[], rotationDeg: number): number[] {
  const turns: number[] = [];
  for (const { startDeg } of slices) {
    // An edge already under the pointer at the start has offset 0. It counts from its first full
    // turn, so there is no flick before the wheel moves.
    for (let turn = wheelRotationOffset(startDeg) || 360; turn < rotationDeg; turn += 360) turns.push(turn);
  }
  return turns.sort((a, b) => a - b);
}

export function planWheelClassic(input: LuckyPlannerInput): LuckyPlanOf<'classic'> | null {
  const { enterMs, wheel: timing } = LUCKY_TIMING;
  const slices = wheelSlices(input.items);
  const winnerIndex = winnerPlace(input);
  const winner = slices[winnerIndex];
  if (!winner) return null;

  // With a slice of 180–360 and a draw of 0.5 the target is 270, so the wheel must turn 90 degrees
  // past its full laps.
  const targetAngleDeg = wheelLandingAngle(winner, mulberry32(input.seed)());
  const offset = wheelRotationOffset(targetAngleDeg);
  const windupMs = paced(timing.windupMs, input.pace, timing.minWindupMs);
  const windupS = windupMs / 1000;
  // By the full speed even with reduced effects, which must not change a time.
  const shortestDecelS = 3 * ((360 * timing.minLaps + offset) / MAX_WHEEL_DEG_PER_SECOND - windupS / 2);
  // The deceleration is stretched when the pace would make it too short to fit the minimum laps
  // under the speed limit.
  const decelMs = Math.max(paced(timing.decelMs, input.pace, 0), Math.ceil(shortestDecelS * 1000));
  const decelS = decelMs / 1000;
  const spinMs = windupMs + decelMs;

  const maxDegPerSecond = maxWheelSpeed(input.reducedEffects);
  // The farthest turn at the speed limit: a quadratic wind-up covers half of speed × time, and a
  // cubic ease-out a third.
  const reach = maxDegPerSecond * (decelS / 3 + windupS / 2);
  // Rounded down to whole laps, so the landing angle stays exact. Reduced effects may go down to
  // no full lap, since their speed limit applies while the times stay the same.
  const laps = Math.max(input.reducedEffects ? 0 : timing.minLaps, Math.floor((reach - offset) / 360));
  const rotationDeg = laps * 360 + offset;
  // Split so that the wind-up hands over at the speed at which the deceleration begins.
  const decelDeg = rotationDeg / (1 + (1.5 * windupS) / decelS);
  // With 1 s of wind-up, 6 s of deceleration and 1800 degrees, the deceleration gets 1440 and the
  // wind-up 360. Both then meet at 720 degrees per second.
  const windupDeg = rotationDeg - decelDeg;

  // Inverts the two easings of the keyframes below. If an easing changes there, this must change
  // too, or the flicks fall out of step with the slice edges.
  const timeOfTurn = (turn: number) =>
    turn <= windupDeg
      ? windupMs * Math.sqrt(turn / windupDeg)
      : windupMs + easeOutCubicInverse((turn - windupDeg) / decelDeg) * decelMs;
  const flicksMs = thinTimes(edgeTurns(slices, rotationDeg).map((turn) => enterMs + timeOfTurn(turn)));

  return {
    kind: 'wheel',
    design: 'classic',
    ...wheelPlanHead(input, {
      motion: { windup: windupMs, spin: decelMs },
      settleMs: timing.settleMs,
      ticksMs: flicksMs,
    }),
    wheel: {
      slices,
      winnerIndex,
      targetAngleDeg,
      laps,
      rotationDeg,
      windupDeg,
      spinStartMs: enterMs,
      windupMs,
      decelMs,
      spinMs,
      peakDegPerSecond: (3 * decelDeg) / decelS,
      maxDegPerSecond,
      keyframes: [
        { offset: 0, rotateDeg: 0, easing: LUCKY_EASING.inQuad },
        { offset: windupMs / spinMs, rotateDeg: windupDeg, easing: LUCKY_EASING.outCubic },
        { offset: 1, rotateDeg: rotationDeg },
      ],
      blur: input.reducedEffects ? [] : spinBlur(windupMs, decelMs),
      flicksMs,
    },
  };
}
