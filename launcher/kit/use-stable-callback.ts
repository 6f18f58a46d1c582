import { useCallback, useLayoutEffect, useRef } from 'react';

/** A stable callback that calls the latest `run`, so memoised rows don't render again. */
export function useStableCallback<A extends unknown[], R>(run: (...args: A) => R): (...args: A) => R {
  const latest = useRef(run);
  useLayoutEffect(() => {
    latest.current = run;
  });
  return useCallback((...args: A) => latest.current(...args), []);
}
