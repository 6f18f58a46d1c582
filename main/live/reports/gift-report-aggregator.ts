import { randomUUID } from 'node:crypto';
import type { Cancel, Clock } from '#shared/clock.ts';
import type { GiftReportRecord } from './gift-report.ts';

/** A combo whose end never arrives is complete after this silence. */
const GIFT_REPORT_IDLE_FLUSH_MS = 10_000;
/** Frames may arrive out of order: one from before the end may still come. */
const GIFT_REPORT_TERMINAL_GRACE_MS = 5000;

type Described = Omit<GiftReportRecord, 'clientEventId' | 'units' | 'occurredAt' | 'endedAt'>;

export interface GiftReportFrame extends Described {
  newUnits: number;
  endsStreak: boolean;
  /** Names the combo; absent for a gift that never forms one. */
  activityKey?: string;
  /** Viewer and gift. */
  streakKey: string;
  atomic: boolean;
}

interface OpenCombo {
  record: GiftReportRecord;
  streakKey: string;
  lastFrameAt: number;
  cancelTimer: Cancel;
}

/** Turns the frames of each combo into one report. */
export class GiftReportAggregator {
  private readonly open = new Map<string, OpenCombo>();
  private readonly activityByStreak = new Map<string, string>();

  constructor(
    private readonly emit: (record: GiftReportRecord) => void,
    private readonly clock: Clock,
  ) {}

  isOpen(activityKey: string | undefined): boolean {
    return activityKey !== undefined && this.open.has(activityKey);
  }

  observe(frame: GiftReportFrame): void {
    const { activityKey, streakKey, newUnits, endsStreak, atomic, ...described } = frame;
    const now = this.clock.now();
    const present = activityKey === undefined ? undefined : this.open.get(activityKey);
    if (activityKey !== undefined && present) {
      present.record.units += Math.max(0, newUnits);
      present.lastFrameAt = now;
      return atomic ? this.close(activityKey) : this.closeLater(activityKey, present, endsStreak);
    }
    if (newUnits <= 0) return;

    // A viewer's next combo of the same gift ends the one before.
    const earlier = this.activityByStreak.get(streakKey);
    if (earlier !== undefined) this.close(earlier);

    const occurredAt = new Date(now).toISOString();
    const record = { ...described, clientEventId: randomUUID(), units: newUnits, occurredAt, endedAt: null };
    if (activityKey === undefined || atomic) return this.emit({ ...record, endedAt: occurredAt });
    const combo = { record, streakKey, lastFrameAt: now, cancelTimer: () => {} };
    this.open.set(activityKey, combo);
    this.activityByStreak.set(streakKey, activityKey);
    this.closeLater(activityKey, combo, endsStreak);
  }

  /** Reports every combo as it stands: the session ends. */
  flushAll(): void {
    for (const activityKey of [...this.open.keys()]) this.close(activityKey);
  }

  private closeLater(activityKey: string, combo: OpenCombo, endsStreak: boolean): void {
    combo.cancelTimer();
    const waitMs = endsStreak ? GIFT_REPORT_TERMINAL_GRACE_MS : GIFT_REPORT_IDLE_FLUSH_MS;
    combo.cancelTimer = this.clock.after(waitMs, () => this.close(activityKey));
  }

  private close(activityKey: string): void {
    const combo = this.open.get(activityKey);
    if (!combo) return;
    combo.cancelTimer();
    this.open.delete(activityKey);
    this.activityByStreak.delete(combo.streakKey);
    this.emit({ ...combo.record, endedAt: new Date(combo.lastFrameAt).toISOString() });
  }
}
