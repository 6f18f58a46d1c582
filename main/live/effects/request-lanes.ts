import { keyedLimit } from '#shared/async.ts';
import type { Clock } from '#shared/clock.ts';
import type { AnswerLimit } from '../../service/answer-limit.ts';
import { createAnswerLimit } from '../../service/answer-limit.ts';
import { CONNECTIONS_PER_ORIGIN } from '../../service/connections.ts';

const MAX_WAITING = 10_000;
/** Longer than one delivery is tried, so that an address that hangs drops nothing of the others at its tool. */
const SILENCE_LIMIT_MS = 35_000;

/**
 * A large combo asks for thousands of requests at once. A few for each origin run at a time, so that one that doesn't
 * answer holds up no other.
 */
export class RequestLanes {
  private readonly inTurn = keyedLimit(CONNECTIONS_PER_ORIGIN);
  private readonly full = new Set<string>();
  /** By rule: when its address last answered, and when it was last given up. */
  private readonly answeredAt = new Map<string, number>();
  private readonly givenUpAt = new Map<string, number>();
  private isClosed = false;

  readonly answerWithin: AnswerLimit;

  /** `onFull` is called once for each origin, with its first request that finds no room. */
  constructor(
    private readonly clock: Clock,
    private readonly onFull: (origin: string) => void,
  ) {
    this.answerWithin = createAnswerLimit(clock);
  }

  /**
   * Sends as soon as there is room; false when too many wait already. `send` never rejects, and is false when no answer
   * came. What waits for the same rule is dropped then: a tool that hung must not get everything at once when it goes on.
   */
  enter(origin: string, rule: string, send: () => Promise<boolean>): boolean {
    if (this.inTurn.waiting(origin) >= MAX_WAITING) {
      if (!this.full.has(origin)) this.onFull(origin);
      this.full.add(origin);
      return false;
    }
    const { now } = this.clock;
    const askedAt = now();
    const isSince = (times: ReadonlyMap<string, number>, start: number) => (times.get(rule) ?? -1) >= start;
    void this.inTurn(origin, async () => {
      if (this.isClosed || isSince(this.givenUpAt, askedAt)) return;
      // Several rules may wait for one tool, and each would try it for itself.
      if (this.answerWithin.silentFor(origin, askedAt) >= SILENCE_LIMIT_MS) return;
      const sentAt = now();
      if (await send()) this.answeredAt.set(rule, now());
      else if (!isSince(this.answeredAt, sentAt)) this.givenUpAt.set(rule, now());
    });
    return true;
  }

  /** Drops the requests that haven't been sent yet. */
  close(): void {
    this.isClosed = true;
  }
}
