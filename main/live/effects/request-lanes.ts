import { keyedLimit } from '#shared/async.ts';
import type { Clock } from '#shared/clock.ts';
import type { AnswerLimit } from '../../service/answer-limit.ts';
import { createAnswerLimit } from '../../service/answer-limit.ts';
import { CONNECTIONS_PER_ORIGIN } from '../../service/connections.ts';

const MAX_WAITING = 10_000;
/** A tool that was silent for longer must not get everything at once when it goes on. */
const SILENCE_LIMIT_MS = 30_000;

/**
 * A large combo asks for thousands of requests at once. A few for each origin run at a time, so that one that doesn't
 * answer holds up no other.
 */
export class RequestLanes {
  private readonly inTurn = keyedLimit(CONNECTIONS_PER_ORIGIN);
  private readonly full = new Set<string>();
  private isClosed = false;

  readonly answerWithin: AnswerLimit;

  /** `onFull` is called once for each origin, with its first request that finds no room. */
  constructor(
    private readonly clock: Clock,
    private readonly onFull: (origin: string) => void,
  ) {
    this.answerWithin = createAnswerLimit(clock);
  }

  /** Sends as soon as there is room; false when too many wait already. `send` never rejects. */
  enter(origin: string, send: () => Promise<void>): boolean {
    if (this.inTurn.waiting(origin) >= MAX_WAITING) {
      if (!this.full.has(origin)) this.onFull(origin);
      this.full.add(origin);
      return false;
    }
    const askedAt = this.clock.now();
    void this.inTurn(origin, async () => {
      const isLate = this.answerWithin.silentFor(origin, askedAt) >= SILENCE_LIMIT_MS;
      if (!this.isClosed && !isLate) await send();
    });
    return true;
  }

  /** Drops the requests that haven't been sent yet. */
  close(): void {
    this.isClosed = true;
  }
}
