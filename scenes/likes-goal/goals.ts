import { clamp } from '#shared/limits.ts';
import type { LikesGoalConfig } from '#shared/rules/likes-goal.ts';
import { likeGoalLadder } from '#shared/stream-overlays/goal-ladder.ts';

export interface BarProgress {
  current: number;
  target: number;
  /** Of the way from the last goal to the next, from 0 to 1. */
  fillFraction: number;
}

/** The room's like totals at which the first goals are reached. */
export const goalMilestones = ({ baseTarget, incrementMode, incrementValue }: LikesGoalConfig, count = 6) =>
  likeGoalLadder(
    {
      goal: baseTarget,
      onComplete: incrementMode === 'double' ? 'double' : 'add',
      addAmount: incrementValue,
    },
    count,
  );

export const progressToFirstGoal = ({ baseTarget }: LikesGoalConfig, fillFraction: number): BarProgress => ({
  current: Math.round(fillFraction * baseTarget),
  target: baseTarget,
  fillFraction,
});

export const fillPercent = ({ fillFraction }: BarProgress): number =>
  clamp(fillFraction * 100, { min: 0, max: 100 });

/** Null for a bar without a label. */
export function formatGoalLabel(config: LikesGoalConfig, progress: BarProgress): string | null {
  if (!config.showNumbers) return config.showPercent ? `${Math.round(fillPercent(progress))}%` : null;
  const { current, target } = progress;
  const percent = target > 0 ? Math.min(100, Math.round((current / target) * 100)) : 0;
  return config.label
    .replaceAll('{current}', String(current))
    .replaceAll('{target}', String(target))
    .replaceAll('{percent}', `${percent}%`);
}
