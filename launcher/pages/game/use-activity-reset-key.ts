import { useState } from 'react';
import type { LiveState } from '#shared/live/session.ts';

/** Grows whenever a session has ended or has moved on to another game, so that what it did goes from the screen. */
export function useActivityResetKey(base: number, state: LiveState, routedId: string | null): number {
  const [seen, setSeen] = useState({ state, routedId, ends: 0 });
  if (seen.state === state && seen.routedId === routedId) return base + seen.ends;
  const hasEnded = state === 'disconnected' && seen.state !== 'disconnected';
  const hasMoved = Boolean(routedId && seen.routedId) && routedId !== seen.routedId;
  const ends = seen.ends + Number(hasEnded || hasMoved);
  setSeen({ state, routedId, ends });
  return base + ends;
}
