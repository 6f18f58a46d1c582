/*
 * Turns what happens in a setup run into changes of one shared McSetupProgress object, with an
 * emit after each, so that a listener sees them in order. The methods that report on a step go
 * through change, which first ends a running countdown, then edits the step and emits. A wait
 * leaves a timer behind, which the next change or the end of the run stops. Call end last, as it
 * marks the whole run as done.
 */
import type { Cancel, Clock } from '#shared/clock.ts';
import type { McSetupProgress, McSetupStep, McSetupStepKey } from '#shared/minecraft/server.ts';
import type { DownloadWatcher } from '../sources/verified-download.ts';

const TICK_MS = 1000;

/** The only writer of a run's record. Every change is reported at once. */
export class ProgressReporter {
  private stopCountdown: Cancel | null = null;

  constructor(
    private readonly progress: McSetupProgress,
    private readonly clock: Clock,
    private readonly emit: () => void,
  ) {}

  active(key: McSetupStepKey, detail?: string): void {
    this.change(key, { state: 'active', detail });
  }

  finish(key: McSetupStepKey, state: 'done' | 'skipped', detail?: string): void {
    this.change(key, { state, detail });
  }

  /** An unknown total keeps the earlier one. */
  bytes(key: McSetupStepKey, bytesDone: number, bytesTotal: number | null): void {
    this.change(key, { bytesDone, ...(bytesTotal !== null && { bytesTotal }) });
  }

  /** Counts down while the download's host is busy. */
  waiting(key: McSetupStepKey, waitMs: number): void {
    const endsAt = this.clock.now() + waitMs;
    // Rounds up and stays at 1 or more: a wait of 2500 ms reads 3 at first, 2 after one second and
    // 1 after two.
    const secondsLeft = () => Math.max(1, Math.ceil((endsAt - this.clock.now()) / 1000));
    this.change(key, { bytesDone: undefined, bytesTotal: undefined, busyRetryInSeconds: secondsLeft() });
    this.stopCountdown = this.clock.every(TICK_MS, () => {
      // In that wait the tick at 3000 ms is past the end. It stops the timer without an emit, so
      // the last number stays until the next change.
      if (this.clock.now() >= endsAt) return this.stopCountdown?.();
      this.step(key).busyRetryInSeconds = secondsLeft();
      this.emit();
    });
  }

  /** Shows a download in this step. */
  watcher(key: McSetupStepKey): DownloadWatcher {
    return {
      onProgress: (done, total) => this.bytes(key, done, total),
      onWait: (waitMs) => this.waiting(key, waitMs),
    };
  }

  end(error: McSetupProgress['error']): void {
    this.endWait();
    const active = this.progress.steps.find(({ state }) => state === 'active');
    // A run can fail between two steps. No step is active then, and the error stands in the run's
    // record alone.
    if (error && active) Object.assign(active, { state: 'error', detail: error.message });
    Object.assign(this.progress, { done: true, error });
    this.emit();
  }

  private step(key: McSetupStepKey): McSetupStep {
    const step = this.progress.steps.find((candidate) => candidate.key === key);
    if (!step) throw new Error(`Unknown setup step ${key}`);
    return step;
  }

  private endWait(): void {
    this.stopCountdown?.();
    // Goes through all the steps, as the key of the step that was counting down isn't kept.
    for (const step of this.progress.steps) delete step.busyRetryInSeconds;
  }

  private change(key: McSetupStepKey, change: Partial<McSetupStep>): void {
    this.endWait();
    Object.assign(this.step(key), change);
    this.emit();
  }
}
