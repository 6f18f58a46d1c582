import type { LiveEventLogEntry, LiveStatus } from '#shared/live/session.ts';

export const MAX_ACTIVITY_ENTRIES = 50;

export interface ActivityEntry extends LiveEventLogEntry {
  /** The row's identity; all entries of one streak share it. */
  rowKey: string | number;
  /** The game that gifts went to when the entry arrived. */
  routedGameId: string | null;
}

/** Newest first. A streak stays one entry, and moves to the top whenever it grows. */
export function mergeLiveActivityEntry<E extends LiveEventLogEntry>(entries: readonly E[], entry: E): E[] {
  const others = entry.coalesceKey
    ? entries.filter(({ coalesceKey }) => coalesceKey !== entry.coalesceKey)
    : entries;
  return [entry, ...others].slice(0, MAX_ACTIVITY_ENTRIES);
}

/** The session has ended, or has moved from one game to another. */
export function outdatesActivity(before: LiveStatus | undefined, now: LiveStatus): boolean {
  const hasEnded = now.state === 'disconnected' && before?.state !== 'disconnected';
  const hasMoved = Boolean(before?.gameId && now.gameId) && before?.gameId !== now.gameId;
  return hasEnded || hasMoved;
}
