/*
 * Plans a spin that carries the winner's chip round a ring, turning through whole laps plus the
 * chips between a seeded start and the winner. The speed limits set the longest travel first;
 * start and laps are then fitted into it. The spin time depends on the pace alone, so reduced
 * effects shorten the way and not the play.
 */
import { clamp } from '../../limits.ts';
import { mulberry32 } from '../../random.ts';
import { thinTimes } from './cues.ts';
import { wheelPlanHead, winnerPlace } from './head.ts';
import { easeOutCubicInverse, mod, sequence } from './math.ts';
import { LUCKY_EASING, LUCKY_TIMING, MAX_TICKS_PER_SECOND, maxWheelSpeed, paced } from './timing.ts';
import type { LuckyPlannerInput, LuckyPlanOf } from './types.ts';

const SEED_STREAM = 0x1b873593;

export const orbitStepDeg = (count: number): number => 360 / Math.max(1, count);

export function planWheelOrbit(input: LuckyPlannerInput): LuckyPlanOf<'orbit'> | null {
  const winnerIndex = winnerPlace(input);
  if (winnerIndex < 0) return null;
  const { enterMs, orbit: timing } = LUCKY_TIMING;
  const count = input.items.length;
  const step = orbitStepDeg(count);
  const spinMs = paced(timing.spinMs, input.pace, timing.minSpinMs);
  // An ease-out cubic starts at three times its average speed, hence the 3. With 12 items and 5000
  // ms the tick limit gives 450 degrees a second, so 750 degrees at most.
  const maxTravel =
    (Math.min(maxWheelSpeed(input.reducedEffects), MAX_TICKS_PER_SECOND * step) * spinMs) / 3000;

  const drawnStart = Math.floor(mulberry32(input.seed ^ SEED_STREAM)() * count);
  const drawnChips = mod(winnerIndex - drawnStart, count);
  // If the drawn start lies too far away, a nearer one is taken, and the winner stays fixed.
  const chips = drawnChips * step > maxTravel ? Math.max(1, Math.floor(maxTravel / step)) : drawnChips;
  const startIndex = mod(winnerIndex - chips, count);
  const laps = clamp(Math.floor((maxTravel - chips * step) / 360), { min: 0, max: 3 });
  const travel = laps * 360 + chips * step;
  const ticksMs = thinTimes(
    sequence(
      laps * count + chips,
      (chip) => enterMs + easeOutCubicInverse(((chip + 1) * step) / travel) * spinMs,
    ),
  );

  return {
    kind: 'wheel',
    design: 'orbit',
    ...wheelPlanHead(input, { motion: { spin: spinMs }, settleMs: timing.settleMs, ticksMs }),
    orbit: {
      count,
      winnerIndex,
      startIndex,
      laps,
      startDeg: startIndex * step,
      endDeg: startIndex * step + travel,
      spinStartMs: enterMs,
      spinMs,
      easing: LUCKY_EASING.outCubic,
      settleMs: timing.settleMs,
      peakDegPerSecond: (3000 * travel) / spinMs,
      ticksMs,
    },
  };
}
