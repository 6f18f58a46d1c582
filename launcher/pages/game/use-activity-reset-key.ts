import { useState } from 'react';
import type { LiveState } from '#shared/live/session.ts';

/** Increments when a session ends or switches game, so that its activity is cleared. */
export function useActivityResetKey(base: number, state: LiveState, routedId: string | null): number {
  const [seen, setSeen] = useState({ state, routedId, ends: 0 });
  if (seen.state === state && seen.routedId === routedId) return base + seen.ends;
  const hasEnded = state === 'disconnected' && seen.state !== 'disconnected';
  const hasMoved = Boolean(routedId && seen.routedId) && routedId !== seen.routedId;
  const ends = seen.ends + Number(hasEnded || hasMoved);
  setSeen({ state, routedId, ends });
  return base + ends;
}
