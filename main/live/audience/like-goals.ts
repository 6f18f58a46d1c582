import type { LiveLikeGoalBar } from '#shared/rules/likes-goal.ts';

/** More goals than this at once would flood the game; the others follow with the next sample. */
const FIRES_PER_BATCH_CAP = 3;

export type LikeGoal = Pick<LiveLikeGoalBar, 'baseTarget' | 'incrementMode' | 'incrementValue'>;

export interface LikeGoalBarState {
  /** The room's total, as far as the bar has counted it. */
  totalLikes: number;
  /** The goal that is being worked on, from 0. */
  segmentIndex: number;
  likesAtSegmentStart: number;
}

/** The likes from one goal to the next. */
export function segmentSize({ baseTarget, incrementMode, incrementValue }: LikeGoal, index: number): number {
  const base = Math.max(1, baseTarget);
  if (index === 0) return base;
  return incrementMode === 'double' ? base * 2 ** (index - 1) : Math.max(1, incrementValue);
}

function passGoals(
  state: LikeGoalBarState,
  goal: LikeGoal,
  cap: number,
): { state: LikeGoalBarState; hits: number } {
  let { segmentIndex, likesAtSegmentStart } = state;
  let hits = 0;
  for (; hits < cap; hits++) {
    const size = segmentSize(goal, segmentIndex);
    if (state.totalLikes - likesAtSegmentStart < size) break;
    likesAtSegmentStart += size;
    segmentIndex += 1;
  }
  return { state: { ...state, segmentIndex, likesAtSegmentStart }, hits };
}

/** The state of a bar that starts at this total: goals below it don't fire any more. */
export function seedStateToTotal(goal: LikeGoal, total: number): LikeGoalBarState {
  const totalLikes = Math.max(0, Math.floor(total));
  const start = { totalLikes, segmentIndex: 0, likesAtSegmentStart: 0 };
  if (goal.incrementMode === 'double') return passGoals(start, goal, Number.POSITIVE_INFINITY).state;
  // Goals of equal size are divided, not counted: a large room holds millions of small ones.
  const { state, hits } = passGoals(start, goal, 1);
  if (!hits) return state;
  const size = segmentSize(goal, 1);
  const passed = Math.floor((totalLikes - state.likesAtSegmentStart) / size);
  return {
    totalLikes,
    segmentIndex: 1 + passed,
    likesAtSegmentStart: state.likesAtSegmentStart + passed * size,
  };
}

/** Adds new likes; `hits` tells how many goals they reached. */
export const applyLikeBatch = (
  state: LikeGoalBarState,
  goal: LikeGoal,
  batchCount: number,
  cap = FIRES_PER_BATCH_CAP,
): { state: LikeGoalBarState; hits: number } =>
  passGoals({ ...state, totalLikes: state.totalLikes + Math.max(0, batchCount) }, goal, cap);
