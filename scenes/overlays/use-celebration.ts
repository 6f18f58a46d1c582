import { useEffect, useState } from 'react';
import type { LikeGoalStyle } from '#shared/stream-overlays/goal.ts';

type Effect = LikeGoalStyle['celebrate'];

export const CELEBRATION_MS = 2600;

/** The effect that plays now. Each new key but 0 starts it, and so does another effect. */
export function useCelebration(key: number, effect: Effect): Effect {
  const [isRunning, setRunning] = useState(false);
  useEffect(() => {
    if (key === 0 || effect === 'none') return;
    setRunning(true);
    const timer = setTimeout(() => setRunning(false), CELEBRATION_MS);
    return () => {
      clearTimeout(timer);
      setRunning(false);
    };
  }, [key, effect]);
  return isRunning ? effect : 'none';
}
