import { singleFlight } from '#shared/async.ts';
import type { Cancel, Clock } from '#shared/clock.ts';
import type { Log } from '#shared/log.ts';
import { errorText } from '#shared/result.ts';
import type { ServiceClient } from '../../service/service-client.ts';

const MAX_QUEUE_LENGTH = 500;
const FLUSH_AT_COUNT = 20;
const FLUSH_INTERVAL_MS = 30_000;
const MAX_BATCH_SIZE = 100;
/** For these codes a retry would fail too. */
const REFUSALS = ['UNAUTHORIZED', 'FORBIDDEN', 'VALIDATION_ERROR'];

export interface ReporterDependencies {
  service: Pick<ServiceClient, 'post'>;
  clock: Clock;
  log: Log;
}

/** Collects records of one kind and sends them in batches. Callers neither wait nor see a failure. */
export class BatchReporter<R> {
  private queue: R[] = [];
  private cancelTimer: Cancel | null = null;
  /** New records wait for the next regular flush, instead of asking a service that is down one by one. */
  private isOutage = false;

  constructor(
    private readonly endpoint: string,
    private readonly label: string,
    private readonly deps: ReporterDependencies,
  ) {}

  enqueue(record: R): void {
    this.queue.push(record);
    this.dropOldest();
    if (this.queue.length >= FLUSH_AT_COUNT && !this.isOutage) void this.flush();
    else this.flushLater();
  }

  /** Sends everything that is queued. A call during a flush joins it. */
  readonly flush = singleFlight(async (): Promise<void> => {
    this.cancelTimer?.();
    this.cancelTimer = null;
    while (this.queue.length && (await this.sendBatch()));
    if (this.queue.length) this.flushLater();
  });

  private async sendBatch(): Promise<boolean> {
    const { service, log } = this.deps;
    const batch = this.queue.splice(0, MAX_BATCH_SIZE);
    const count = batch.length;
    // An outage is logged once, however long it lasts.
    const isKnown = this.isOutage;
    try {
      const answer = await service.post(this.endpoint, batch);
      this.isOutage = !answer.ok && !REFUSALS.includes(answer.code);
      if (answer.ok) return true;
      const { code } = answer;
      if (!this.isOutage) log('warn', `${this.label}: dropped batch`, { count, code });
      else if (!isKnown) log('warn', `${this.label}: flush failed, will retry`, { count, code });
    } catch (error) {
      this.isOutage = true;
      const details = { count, error: errorText(error) };
      if (!isKnown) log('warn', `${this.label}: unexpected flush error, batch requeued`, details);
    }
    if (this.isOutage) {
      this.queue.unshift(...batch);
      this.dropOldest();
    }
    return false;
  }

  private flushLater(): void {
    this.cancelTimer ??= this.deps.clock.after(FLUSH_INTERVAL_MS, () => void this.flush());
  }

  private dropOldest(): void {
    this.queue.splice(0, this.queue.length - MAX_QUEUE_LENGTH);
  }
}
