/*
 * Plans the two designs that scroll a strip past a marker: the reel sideways, the carousel
 * downwards. Each first derives its scroll time from the pace, then builds a strip as long as the
 * speed limit allows in that time, with the winner at a fixed number of steps from the start.
 * Ticks, blur and the common head follow from the strip. Both motions are ease-out cubic, and all
 * the arithmetic for speed, ticks and blur depends on that curve.
 */
import type { Random } from '../../random.ts';
import { mulberry32 } from '../../random.ts';
import { LUCKY_CAROUSEL_GEOMETRY as CAROUSEL, LUCKY_REEL_GEOMETRY as REEL } from '../geometry.ts';
import { pickWeighted, randomIntFrom } from '../pick.ts';
import { thinTimes } from './cues.ts';
import { wheelPlanHead, winnerPlace } from './head.ts';
import { clamp01, easeOutCubicInverse, sequence, toThousandths } from './math.ts';
import { LUCKY_EASING, LUCKY_TIMING, MAX_REEL_TILES_PER_SECOND, paced } from './timing.ts';
import type { BlurSample, LuckyPlannerInput, LuckyPlanOf } from './types.ts';

/**
 * Gives the carousel a random sequence of its own, so it does not repeat the reel's draws for the
 * same seed.
 */
const CAROUSEL_SEED_STREAM = 0x6c8e9cf5;
const { enterMs } = LUCKY_TIMING;

type StripInput = Pick<LuckyPlannerInput, 'items' | 'winnerId' | 'seed'> & { motionMs: number };

/**
 * The lower bound keeps a zero duration from causing a division by zero in the peak speeds.
 */
const seconds = (ms: number) => Math.max(0.001, ms / 1000);

/** The winner in its place, and entries drawn by weight around it. */
const fillStrip = ({ items, winnerId }: StripInput, length: number, winnerIndex: number, random: Random) =>
  sequence(length, (index) =>
    index === winnerIndex ? winnerId : (pickWeighted(items, randomIntFrom(random))?.id ?? winnerId),
  );

/**
 * The speed of an ease-out cubic falls as the square of the time left, so halfway through a peak
 * of 15 is down to 3.75. Opacity rises from 0 at the speed `from` to 1 at `full`.
 */
const scrollBlur = (peak: number, from: number, full: number): BlurSample[] =>
  sequence(11, (step) => ({
    offset: step / 10,
    opacity: toThousandths(clamp01((peak * (1 - step / 10) ** 2 - from) / (full - from))),
  }));

/** A tick for each edge that passes the marker: the first after half a step, as it starts on a centre. */
const scrollFields = (steps: number, scrollMs: number) => ({
  scrollStartMs: enterMs,
  scrollMs,
  easing: LUCKY_EASING.outCubic,
  ticksMs: thinTimes(
    sequence(
      Math.floor(steps + 0.5),
      (edge) => enterMs + easeOutCubicInverse((edge + 0.5) / steps) * scrollMs,
    ),
  ),
});

/** The strip's offset that puts a position on it under the marker. */
export const reelTranslateFor = (position: number): number => REEL.markerX - position;

export function reelStrip(input: StripInput) {
  if (winnerPlace(input) < 0) return null;
  // One generator serves the jitter first and the tiles after it. Another draw in between, or a
  // changed order, would give other strips for the same seed.
  const random = mulberry32(input.seed);
  // Shifts the stop by up to half of landingInner tile widths to either side, so the reel does not
  // always halt on the winner's exact centre.
  const jitterPx = (2 * random() - 1) * (REEL.landingInner / 2) * REEL.tileWidth;
  // The motion starts at three times its average speed, so only a third of the limit counts on
  // average: 15 * 5.2 / 3 = 26 tiles in 5.2 s.
  const maxTravel = (MAX_REEL_TILES_PER_SECOND * REEL.pitch * seconds(input.motionMs)) / 3;
  // The jitter is part of the way and uses up the same allowance: with a small shift forward, 26
  // tiles become 25 steps.
  const steps = Math.max(REEL.minSteps, Math.floor((maxTravel - jitterPx) / REEL.pitch));
  const startIndex: number = REEL.tilesBeforeStart;
  const winnerIndex = startIndex + steps;
  const distancePx = steps * REEL.pitch + jitterPx;
  // The half puts the centre of the start tile under the marker, which is what the tick times
  // assume.
  const startX = reelTranslateFor((startIndex + 0.5) * REEL.pitch);
  return {
    tiles: fillStrip(input, winnerIndex + REEL.tilesAfterWinner, winnerIndex, random),
    startIndex,
    winnerIndex,
    jitterPx,
    startX,
    endX: startX - distancePx,
    distancePx,
    peakTilesPerSecond: (3 * distancePx) / REEL.pitch / seconds(input.motionMs),
  };
}

