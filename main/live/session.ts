import type { Cancel, Clock } from '#shared/clock.ts';
import { GiftStreakTracker } from './gift-streaks.ts';
import type { LiveConfig } from './live.ts';
import type { SessionStatsState } from './session-stats.ts';
import { newSessionStats } from './session-stats.ts';
import type { TriggerIndexes } from './trigger-indexes.ts';
import { buildTriggerIndexes } from './trigger-indexes.ts';

/**
 * What belongs to one live session. A reconnect and a game switch keep it; the next go-live starts with a new one, so
 * that nothing has to be remembered to be cleared.
 */
export interface LiveSession {
  triggers: TriggerIndexes;
  streaks: GiftStreakTracker;
  stats: SessionStatsState;
  /** Effects that are to follow later: repetitions and delays. */
  pending: Set<Cancel>;
}

export const newLiveSession = (config: LiveConfig, clock: Clock): LiveSession => ({
  triggers: buildTriggerIndexes(config),
  streaks: new GiftStreakTracker(clock.now),
  stats: newSessionStats(),
  pending: new Set(),
});
