import type { Cancel } from '#shared/clock.ts';
import { newFirstTimes } from './audience/first-times.ts';
import type { LikeGoalsState } from './audience/like-goal-bars.ts';
import { newLikeGoals } from './audience/like-goal-bars.ts';
import type { TopLikerState } from './audience/top-liker.ts';
import { newTopLiker } from './audience/top-liker.ts';
import { Cooldowns } from './cooldowns.ts';
import { RequestLanes } from './effects/request-lanes.ts';
import { GiftStreakTracker } from './gift-streaks.ts';
import type { LiveConfig, LiveDependencies } from './live.ts';
import type { RecentMap } from './recent-map.ts';
import { GiftReportAggregator } from './reports/gift-report-aggregator.ts';
import type { SessionStatsState } from './session-stats.ts';
import { newSessionStats } from './session-stats.ts';
import { ThresholdCarry } from './threshold-carry.ts';
import type { TriggerIndexes } from './trigger-indexes.ts';
import { buildTriggerIndexes } from './trigger-indexes.ts';

const RESTING = [
  'sounds',
  'scares',
  'webhooks',
  'chatCommands',
  'chatViewers',
  'shareViewers',
  'luckyTriggers',
  'luckyViewers',
] as const;
const CARRIED = ['mappings', 'sounds', 'scares', 'luckyGifts', 'luckyLikes'] as const;

/**
 * The state of one live session. A reconnect and a game switch keep it; the next go-live starts with a new one, so that
 * nothing can be left uncleared.
 */
export interface LiveSession {
  triggers: TriggerIndexes;
  streaks: GiftStreakTracker;
  giftReports: GiftReportAggregator;
  stats: SessionStatsState;
  cooldowns: Record<(typeof RESTING)[number], Cooldowns>;
  /** Likes and gifts that don't reach a threshold yet. */
  carried: Record<(typeof CARRIED)[number], ThresholdCarry>;
  /** When each viewer followed, and subscribed. */
  followed: RecentMap<number>;
  subscribed: RecentMap<number>;
  /** The most valuable single gift. */
  topGiftValue: number;
  topLiker: TopLikerState;
  likeGoals: LikeGoalsState;
  /** The streamer was told that plays need a game. */
  luckyGameMissed: boolean;
  webhookLanes: RequestLanes;
  /** Effects that are to follow later: repetitions and delays. */
  pending: Set<Cancel>;
  /** Intervals that run until the session ends. */
  timers: Cancel[];
}

export function newLiveSession(
  config: LiveConfig,
  { clock, reportGiftEvent, log }: LiveDependencies,
): LiveSession {
  const forEach = <K extends string, V>(kinds: readonly K[], make: () => V) =>
    Object.fromEntries(kinds.map((kind) => [kind, make()])) as Record<K, V>;
  return {
    triggers: buildTriggerIndexes(config),
    streaks: new GiftStreakTracker(clock.now),
    giftReports: new GiftReportAggregator(reportGiftEvent, clock),
    stats: newSessionStats(),
    cooldowns: forEach(RESTING, () => new Cooldowns(clock)),
    carried: forEach(CARRIED, () => new ThresholdCarry(clock)),
    followed: newFirstTimes(),
    subscribed: newFirstTimes(),
    topGiftValue: 0,
    topLiker: newTopLiker(),
    likeGoals: newLikeGoals(),
    luckyGameMissed: false,
    webhookLanes: new RequestLanes(clock, (origin) =>
      log('warn', 'Webhook drops deliveries: too many are waiting', { origin }),
    ),
    pending: new Set(),
    timers: [],
  };
}
