import type { LuckyCue, LuckyPlan } from '#shared/lucky/plan/types.ts';
import type { LuckyPlayClock } from '../motion/clock.ts';

/** A cue on the message's timeline. */
export interface ScheduledLuckyCue extends LuckyCue {
  /** For a riffle, the length of its cut pass. */
  spanMs: number;
}

function cutPassMs(plan: LuckyPlan): number {
  if (plan.design === 'spotlight') return plan.spotlight.cutPassMs;
  return plan.design === 'topcard' ? plan.topcard.cutPassMs : 0;
}

/** A winner's own clip takes the place of the chime. */
export const luckyCueSchedule = (
  plan: LuckyPlan,
  clock: LuckyPlayClock,
  hasClip: boolean,
): ScheduledLuckyCue[] =>
  plan.cues
    .filter(({ cue }) => !hasClip || cue !== 'land')
    .map((cue) => {
      const atMs = clock.at(cue.atMs);
      return { ...cue, atMs, spanMs: cue.cue === 'riffle' ? clock.at(cue.atMs + cutPassMs(plan)) - atMs : 0 };
    });

export const luckyClipAtMs = (plan: LuckyPlan, clock: LuckyPlayClock): number =>
  clock.at(plan.cues.find(({ cue }) => cue === 'land')?.atMs ?? plan.landMs);
