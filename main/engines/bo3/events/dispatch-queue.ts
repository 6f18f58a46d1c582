import { resolve as resolvePath } from 'node:path';
import type { Clock } from '#shared/clock.ts';
import { realClock, sleep, wait } from '#shared/clock.ts';
import { GAME_FAILURES, LOADER_FAILURES } from '#shared/failures/games.ts';
import { CodedError, errorText } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import type { CommandParams } from '../../../mods/transport/signature.ts';
import type { DeliverEvents } from './delivery.ts';
import { DEFAULT_INGRESS_BATCH_SIZE, isWorthAnotherTry, NOT_FOREGROUND } from './delivery.ts';
import { serializeBlackOps3Envelope } from './envelope.ts';
import { validateBlackOps3Event } from './event.ts';
import { createSequences } from './sequences.ts';

const DEFAULT_MAX_PENDING = 4096;
/** Events that arrive within this time are sent in one batch. */
const DEFAULT_INGRESS_BATCH_WINDOW_MS = 50;
const RETRY_DELAYS = { firstMs: 250, longestMs: 5000 };

export interface Delivered {
  sequence: number;
  /** The event's position when it was queued; 1: it was the first. */
  queuePosition: number;
}

interface Job extends Delivered {
  envelope: string;
  resolve(delivered: Delivered): void;
  reject(error: Error): void;
}

interface EventQueue {
  readonly gameId: string;
  readonly installPath: string;
  jobs: Job[];
  /** Including those that are being delivered. */
  pending: number;
  isDraining: boolean;
  /** The game has refused a batch, since another window was in front of it. */
  waitsForWindow: boolean;
  delivery: AbortController | null;
}

interface Options {
  /** Where the sequence numbers are stored. */
  folder: string;
  deliver: DeliverEvents;
  clock?: Clock;
  maxPending?: number;
}

/** Delivers events to running games, in order and in batches: each delivery starts a program, which takes its time. */
export class BlackOps3DispatchQueue {
  private readonly queues = new Map<string, EventQueue>();
  private readonly sequences: ReturnType<typeof createSequences>;
  private readonly clock: Clock;
  private readonly maxPending: number;
  private readonly deliver: DeliverEvents;

  constructor({ folder, deliver, clock = realClock, maxPending = DEFAULT_MAX_PENDING }: Options) {
    this.sequences = createSequences(folder, clock);
    this.deliver = deliver;
    this.clock = clock;
    this.maxPending = maxPending;
  }

  /** Resolves when the game has taken the event. A command that the mod doesn't know uses no sequence number. */
  async enqueue(
    gameId: string,
    installPath: string,
    command: string,
    params: CommandParams,
  ): Promise<Delivered> {
    const event = validateBlackOps3Event(command, params);
    const key = `${gameId}\0${resolvePath(installPath).toLowerCase()}`;
    const queue = this.queues.get(key) ?? {
      gameId,
      installPath,
      jobs: [],
      pending: 0,
      isDraining: false,
      waitsForWindow: false,
      delivery: null,
    };
    if (queue.pending >= this.maxPending) {
      throw new Error(fillParams(LOADER_FAILURES.zombiesQueueFull, { count: this.maxPending }));
    }
    const sequence = this.sequences.next(gameId);
    const envelope = serializeBlackOps3Envelope(sequence, event);
    const queuePosition = ++queue.pending;
    this.queues.set(key, queue);
    return new Promise((resolve, reject) => {
      queue.jobs.push({ envelope, sequence, queuePosition, resolve, reject });
      if (!queue.isDraining) void this.drain(key, queue);
    });
  }

  /** True from the first refusal until the queue is empty. */
  isWaitingForWindow = (gameId: string): boolean =>
    [...this.queues.values()].some((queue) => queue.gameId === gameId && queue.waitsForWindow);

  /** Rejects the pending events of a game, or of all: none may reach the game later. */
  drop(gameId?: string): void {
    const reason = new CodedError('SESSION_OVER', GAME_FAILURES.sessionOver);
    for (const queue of this.queues.values()) {
      if (gameId !== undefined && queue.gameId !== gameId) continue;
      queue.delivery?.abort(reason);
      queue.pending -= queue.jobs.length;
      for (const job of queue.jobs.splice(0)) job.reject(reason);
    }
  }

  private async drain(key: string, queue: EventQueue): Promise<void> {
    queue.isDraining = true;
    while (queue.jobs.length) {
      await wait(this.clock, DEFAULT_INGRESS_BATCH_WINDOW_MS);
      const batch = queue.jobs.splice(0, DEFAULT_INGRESS_BATCH_SIZE);
      if (batch.length) await this.deliverBatch(queue, batch);
      queue.pending -= batch.length;
    }
    // No await since the queue was found empty: an event that comes now starts a new one.
    this.queues.delete(key);
  }

  private async deliverBatch(queue: EventQueue, batch: readonly Job[]): Promise<void> {
    queue.delivery = new AbortController();
    const { signal } = queue.delivery;
    try {
      await this.sequences.persist();
      await this.deliverWithRetries(queue, batch, signal);
      for (const { resolve, sequence, queuePosition } of batch) resolve({ sequence, queuePosition });
    } catch (error) {
      const reason = signal.aborted ? signal.reason : error;
      for (const { reject } of batch) reject(reason instanceof Error ? reason : new Error(String(reason)));
    }
    queue.delivery = null;
  }

  /** Retries without a limit: a game in the background takes nothing, but its streamer comes back to it. */
  private async deliverWithRetries(
    queue: EventQueue,
    batch: readonly Job[],
    signal: AbortSignal,
  ): Promise<void> {
    const envelopes = batch.map(({ envelope }) => envelope);
    const { firstMs, longestMs } = RETRY_DELAYS;
    for (let delayMs = firstMs; ; delayMs = Math.min(delayMs * 2, longestMs)) {
      signal.throwIfAborted();
      try {
        return await this.deliver(queue.installPath, envelopes, signal);
      } catch (error) {
        const reason = errorText(error);
        if (signal.aborted || !isWorthAnotherTry(reason)) throw error;
        queue.waitsForWindow ||= reason.includes(NOT_FOREGROUND);
      }
      await sleep(this.clock, delayMs, signal);
    }
  }
}
