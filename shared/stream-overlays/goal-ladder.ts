import { clamp } from '../limits.ts';
import type { LikeGoalRule, LikeGoalState } from './goal.ts';

export const LIKE_GOAL_FIRES_PER_SAMPLE_CAP = 3;

/** Where a count stands: on step `index`, which began at the total `start`. */
export type LikeGoalTrack = { total: number; index: number; start: number };

const atLeastOne = (value: number): number => Math.max(1, Math.floor(value));

/** Infinite when the ladder has no such step. */
export function likeGoalStepSize(rule: LikeGoalRule, index: number): number {
  const goal = atLeastOne(rule.goal);
  if (index <= 0) return goal;
  if (rule.onComplete === 'stop') return Infinity;
  return rule.onComplete === 'double' ? goal * 2 ** (index - 1) : atLeastOne(rule.addAmount ?? goal);
}

/** The first goals, as running totals. */
export function likeGoalLadder(rule: LikeGoalRule, count = 3): number[] {
  const totals: number[] = [];
  for (let index = 0; index < count; index++) {
    const total = (totals.at(-1) ?? 0) + likeGoalStepSize(rule, index);
    if (total === Infinity) break;
    totals.push(total);
  }
  return totals;
}

function climb(rule: LikeGoalRule, { index, start }: LikeGoalTrack, total: number): LikeGoalTrack {
  for (
    let size = likeGoalStepSize(rule, index);
    total - start >= size;
    size = likeGoalStepSize(rule, index)
  ) {
    // Equal steps are taken in one go: a goal of 1 may meet a total of millions.
    const steps = index > 0 && rule.onComplete === 'add' ? Math.floor((total - start) / size) : 1;
    index += steps;
    start += steps * size;
  }
  return { total, index, start };
}

/** For a count that is first seen at `total`: the steps below it don't count as passed. */
export const seedLikeGoalTrack = (rule: LikeGoalRule, total: number): LikeGoalTrack =>
  climb(rule, { total: 0, index: 0, start: 0 }, Math.max(0, Math.floor(total)));

/** A track never moves back. It passes every step, but reports `cap` at most. */
export function advanceLikeGoalTrack(
  track: LikeGoalTrack,
  rule: LikeGoalRule,
  total: number,
  cap: number,
): { track: LikeGoalTrack; hits: number } {
  const moved = climb(rule, track, Math.max(track.total, Math.floor(total)));
  return { track: moved, hits: Math.min(moved.index - track.index, Math.max(0, cap)) };
}

export const isLikeGoalTrackDone = (rule: LikeGoalRule, track: LikeGoalTrack): boolean =>
  rule.onComplete === 'stop' && track.index > 0;

export function likeGoalStateOf(
  rule: LikeGoalRule,
  track: LikeGoalTrack,
  label: string,
  visible: boolean,
): LikeGoalState {
  const reached = isLikeGoalTrackDone(rule, track);
  const from = reached ? 0 : track.start;
  const goal = from + likeGoalStepSize(rule, reached ? 0 : track.index);
  return { current: track.total, goal, from, label, reached, visible };
}

/** From 0 at the beginning of the present step to 1 at its goal. */
export function likeGoalFill({ current, goal, from, reached }: LikeGoalState): number {
  if (reached) return 1;
  return goal > from ? clamp((current - from) / (goal - from), { min: 0, max: 1 }) : 0;
}

export const likeGoalLeft = ({ current, goal, reached }: LikeGoalState): number =>
  reached ? 0 : Math.max(0, goal - current);

export const likeGoalPercent = (state: LikeGoalState): number => Math.round(likeGoalFill(state) * 100);
