import { useEffect, useState } from 'react';

/** The key of the celebration that plays now, else 0: one that stayed would play again with a new effect. */
export function useCelebrateKey(
  justCompleted: boolean | undefined,
  receivedAt: number,
  lastsMs: number,
): number {
  const [key, setKey] = useState(0);
  useEffect(() => {
    if (justCompleted) setKey(receivedAt);
  }, [justCompleted, receivedAt]);
  useEffect(() => {
    if (key === 0) return;
    const timer = setTimeout(() => setKey(0), lastsMs);
    return () => clearTimeout(timer);
  }, [key, lastsMs]);
  return key;
}