export function planWheelReel(input: LuckyPlannerInput): LuckyPlanOf<'reel'> | null {
  const timing = LUCKY_TIMING.reel;
  const scrollMs = paced(timing.scrollMs, input.pace, timing.minScrollMs);
  const strip = reelStrip({ ...input, motionMs: scrollMs });
  if (!strip) return null;
  // The distance in tiles includes the jitter and is seldom whole, so the ticks match the real
  // motion and not the step count.
  const scroll = scrollFields(strip.distancePx / REEL.pitch, scrollMs);
  const blur = scrollBlur(strip.peakTilesPerSecond, REEL.blurFromTilesPerSecond, MAX_REEL_TILES_PER_SECOND);
  // Reduced effects drop the blur samples only; strip, ticks and times stay the same.
  return {
    kind: 'wheel',
    design: 'reel',
    ...wheelPlanHead(input, {
      motion: { scroll: scrollMs },
      settleMs: timing.settleMs,
      ticksMs: scroll.ticksMs,
    }),
    reel: { ...strip, ...scroll, blur: input.reducedEffects ? [] : blur },
  };
}

/** Row 0 is the lowest. */
export const carouselRowTop = (index: number, count: number): number => (count - 1 - index) * CAROUSEL.pitch;

/** The strip's offset that centres a row in the window. */
export const carouselTranslateFor = (index: number, count: number): number =>
  CAROUSEL.markerY - carouselRowTop(index, count) - CAROUSEL.pitch / 2;

export function carouselStrip(input: StripInput) {
  if (winnerPlace(input) < 0) return null;
  // The same rule as for the reel, without jitter. At a limit of 12 rows a second, 5.2 s gives 20
  // rows.
  const steps = Math.max(
    CAROUSEL.minSteps,
    Math.floor((CAROUSEL.maxRowsPerSecond * seconds(input.motionMs)) / 3),
  );
  const startIndex: number = CAROUSEL.rowsBeforeStart;
  const winnerIndex = startIndex + steps;
  // The count is needed before the offsets, because rows are numbered from the bottom but placed
  // from the top. The 1 is the winner's own row.
  const count = winnerIndex + 1 + CAROUSEL.rowsAfterWinner;
  return {
    rows: fillStrip(input, count, winnerIndex, mulberry32(input.seed ^ CAROUSEL_SEED_STREAM)),
    startIndex,
    winnerIndex,
    startY: carouselTranslateFor(startIndex, count),
    endY: carouselTranslateFor(winnerIndex, count),
    distancePx: steps * CAROUSEL.pitch,
    peakRowsPerSecond: (3 * steps) / seconds(input.motionMs),
  };
}

export function planWheelCarousel(input: LuckyPlannerInput): LuckyPlanOf<'carousel'> | null {
  const { settleMs, ...timing } = LUCKY_TIMING.carousel;
  const scrollMs = paced(timing.scrollMs, input.pace, timing.minScrollMs);
  const strip = carouselStrip({ ...input, motionMs: scrollMs });
  if (!strip) return null;
  const scroll = scrollFields(strip.distancePx / CAROUSEL.pitch, scrollMs);
  const blur = scrollBlur(strip.peakRowsPerSecond, CAROUSEL.blurFromRowsPerSecond, CAROUSEL.maxRowsPerSecond);
  return {
    kind: 'wheel',
    design: 'carousel',
    ...wheelPlanHead(input, { motion: { scroll: scrollMs }, settleMs, ticksMs: scroll.ticksMs }),
    carousel: { ...strip, ...scroll, settleMs, blur: input.reducedEffects ? [] : blur },
  };
}
