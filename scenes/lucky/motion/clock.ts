import { clamp01 } from '#shared/lucky/plan/math.ts';
import type { LuckyTimeline } from '#shared/lucky/plan/types.ts';

type Span = Pick<LuckyTimeline, 'landMs' | 'durationMs'>;

/** Turns the times of the stage's own plan into those of the message, by which the command fires. */
export interface LuckyPlayClock extends Span {
  at: (planMs: number) => number;
}

/** The clock of every `startedAtMs`. */
export const luckyNow = (): number => performance.now();

export const luckyElapsedMs = (startedAtMs: number): number => Math.max(0, luckyNow() - startedAtMs);

const usableTimeline = ({ landMs, durationMs }: Span) =>
  Number.isFinite(durationMs) && landMs > 0 && durationMs > landMs;

/** The approach and the tail each stretch by themselves, so that the landing and the end are exact. */
export function luckyPlayClock(plan: Span, timeline: Span): LuckyPlayClock {
  const { landMs, durationMs } = usableTimeline(timeline) ? timeline : plan;
  const at = (ms: number) =>
    ms <= plan.landMs
      ? clamp01(ms / plan.landMs) * landMs
      : landMs + clamp01((ms - plan.landMs) / (plan.durationMs - plan.landMs)) * (durationMs - landMs);
  return { landMs, durationMs, at };
}
