export interface Fault {
  /** Slow. */
  delayMs?: number;
  /** A request waits for it, however slow the test is. */
  heldBy?: Promise<unknown>;
  /** Never answers. */
  hang?: boolean;
  /** Closes the socket without an answer. */
  drop?: boolean;
  /** Refuses. */
  code?: string;
  status?: number;
  retryAfter?: number;
  /** "html": the error page of a gateway. */
  body?: 'html' | 'text' | 'cut' | 'no-data' | 'wrong-digest' | 'stall';
  /** Another answer than the real one. */
  data?: unknown;
  /** Only the answer goes wrong: what was asked for is done. */
  done?: boolean;
  /** Lets this many calls pass first, and lifts itself after `times` calls. */
  skip?: number;
  times?: number;
}

interface Rule {
  matches(call: string): boolean;
  fault: Fault;
  skip: number;
  left: number;
}

/** What tests order to go wrong: "GET /api/games*", "*", "/ws/live". A pattern without a method fits every method. */
export class Faults {
  private rules: Rule[] = [];

  add(pattern: string, fault: Fault): () => void {
    const literal = pattern.replace(/[.+?^${}()|[\]\\]/g, '\\$&').replace(/\*/g, '.*');
    const expression = new RegExp(`^${pattern.startsWith('/') ? '(\\S+ )?' : ''}${literal}$`);
    const rule: Rule = {
      matches: (call) => expression.test(call),
      fault,
      skip: fault.skip ?? 0,
      left: fault.times ?? Number.POSITIVE_INFINITY,
    };
    this.rules.unshift(rule);
    return () => {
      this.rules = this.rules.filter((other) => other !== rule);
    };
  }

  /** The newest fault that fits a call such as "GET /api/games". */
  take(call: string): Fault | undefined {
    const rule = this.rules.find((candidate) => candidate.left > 0 && candidate.matches(call));
    if (!rule) return undefined;
    if (rule.skip > 0) {
      rule.skip -= 1;
      return undefined;
    }
    rule.left -= 1;
    return rule.fault;
  }
}
