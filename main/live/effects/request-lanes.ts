import { keyedLimit } from '#shared/async.ts';
import type { Clock } from '#shared/clock.ts';
import type { AnswerLimit } from '../../service/answer-limit.ts';
import { createAnswerLimit } from '../../service/answer-limit.ts';
import { CONNECTIONS_PER_ORIGIN } from '../../service/connections.ts';

const MAX_WAITING = 10_000;
const ANSWER_LIMIT_MS = 10_000;
/** Long enough to hand a request over. */
const HANDOVER_LIMIT_MS = 500;
/** Much longer than one request waits, so that an address that hangs drops nothing of the others at its tool. */
const SILENCE_LIMIT_MS = 35_000;

/** Ends a request that gets no answer. */
export type InTime = <T>(request: (signal: AbortSignal) => Promise<T>) => Promise<T>;

/**
 * A large combo asks for thousands of requests at once. A few for each origin run at a time, so that one that doesn't
 * answer holds up no other.
 */
export class RequestLanes {
  private readonly inTurn = keyedLimit(CONNECTIONS_PER_ORIGIN);
  /** While a tool doesn't answer one rule, a connection is left for its others. */
  private readonly ofRule = keyedLimit(CONNECTIONS_PER_ORIGIN - 1);
  private readonly full = new Set<string>();
  /** Rules that got no answer, with the time from which one request waits for it again. Many tools only take requests. */
  private readonly nextLook = new Map<string, number>();
  private isClosed = false;
  private readonly answerWithin: AnswerLimit;

  /** `onFull` is called once for each origin, with its first request that finds no room. */
  constructor(
    private readonly clock: Clock,
    private readonly onFull: (origin: string) => void,
  ) {
    this.answerWithin = createAnswerLimit(clock);
  }

  /**
   * Sends as soon as there is room; false when too many wait already. `send` never rejects, and is false when no answer
   * came in time.
   */
  enter(origin: string, rule: string, send: (inTime: InTime) => Promise<boolean>): boolean {
    if (this.ofRule.waiting(rule) >= MAX_WAITING) {
      if (!this.full.has(origin)) this.onFull(origin);
      this.full.add(origin);
      return false;
    }
    const { now } = this.clock;
    const askedAt = now();
    const take = async () => {
      if (this.isClosed) return;
      // A tool that hung must not get everything at once when it goes on.
      if (this.answerWithin.silentFor(origin, askedAt) >= SILENCE_LIMIT_MS) return;
      // Nobody waits long for an answer that won't come, whatever the tool's other rules hear.
      const lookAt = this.nextLook.get(rule);
      const isHurried = lookAt !== undefined && now() < lookAt;
      if (lookAt !== undefined && !isHurried) this.nextLook.set(rule, now() + ANSWER_LIMIT_MS);
      const isAnswered = await send((request) =>
        isHurried
          ? this.answerWithin(rule, HANDOVER_LIMIT_MS, request)
          : this.answerWithin(origin, ANSWER_LIMIT_MS, request),
      );
      if (isAnswered) this.nextLook.delete(rule);
      else if (!this.nextLook.has(rule)) this.nextLook.set(rule, now());
    };
    void this.ofRule(rule, () => this.inTurn(origin, take));
    return true;
  }

  /** Drops the requests that haven't been sent yet. */
  close(): void {
    this.isClosed = true;
  }
}
