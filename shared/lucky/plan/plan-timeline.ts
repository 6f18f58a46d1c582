/*
 * Turns the loose settings of a play into the timed plan of one design. Seed, pace, hold, trigger
 * and effects are normalised here, once, before the chosen planner runs, so the planners work with
 * complete values and do not check them again. The full plan can then be cut down to the three
 * times that describe a play.
 */
import type { LuckyDesign } from '../designs.ts';
import { luckyDesignOrDefault } from '../designs.ts';
import { toLuckySeed } from '../pick.ts';
import { sanitizeHoldMs } from '../style.ts';
import { planWheelClassic } from './classic.ts';
import { planCardsFan } from './fan.ts';
import { planWheelOrbit } from './orbit.ts';
import { planCardsSpotlight } from './spotlight.ts';
import { planWheelCarousel, planWheelReel } from './strips.ts';
import { planCardsTiles } from './tiles.ts';
import { clampPace } from './timing.ts';
import { planCardsTopCard } from './top-card.ts';
import type { LuckyPlan, LuckyPlanInput, LuckyPlannerInput, LuckyTimeline } from './types.ts';

/**
 * The Record type makes a design without a planner a compile error. A planner returns null when
 * the winner is not shown, and planTimeline passes that on.
 */
const PLANNERS: Record<LuckyDesign, (input: LuckyPlannerInput) => LuckyPlan | null> = {
  classic: planWheelClassic,
  reel: planWheelReel,
  carousel: planWheelCarousel,
  orbit: planWheelOrbit,
  spotlight: planCardsSpotlight,
  topcard: planCardsTopCard,
  fan: planCardsFan,
  tiles: planCardsTiles,
};

/**
 * The same input gives the same plan in the main process and on every stage.
 * Null: the winner is not among the items that the design shows.
 */
export const planTimeline = (input: LuckyPlanInput): LuckyPlan | null =>
  PLANNERS[luckyDesignOrDefault(input.kind, input.design)]({
    items: input.items,
    winnerId: input.winnerId,
    seed: toLuckySeed(input.seed),
    pace: clampPace(input.pace),
    holdMs: sanitizeHoldMs(input.kind, input.holdMs),
    fireOn: input.fireOn === 'start' ? 'start' : 'land',
    reducedEffects: input.reducedEffects === true,
  });

export const luckyPlayTimeline = ({ durationMs, landMs, fireMs }: LuckyPlan): LuckyTimeline => ({
  durationMs,
  landMs,
  fireMs,
});
