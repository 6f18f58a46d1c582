const MAX_UNDER_WAY = 24;
const MAX_WAITING = 10_000;

interface Lane {
  underWay: number;
  waiting: (() => Promise<void>)[];
  hasDropped: boolean;
}

/**
 * A large combo asks for thousands of requests at once. A few dozen for each address run at a time, so that one that
 * doesn't answer holds up no other.
 */
export class RequestLanes {
  private readonly lanes = new Map<string, Lane>();

  /** `onFull` is called once for each address, with its first request that finds no room. */
  constructor(private readonly onFull: (address: string) => void) {}

  /** Sends as soon as there is room; false when too many wait already. `send` never rejects. */
  enter(address: string, send: () => Promise<void>): boolean {
    const lane = this.lanes.get(address) ?? { underWay: 0, waiting: [], hasDropped: false };
    this.lanes.set(address, lane);
    if (lane.waiting.length >= MAX_WAITING) {
      if (!lane.hasDropped) this.onFull(address);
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
    while (lane.underWay < MAX_UNDER_WAY) {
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
