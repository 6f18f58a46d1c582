/*
 * Gathers the ranges, defaults and caps of the overlays. An entry with a `default` fits `within`,
 * which falls back to it; one without needs its fallback from the caller. Ranges used by several
 * overlays are shared objects, so a change to one reaches all of them.
 */
import type { GoalMetric } from './types.ts';

/**
 * Serves both the goal and the amount added to it.
 */
const GOAL = { min: 1, max: 10_000_000 };
const LOUD = { min: 0, max: 100, default: 80 };
/**
 * Same range as `LOUD`; only the starting volume differs.
 */
const QUIET = { ...LOUD, default: 50 };
// Sizes and speeds are percent of normal.
const GIFT_SIZE = { min: 70, max: 130, default: 100 };
/**
 * Starts at 100, so big gifts are never set smaller than normal.
 */
const BIG_GIFT_SIZE = { min: 100, max: 200, default: 200 };

export const LIKE_GOAL_LIMITS = {
  goal: GOAL,
  addAmount: GOAL,
  labelMaxLength: 40,
  templateMaxLength: 120,
  times: { min: 1, max: 10, default: 1 },
  maxParams: 20,
  paramMaxLength: 500,
  volume: LOUD,
};

export const FOLLOWER_ALERT_LIMITS = {
  displaySeconds: { min: 2, max: 15, default: 5 },
  volume: LOUD,
  templateMaxLength: 80,
  /** Alerts carried in each state, so that a missed push loses none. */
  recent: 5,
  /** Alerts that may wait on a page. */
  queueMax: 20,
};

export const LEADER_LIMITS = { count: { min: 1, max: 10, default: 3 } };

export const COIN_JAR_LIMITS = {
  volume: QUIET,
  giftSize: GIFT_SIZE,
  bigGiftSize: BIG_GIFT_SIZE,
  drops: 300,
  gifts: 200,
};

export const GIFT_RAIN_LIMITS = {
  giftSize: GIFT_SIZE,
  bigGiftSize: BIG_GIFT_SIZE,
  speed: { min: 50, max: 150, default: 100 },
  drops: 80,
  gifts: 80,
};

export const BALLOON_POP_LIMITS = {
  volume: QUIET,
  giftSize: GIFT_SIZE,
  popRoses: { min: 1, max: 1000, default: 30 },
  likesPerRose: 50,
  drops: 40,
  gifts: 40,
};

/** A balloon's level is counted in thousandths. */
export const BALLOON_FULL_LEVEL = 1000;

export const KING_OF_THE_HILL_LIMITS = { challengers: 3, recent: 12 };

export const STREAM_OVERLAY_REQUEST_LIMITS = { sortOrder: { min: 0, max: 10_000 }, progressMaxItems: 25 };

export const STREAM_OVERLAY_MAX_PER_USER = 20;
export const OVERLAY_TITLE_MAX_LENGTH = 40;
export const OVERLAY_NAME_MAX_LENGTH = 40;
export const OVERLAY_GIFT_NAME_MAX_LENGTH = 60;
export const STREAM_OVERLAY_SOURCE_SIZE = { width: 800, height: 600 };

/**
 * Typed by `GoalMetric`, so a new metric doesn't compile until it has picks. Each list rises and
 * stays within `GOAL`.
 */
export const GOAL_QUICK_PICKS: Record<GoalMetric, readonly number[]> = {
  likes: [500, 1000, 2000, 5000, 10_000],
  shares: [10, 25, 50, 100, 250],
  followers: [10, 25, 50, 100, 500],
  coins: [1000, 5000, 10_000, 50_000, 100_000],
};
