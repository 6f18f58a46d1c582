import type { Clock } from './clock.ts';
import { realClock } from './clock.ts';

/**
 * Many callers, one piece of work in flight for each key. Everybody who comes while it runs gets its outcome.
 */
export function singleFlight<A extends unknown[], T>(
  work: (...args: A) => Promise<T>,
  keyOf: (...args: A) => unknown = () => '',
): (...args: A) => Promise<T> {
  const running = new Map<unknown, Promise<T>>();
  return (...args) => {
    const key = keyOf(...args);
    const present = running.get(key);
    if (present) return present;
    const started = work(...args).finally(() => running.delete(key));
    running.set(key, started);
    return started;
  };
}

/** Work on one record runs in the order in which it was asked for; different records don't wait for each other. */
export function keyedQueue(): <T>(key: string, work: () => Promise<T>) => Promise<T> {
  const tails = new Map<string, Promise<unknown>>();
  return (key, work) => {
    const result = (tails.get(key) ?? Promise.resolve()).then(work, work);
    const tail = result
      .catch(() => {})
      .finally(() => {
        if (tails.get(key) === tail) tails.delete(key);
      });
    tails.set(key, tail);
    return result;
  };
}

interface KeyedLimit {
  <T>(key: string, work: () => Promise<T>): Promise<T>;
  /** How many wait for their turn. */
  waiting(key: string): number;
}

/** At most so many pieces of work of one key run at a time, in the order in which they were asked for. */
export function keyedLimit(limit: number): KeyedLimit {
  const lanes = new Map<string, { underWay: number; waiting: (() => void)[] }>();
  const run = async <T>(key: string, work: () => Promise<T>): Promise<T> => {
    const lane = lanes.get(key) ?? { underWay: 0, waiting: [] };
    lanes.set(key, lane);
    if (lane.underWay < limit) lane.underWay += 1;
    else await new Promise<void>((start) => lane.waiting.push(start));
    try {
      return await work();
    } finally {
      // The next one takes this one's place.
      const next = lane.waiting.shift();
      if (next) next();
      else lane.underWay -= 1;
      if (!lane.underWay) lanes.delete(key);
    }
  };
  return Object.assign(run, { waiting: (key: string) => lanes.get(key)?.waiting.length ?? 0 });
}

/**
 * Reuses an answer for a while, for each key; callers share a load that is on its way. A failure is never kept.
 */
export function cachedFor<A extends unknown[], T>(
  ttlMs: number,
  load: (...args: A) => Promise<T>,
  {
    keyOf = () => '',
    clock = realClock,
  }: { keyOf?: (...args: A) => unknown; clock?: Pick<Clock, 'now'> } = {},
): ((...args: A) => Promise<T>) & { forget(...args: A | []): void } {
  const entries = new Map<unknown, { startedAt: number; result: Promise<T> }>();
  const read = (...args: A): Promise<T> => {
    const key = keyOf(...args);
    const present = entries.get(key);
    if (present && clock.now() - present.startedAt < ttlMs) return present.result;
    const entry = { startedAt: clock.now(), result: load(...args) };
    entries.set(key, entry);
    entry.result.catch(() => {
      if (entries.get(key) === entry) entries.delete(key);
    });
    return entry.result;
  };
  const forget = (...args: A | []) =>
    args.length ? void entries.delete(keyOf(...(args as A))) : entries.clear();
  return Object.assign(read, { forget });
}

/** `Promise.all` with at most so many under way; the results keep their order. */
export async function mapLimited<T, R>(
  items: readonly T[],
  limit: number,
  work: (item: T, index: number) => Promise<R>,
): Promise<R[]> {
  const results: R[] = [];
  let next = 0;
  const worker = async () => {
    for (let index = next++; index < items.length; index = next++) {
      results[index] = await work(items[index] as T, index);
    }
  };
  await Promise.all(Array.from({ length: Math.min(limit, items.length) }, worker));
  return results;
}
