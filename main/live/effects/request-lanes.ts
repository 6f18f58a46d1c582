import { keyedLimit } from '#shared/async.ts';
import type { Clock } from '#shared/clock.ts';
import type { AnswerLimit } from '../../service/answer-limit.ts';
import { createAnswerLimit } from '../../service/answer-limit.ts';
import { CONNECTIONS_PER_ORIGIN } from '../../service/connections.ts';

const MAX_WAITING = 10_000;
const ANSWER_LIMIT_MS = 10_000;
/** Long enough to hand a request over. */
const HANDOVER_LIMIT_MS = 2000;
/** Much longer than one request waits, so that an address that hangs drops nothing of the others at its tool. */
const SILENCE_LIMIT_MS = 35_000;

/**
 * A large combo asks for thousands of requests at once. A few for each origin run at a time, so that one that doesn't
 * answer holds up no other.
 */
export class RequestLanes {
  private readonly inTurn = keyedLimit(CONNECTIONS_PER_ORIGIN);
  private readonly full = new Set<string>();
  /** Rules whose last request got no answer: many tools only take what is sent. */
  private readonly unanswered = new Set<string>();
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
   * Sends as soon as there is room; false when too many wait already. `send` gets the time for an answer, never rejects,
   * and is false when none came.
   */
  enter(origin: string, rule: string, send: (limitMs: number) => Promise<boolean>): boolean {
    if (this.inTurn.waiting(origin) >= MAX_WAITING) {
      if (!this.full.has(origin)) this.onFull(origin);
      this.full.add(origin);
      return false;
    }
    const askedAt = this.clock.now();
    void this.inTurn(origin, async () => {
      if (this.isClosed) return;
      // A tool that hung must not get everything at once when it goes on.
      if (this.answerWithin.silentFor(origin, askedAt) >= SILENCE_LIMIT_MS) return;
      // Nobody waits long for an answer that won't come; in quiet moments there is time to see whether one does.
      const isHurried = this.unanswered.has(rule) && this.inTurn.waiting(origin) > 0;
      if (await send(isHurried ? HANDOVER_LIMIT_MS : ANSWER_LIMIT_MS)) this.unanswered.delete(rule);
      else this.unanswered.add(rule);
    });
    return true;
  }

  /** Drops the requests that haven't been sent yet. */
  close(): void {
    this.isClosed = true;
  }
}
