import type { LiveEventLogEntry, LiveStatus } from '#shared/live/session.ts';
import { parseFailedCommand } from './failed-command.ts';

export const MAX_ACTIVITY_ENTRIES = 50;

export interface ActivityEntry extends LiveEventLogEntry {
  /** The row's identity; all entries of one streak share it. */
  rowKey: string | number;
  /** The game that gifts went to when the entry arrived. */
  routedGameId: string | null;
  /** The commands that failed after it, with the milliseconds until each first did. */
  failures?: ReadonlyMap<string, number>;
}

/** The line that says so stands above: what is below it must not claim that the command ran. */
function noteFailure(entry: ActivityEntry, code: string, at: number): ActivityEntry {
  const { failures = new Map(), timestamp } = entry;
  return failures.has(code) ? entry : { ...entry, failures: new Map([...failures, [code, at - timestamp]]) };
}

/** Newest first. A streak stays one entry, and moves to the top whenever it grows. */
export function mergeLiveActivityEntry(
  entries: readonly ActivityEntry[],
  entry: ActivityEntry,
): ActivityEntry[] {
  const { coalesceKey, label, timestamp } = entry;
  const earlier = coalesceKey && entries.find((other) => other.coalesceKey === coalesceKey);
  const others = earlier ? entries.filter((other) => other !== earlier) : entries;
  const failed = parseFailedCommand(label);
  return [
    earlier ? { ...entry, failures: earlier.failures } : entry,
    ...(failed ? others.map((other) => noteFailure(other, failed.code, timestamp)) : others),
  ].slice(0, MAX_ACTIVITY_ENTRIES);
}

/** The session has ended, or has moved from one game to another. */
export function outdatesActivity(before: LiveStatus | undefined, now: LiveStatus): boolean {
  const hasEnded = now.state === 'disconnected' && before?.state !== 'disconnected';
  const hasMoved = Boolean(before?.gameId && now.gameId) && before?.gameId !== now.gameId;
  return hasEnded || hasMoved;
}
