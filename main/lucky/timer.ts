import type { Cancel, Clock } from '#shared/clock.ts';

/** A one-shot timer that is pending once at most. */
export class Timer {
  private readonly clock: Clock;
  private pending: Cancel | null = null;

  constructor(clock: Clock) {
    this.clock = clock;
  }

  get isArmed(): boolean {
    return this.pending !== null;
  }

  /** Replaces what was pending. */
  arm(ms: number, run: () => void): void {
    this.cancel();
    this.pending = this.clock.after(Math.max(0, ms), () => {
      this.pending = null;
      run();
    });
  }

  /** Leaves a pending timer as it is. */
  ensure(ms: number, run: () => void): void {
    if (!this.isArmed) this.arm(ms, run);
  }

  cancel(): void {
    this.pending?.();
    this.pending = null;
  }
}
