import { useCallback, useLayoutEffect, useRef } from 'react';

/** One and the same function for good, which does what the newest one would: handing it down draws nothing again. */
export function useSteady<A extends unknown[], R>(run: (...args: A) => R): (...args: A) => R {
  const newest = useRef(run);
  useLayoutEffect(() => {
    newest.current = run;
  });
  return useCallback((...args: A) => newest.current(...args), []);
}
