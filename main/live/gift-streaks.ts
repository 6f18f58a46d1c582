import { RecentMap } from './recent-map.ts';

const DEFAULT_TTL_MS = 10 * 60_000;
const DEFAULT_MAX_ENTRIES = 5000;

export interface GiftStreakFrame {
  /** Viewer and gift. */
  fallbackKey: string;
  /** One for each combo, where the platform tells it. */
  activityId?: string;
  /** One for each frame, where the platform tells it. */
  eventId?: string;
  /** The running total of the combo. */
  repeatCount: number;
  repeatEnd: boolean;
  /** The catalogue says that the gift never forms combos. */
  atomic: boolean;
}

export interface GiftStreakDelta {
  /** Names the combo; absent for a gift that never forms one. */
  activityKey?: string;
  newUnits: number;
  /** Nothing of this combo was counted before. */
  isFirstUnit: boolean;
}

interface GiftStreakEntry {
  activityKey: string;
  /** The highest total seen. */
  count: number;
  completed: boolean;
  /** The platform named this combo, so it can't be the beginning of another one. */
  named: boolean;
}

/**
 * Platforms repeat themselves: a combo comes as running totals, and any frame may come twice. This turns frames into
 * units that were not counted before, each exactly once.
 */
export class GiftStreakTracker {
  private readonly progress: RecentMap<GiftStreakEntry>;
  private readonly seenEvents: RecentMap<true>;
  private lastActivity = 0;

  constructor(
    private readonly now: () => number = Date.now,
    ttlMs = DEFAULT_TTL_MS,
    maxEntries = DEFAULT_MAX_ENTRIES,
  ) {
    this.progress = new RecentMap(ttlMs, maxEntries);
    this.seenEvents = new RecentMap(ttlMs, maxEntries);
  }

  consume(frame: GiftStreakFrame): GiftStreakDelta {
    const now = this.now();
    this.progress.prune(now);
    this.seenEvents.prune(now);

    const { atomic, repeatEnd } = frame;
    const activityId = frame.activityId?.trim();
    const eventId = frame.eventId?.trim();
    const fallbackKey = `fallback:${frame.fallbackKey}`;
    const activityKey = activityId && `activity:${frame.fallbackKey}:${activityId}`;
    const eventKey = eventId && `event:${frame.fallbackKey}:${eventId}`;
    const count = Number.isFinite(frame.repeatCount) ? Math.max(1, Math.floor(frame.repeatCount)) : 1;

    const fallback = this.progress.get(fallbackKey);
    const named = activityKey ? this.progress.get(activityKey) : undefined;
    const repeated = eventKey !== undefined && eventKey !== '' && this.seenEvents.has(eventKey);
    if (eventKey) this.seenEvents.set(eventKey, true, now);

    // What the catalogue calls single may still come as a combo.
    const isSingle = atomic && count === 1;
    if (repeated) {
      const known = isSingle ? undefined : (named ?? fallback)?.activityKey;
      return { activityKey: known, newUnits: 0, isFirstUnit: false };
    }

    let existing = activityKey ? named : fallback;
    // The first frames of a combo may come before the platform has named it.
    const continuesUnnamed =
      activityKey && !named && fallback && !fallback.named && !fallback.completed
        ? fallback.count < count || (fallback.count === count && repeatEnd)
        : false;
    if (continuesUnnamed) existing = fallback;

    // Under one name there is one combo: a lower total is an older frame that comes late.
    const isOther = existing !== named;
    // A closing frame belongs to the unit before it, unless that one has ended.
    const singleAgain =
      Boolean(eventKey) &&
      count === 1 &&
      existing?.count === 1 &&
      (isOther || atomic) &&
      (!repeatEnd || existing.completed);
    // A combo ends once. Without an id the frame may be its closing one, come again.
    const isNext = existing?.completed && (!repeatEnd || Boolean(eventKey));
    const restarted = existing && isOther && (count < existing.count || isNext);
    if (restarted || singleAgain) existing = undefined;

    const previous = existing?.count ?? 0;
    const entry: GiftStreakEntry = {
      activityKey: existing?.activityKey ?? `gift-streak-${++this.lastActivity}`,
      count: Math.max(previous, count),
      completed: repeatEnd || existing?.completed === true,
      named: Boolean(activityKey),
    };
    if (activityKey) this.progress.set(activityKey, entry, now);
    this.progress.set(fallbackKey, entry, now);

    const newUnits = Math.max(0, count - previous);
    return {
      activityKey: isSingle ? undefined : entry.activityKey,
      newUnits,
      isFirstUnit: previous === 0 && newUnits > 0,
    };
  }

  /** A single unit was counted whose closing frame is still to come: without ids that looks like another gift. */
  awaitsEnd(fallbackKey: string): boolean {
    const latest = this.progress.get(`fallback:${fallbackKey}`);
    return latest?.count === 1 && !latest.completed;
  }
}
