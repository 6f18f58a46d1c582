import { useEffect, useState } from 'react';

const two = (value: number) => String(value).padStart(2, '0');

/** 5:09, or 1:05:09 from one hour on. */
export function formatDuration(ms: number): string {
  const seconds = Math.max(0, Math.floor(ms / 1000));
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60];
  return hours ? `${hours}:${two(minutes)}:${two(seconds % 60)}` : `${minutes}:${two(seconds % 60)}`;
}

/** The current time, updated every second while `isRunning`, at each full second since `origin`. */
export function useNow(isRunning: boolean, origin = 0): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    if (!isRunning) return;
    let timer: ReturnType<typeof setTimeout>;
    const tick = () => {
      const time = Date.now();
      setNow(time);
      timer = setTimeout(tick, 1000 - ((time - origin) % 1000));
    };
    tick();
    return () => clearTimeout(timer);
  }, [isRunning, origin]);
  return now;
}

/** All clocks with one start change together, however long each has been on screen. */
export function useElapsed(startedAt: number | null): string | null {
  const now = useNow(startedAt !== null, startedAt ?? 0);
  return startedAt === null ? null : formatDuration(now - startedAt);
}

/** Counts down to `until`, in epoch milliseconds; null without one, and once it has passed. */
export function useMsLeft(until: number | undefined): number | null {
  const left = (until ?? 0) - Date.now();
  useNow(left > 0);
  return left > 0 ? left : null;
}
