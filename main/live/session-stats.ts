import type { Cancel } from '#shared/clock.ts';
import type { LiveUser } from '#shared/live/events.ts';
import { senderFromUser, UNKNOWN_VIEWER, viewerKey } from '#shared/live/events.ts';
import type { LiveSessionStats, LiveTopEntry } from '#shared/live/session.ts';
import { emptyLiveSessionStats } from '#shared/live/session.ts';
import type { Live } from './live.ts';
import { liveCapabilities } from './status.ts';

const STATS_PUSH_INTERVAL_MS = 1000;

type Totals = Map<string, LiveTopEntry>;

type Counts = Omit<LiveSessionStats, 'topGifters' | 'topLikers' | 'topSharers'>;

export interface SessionStatsState {
  totals: Counts;
  gifters: Totals;
  likers: Totals;
  sharers: Totals;
  cancelPush: Cancel | null;
}

export const newSessionStats = (): SessionStatsState => ({
  totals: emptyLiveSessionStats(),
  gifters: new Map(),
  likers: new Map(),
  sharers: new Map(),
  cancelPush: null,
});

/** Ranks the viewers only when somebody looks, not with each gift and like. */
export function sessionStats({ session }: Live): LiveSessionStats {
  const { totals, gifters, likers, sharers } = session.stats;
  return {
    ...totals,
    topGifters: topStatsEntries(gifters),
    topLikers: topStatsEntries(likers),
    topSharers: topStatsEntries(sharers),
  };
}

export function cancelStatsPush({ session: { stats } }: Live): void {
  stats.cancelPush?.();
  stats.cancelPush = null;
}

function pushNow(live: Live): void {
  cancelStatsPush(live);
  live.deps.push('LIVE_STATS', sessionStats(live));
}

/** Changes the totals at once, and lets the interface know at most once a second. */
export function bumpStats(live: Live, change: Partial<Counts>): void {
  const { deps } = live;
  const { stats } = live.session;
  stats.totals = { ...stats.totals, ...change };
  stats.cancelPush ??= deps.clock.after(STATS_PUSH_INTERVAL_MS, () => pushNow(live));
}

export function resetStats(live: Live): void {
  const { stats } = live.session;
  stats.totals = emptyLiveSessionStats(liveCapabilities(live).giftValueUnit);
  pushNow(live);
}

/** The stream's clock starts with its first connection; reconnects leave it alone. */
export function markStreamStarted(live: Live): void {
  const { giftValueUnit } = liveCapabilities(live);
  live.session.stats.totals = {
    ...live.session.stats.totals,
    startedAt: live.deps.clock.now(),
    giftValueUnit,
  };
  pushNow(live);
}

/** Viewers without a name are counted, but never ranked. True when the ranking changed. */
export function addStatsTotal(totals: Totals, user: LiveUser | null | undefined, amount: number): boolean {
  const key = viewerKey(user);
  if (!(amount > 0) || key === UNKNOWN_VIEWER) return false;
  const { nickname, userPicture } = senderFromUser(user);
  const present = totals.get(key);
  totals.set(key, {
    nickname,
    value: (present?.value ?? 0) + amount,
    avatar: userPicture ?? present?.avatar ?? null,
  });
  return true;
}

const TOP = 3;

/** The first three, largest first; of equals the one who was there first. One pass: there are thousands. */
export function topStatsEntries(totals: Totals): LiveTopEntry[] {
  const top: LiveTopEntry[] = [];
  for (const entry of totals.values()) {
    const last = top[TOP - 1];
    if (last && entry.value <= last.value) continue;
    const place = top.findIndex(({ value }) => value < entry.value);
    top.splice(place < 0 ? top.length : place, 0, entry);
    top.splice(TOP);
  }
  return top.map((entry) => ({ ...entry }));
}

export interface CountedGift {
  newUnits: number;
  value: { amount: number; unit: string } | null | undefined;
  user: LiveUser | null | undefined;
}

export function recordGiftStats(live: Live, { newUnits, value, user }: CountedGift): void {
  if (newUnits <= 0) return;
  const { totals, gifters } = live.session.stats;
  const { giftValueUnit } = liveCapabilities(live);
  // Money and gifted subscriptions are gifts, but can't be added to diamonds.
  const worth = value?.unit === giftValueUnit ? Math.max(0, value.amount || 0) * newUnits : 0;
  addStatsTotal(gifters, user, worth);
  bumpStats(live, {
    gifts: totals.gifts + newUnits,
    giftValue: totals.giftValue + worth,
    giftValueUnit,
  });
}

/** One for each command that its game has accepted, and for each key chord. */
export const countEventFired = (live: Live): void =>
  bumpStats(live, { eventsFired: live.session.stats.totals.eventsFired + 1 });
