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

/** The newest request wins: an answer that a newer request has overtaken comes back as `undefined`. */
export function latestOnly<A extends unknown[], T>(
  work: (...args: A) => Promise<T>,
): (...args: A) => Promise<T | undefined> {
  let newest = 0;
  return async (...args) => {
    const mine = ++newest;
    try {
      const answer = await work(...args);
      return mine === newest ? answer : undefined;
    } catch (error) {
      if (mine === newest) throw error;
      return undefined;
    }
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
