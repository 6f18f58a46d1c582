/*
 * Keeps one test state per id, with one timer per id that removes a result after three seconds.
 * Unmounting clears the timers.
 */
import { useCallback, useEffect, useRef, useState } from 'react';

const SHOWN_MS = 3000;

export interface TestState<R> {
  loading: boolean;
  result: R | null;
}

/** The latest test state by id. A result clears itself after a few seconds. */
export function useTestStates<R>() {
  const [states, setStates] = useState<ReadonlyMap<string, TestState<R>>>(new Map());
  const timers = useRef(new Map<string, ReturnType<typeof setTimeout>>());
  useEffect(() => {
    const running = timers.current;
    return () => {
      for (const timer of running.values()) clearTimeout(timer);
    };
  }, []);

  const show = useCallback((id: string, state: TestState<R> | null) => {
    // Stops the timer of an earlier result, which would otherwise remove the new state too soon.
    clearTimeout(timers.current.get(id));
    setStates((present) => {
      const next = new Map(present);
      if (state) next.set(id, state);
      else next.delete(id);
      return next;
    });
    // A loading state has no result, so it stays until the next call replaces it.
    if (state?.result)
      timers.current.set(
        id,
        setTimeout(() => show(id, null), SHOWN_MS),
      );
  }, []);
  return [states, show] as const;
}
