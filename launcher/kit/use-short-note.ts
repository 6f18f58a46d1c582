import { useCallback, useEffect, useRef, useState } from 'react';

/** A value that clears itself; each new one restarts the timer. */
export function useShortNote<T>(shownMs: number) {
  const [note, setNote] = useState<T | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const show = useCallback(
    (value: T) => {
      setNote(() => value);
      clearTimeout(timer.current);
      timer.current = setTimeout(() => setNote(null), shownMs);
    },
    [shownMs],
  );
  return [note, show] as const;
}
