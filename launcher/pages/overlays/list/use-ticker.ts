import { useEffect, useState } from 'react';

/** Counts every `ms` while `on`, the first time `delay` later. Switched off, it keeps its count. */
export function useTicker(ms: number, on: boolean, delay = 0): number {
  const [count, setCount] = useState(0);
  useEffect(() => {
    if (!on) return;
    const tick = () => {
      setCount((last) => last + 1);
      timer = setTimeout(tick, ms);
    };
    let timer = setTimeout(tick, ms + delay);
    return () => clearTimeout(timer);
  }, [ms, on, delay]);
  return count;
}
