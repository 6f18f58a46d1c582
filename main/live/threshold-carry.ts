import type { Clock } from '#shared/clock.ts';
import { USUAL_LIKES } from '#shared/rules/trigger-mapping.ts';
import { RecentMap } from './recent-map.ts';

/** Likes and gifts below the threshold are kept for this long. */
const LIKE_TTL_MS = 15 * 60_000;

/** Counts toward thresholds: what is left over counts next time. */
export class ThresholdCarry {
  private readonly left = new RecentMap<number>(LIKE_TTL_MS, Number.POSITIVE_INFINITY);

  constructor(private readonly clock: Pick<Clock, 'now'>) {}

  /** Returns how often the threshold was reached with this amount. */
  add(key: string, amount: number, threshold: number): number {
    const total = (this.left.get(key) ?? 0) + amount;
    this.left.set(key, total % threshold, this.clock.now());
    return Math.floor(total / threshold);
  }

  sweep(): void {
    this.left.prune(this.clock.now());
  }
}

/** The likes of one viewer that a rule wants for one firing. */
export const likeThreshold = ({ likesRequired }: { likesRequired?: number | null }): number =>
  Math.max(1, likesRequired || USUAL_LIKES);
