/*
 * Queues gift reports and posts them session by session in batches, with a separate back-off for
 * each session. One queue holds the records of all sessions. A full batch starts a pass at once;
 * otherwise a single wake-up timer does. A pass sends one batch after another until no session is
 * due, and its end sets the timer for what is left. A batch is out of the queue while it is being
 * sent, and returns to the front if it has to be tried again.
 */
import type { Cancel } from '#shared/clock.ts';
import { errorText, fail } from '#shared/result.ts';
import type { ReporterDependencies } from './batch-reporter.ts';
import type { GiftReportRecord } from './gift-report.ts';

const GIFT_REPORT_BATCH_SIZE = 50;
const GIFT_REPORT_FLUSH_DELAY_MS = 2000;
const GIFT_REPORT_MAX_QUEUE = 2000;
const GIFT_REPORT_RETRY_BASE_MS = 2000;
const GIFT_REPORT_RETRY_MAX_MS = 60_000;
const GIFT_REPORT_MAX_ATTEMPTS = 10;
const GIFT_REPORT_REQUEST_TIMEOUT_MS = 10_000;
const MAX_LOGGED_REJECTIONS = 5;
/** The service will never take the batch. */
const PERMANENT_FAILURE_CODES = ['VALIDATION_ERROR', 'FORBIDDEN', 'NOT_FOUND'];
/** These say nothing about the batch: nobody was there, or only a gateway, or the streamer has to log in again. */
const AWAY_CODES = ['NETWORK_ERROR', 'SERVER_ERROR', 'SERVICE_UNAVAILABLE', 'UNAUTHORIZED'];

const toWire = ({ sessionId: _, ...record }: GiftReportRecord) => record;

/**
 * Anything other than an array of rejections counts as none, so an odd answer can't make a
 * successful send fail.
 */
function rejectionsOf(data: unknown): unknown[] {
  const rejected = (data as { rejected?: unknown } | null)?.rejected;
  return Array.isArray(rejected) ? rejected : [];
}

/**
 * Failures count from 1: the first waits 2000 ms, the fifth 32,000, and the sixth would wait
 * 64,000 but is capped at 60,000.
 */
const giftReportRetryDelayMs = (failures: number): number =>
  Math.min(GIFT_REPORT_RETRY_MAX_MS, GIFT_REPORT_RETRY_BASE_MS * 2 ** (failures - 1));

interface BackOff {
  failures: number;
  /** The failures that the service itself answered. */
  refusals: number;
  /**
   * Clock time before which an unforced pass skips the session.
   */
  retryAt: number;
}

/** Sends the reports of completed gifts to the service, also those of sessions that have ended since. */
export class GiftEventReporter {
  private queue: GiftReportRecord[] = [];
  private readonly backOffs = new Map<string, BackOff>();
  private wakeUp: { at: number; cancel: Cancel } | null = null;
  private running: Promise<void> | null = null;

  constructor(private readonly deps: ReporterDependencies) {}

  /**
   * Leaves out the batch that is being sent.
   */
  get pending(): number {
    return this.queue.length;
  }

  enqueue(record: GiftReportRecord): void {
    const { sessionId } = record;
    this.queue.push(record);
    this.dropOldest();
    // No timer is needed here: the running pass either sends the record or sets a timer for it
    // when it ends.
    if (this.running) return;
    const now = this.deps.clock.now();
    const isFull = this.batchOf(sessionId).length >= GIFT_REPORT_BATCH_SIZE;
    if (isFull && this.readyAt(sessionId) <= now) void this.run(false);
    else this.wakeUpAt(Math.max(now + GIFT_REPORT_FLUSH_DELAY_MS, this.readyAt(sessionId)));
  }

  /** Tries to send everything now, without waiting for the back-off. */
  async flush(): Promise<void> {
    // The running pass may be one that respects the back-offs, and run(true) would merely join it.
    // It has to end before a forced one can start.
    while (this.running) await this.running;
    await this.run(true);
  }

  private run(isForced: boolean): Promise<void> {
    this.running ??= this.pass(isForced).finally(() => {
      this.running = null;
      // A session without a back-off counts as 0, which wakeUpAt turns into an immediate timer.
      const times = this.queue.map(({ sessionId }) => this.readyAt(sessionId));
      if (times.length) this.wakeUpAt(Math.min(...times));
    });
    return this.running;
  }

