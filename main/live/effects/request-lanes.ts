import { CONNECTIONS_PER_ORIGIN } from '../../service/connections.ts';

const MAX_WAITING = 10_000;

interface Lane {
  underWay: number;
  waiting: (() => Promise<void>)[];
  hasDropped: boolean;
}

/**
 * A large combo asks for thousands of requests at once. A few for each origin run at a time, so that one that doesn't
 * answer holds up no other.
 */
export class RequestLanes {
  private readonly lanes = new Map<string | null, Lane>();

  /** `onFull` is called once for each origin, with its first request that finds no room. */
  constructor(private readonly onFull: (origin: string | null) => void) {}

  /** Sends as soon as there is room; false when too many wait already. `send` never rejects. */
  enter(origin: string | null, send: () => Promise<void>): boolean {
    const lane = this.lanes.get(origin) ?? { underWay: 0, waiting: [], hasDropped: false };
    this.lanes.set(origin, lane);
    if (lane.waiting.length >= MAX_WAITING) {
      if (!lane.hasDropped) this.onFull(origin);
      lane.hasDropped = true;
      return false;
    }
    lane.waiting.push(send);
    this.advance(lane);
    return true;
  }

  /** Drops the requests that haven't been sent yet. */
  close(): void {
    for (const lane of this.lanes.values()) lane.waiting = [];
  }

  private advance(lane: Lane): void {
    while (lane.underWay < CONNECTIONS_PER_ORIGIN) {
      const send = lane.waiting.shift();
      if (!send) return;
      lane.underWay += 1;
      void send().then(() => {
        lane.underWay -= 1;
        this.advance(lane);
      });
    }
  }
}
