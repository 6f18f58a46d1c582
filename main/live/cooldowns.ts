import type { Clock } from '#shared/clock.ts';

/** A timestamp in the future, left by a clock that was set back, blocks nobody. */
export const isRecent = (stamp: number | undefined, now: number, withinMs: number): boolean =>
  stamp !== undefined && now >= stamp && now - stamp < withinMs;

/**
 * When rules last fired, for everybody or for each viewer. The length of the cooldown is passed in each time: the
 * streamer may change it meanwhile.
 */
export class Cooldowns {
  private readonly stamps = new Map<string, Map<string, number>>();

  constructor(private readonly clock: Pick<Clock, 'now'>) {}

  isResting(rule: string, cooldownMs: number | null | undefined, viewer = ''): boolean {
    const stamp = this.stamps.get(rule)?.get(viewer);
    return isRecent(stamp, this.clock.now(), cooldownMs ?? 0);
  }

  start(rule: string, viewer = ''): void {
    const viewers = this.stamps.get(rule) ?? new Map<string, number>();
    this.stamps.set(rule, viewers.set(viewer, this.clock.now()));
  }

  /** Returns true when the rule may fire now, and starts its cooldown. */
  pass(rule: string, cooldownMs: number | null | undefined, viewer?: string): boolean {
    if (this.isResting(rule, cooldownMs, viewer)) return false;
    if (cooldownMs) this.start(rule, viewer);
    return true;
  }

  /** Removes the timestamps of expired cooldowns; a deleted rule has none. */
  sweep(cooldownOf: (rule: string) => number | null | undefined): void {
    for (const [rule, viewers] of this.stamps) {
      const cooldownMs = cooldownOf(rule);
      for (const viewer of viewers.keys()) {
        if (!this.isResting(rule, cooldownMs, viewer)) viewers.delete(viewer);
      }
      if (!viewers.size) this.stamps.delete(rule);
    }
  }
}