  private async pass(isForced: boolean): Promise<void> {
    this.wakeUp?.cancel();
    this.wakeUp = null;
    // A forced pass ignores retryAt, so without this set it would send a failing session's batch
    // again and again and never end.
    const failed = new Set<string>();
    for (;;) {
      const now = this.deps.clock.now();
      const next = this.queue.find(
        ({ sessionId }) => !failed.has(sessionId) && (isForced || this.readyAt(sessionId) <= now),
      );
      if (!next) return;
      if (!(await this.sendBatch(next.sessionId))) failed.add(next.sessionId);
    }
  }

  /** False: this session's reports have to wait. */
  private async sendBatch(sessionId: string): Promise<boolean> {
    const { service, clock, log } = this.deps;
    const batch = this.batchOf(sessionId);
    const count = batch.length;
    const sent = new Set(batch);
    this.queue = this.queue.filter((record) => !sent.has(record));

    // A post that throws counts as NETWORK_ERROR, so its batch is kept and uses up none of the ten
    // attempts.
    const answer = await service
      .post(
        `/api/sessions/${encodeURIComponent(sessionId)}/gift-events`,
        { events: batch.map(toWire) },
        { timeoutMs: GIFT_REPORT_REQUEST_TIMEOUT_MS },
      )
      .catch((error) => fail('NETWORK_ERROR', errorText(error)));

    const before = this.backOffs.get(sessionId);
    // Only the retry below sets a back-off again. After a success or a dropped batch, the
    // session's next failure starts at 2000 ms.
    this.backOffs.delete(sessionId);
    if (answer.ok) {
      const rejected = rejectionsOf(answer.data);
      if (rejected.length) {
        const samples = rejected.slice(0, MAX_LOGGED_REJECTIONS);
        const about = { sessionId, rejected: rejected.length, sent: count, samples };
        log('warn', 'GiftEvents: server rejected malformed records (not retried)', about);
      }
      return true;
    }

    const { code } = answer;
    if (PERMANENT_FAILURE_CODES.includes(code)) {
      log('warn', 'GiftEvents: dropped batch (rejected)', { sessionId, count, code });
      return true;
    }
    const isAway = AWAY_CODES.includes(code);
    const failures = (before?.failures ?? 0) + 1;
    // An absent service lengthens the pauses but isn't held against the batch: after five such
    // failures, a DB_ERROR makes failures 6 and refusals 1.
    const refusals = (before?.refusals ?? 0) + (isAway ? 0 : 1);
    if (refusals >= GIFT_REPORT_MAX_ATTEMPTS) {
      log('warn', 'GiftEvents: dropped batch after retries', { sessionId, count, attempts: failures, code });
      return true;
    }
    const delayMs = giftReportRetryDelayMs(failures);
    this.backOffs.set(sessionId, { failures, refusals, retryAt: clock.now() + delayMs });
    this.queue.unshift(...batch);
    this.dropOldest();
    // A long outage would otherwise add a warning for each attempt, while refusals end after ten.
    if (!isAway || failures === 1) {
      const about = { sessionId, count, attempt: failures, delayMs, code };
      log('warn', 'GiftEvents: send failed, will retry', about);
    }
    return false;
  }

  private batchOf(sessionId: string): GiftReportRecord[] {
    return this.queue.filter((record) => record.sessionId === sessionId).slice(0, GIFT_REPORT_BATCH_SIZE);
  }

  private readyAt(sessionId: string): number {
    return this.backOffs.get(sessionId)?.retryAt ?? 0;
  }

  private wakeUpAt(time: number): void {
    // An earlier timer is enough, since the pass it starts sets the next one.
    if (this.wakeUp && this.wakeUp.at <= time) return;
    this.wakeUp?.cancel();
    const cancel = this.deps.clock.after(Math.max(0, time - this.deps.clock.now()), () => {
      this.wakeUp = null;
      void this.run(false);
    });
    this.wakeUp = { at: time, cancel };
  }

  private dropOldest(): void {
    const dropped = this.queue.length - GIFT_REPORT_MAX_QUEUE;
    if (dropped <= 0) return;
    this.queue.splice(0, dropped);
    const about = { dropped, max: GIFT_REPORT_MAX_QUEUE };
    this.deps.log('warn', 'GiftEvents: queue full, dropped oldest records', about);
  }
}
