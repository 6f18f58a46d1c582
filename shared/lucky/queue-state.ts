import type { LuckyKind } from './live-config.ts';
import type { LuckyPlaySource } from './play-message.ts';

/** Viewers that a queue state names; the others are only counted. */
export const LUCKY_QUEUE_STATE_LIMIT = 8;

export type LuckyPauseReason = 'mod_failing' | 'no_profile';

/** A harsh entry that has won, and can't be picked again on that game before `until`. */
export type LuckyRestingEntry = { gameId: string; entryId: string; until: number };

export type LuckyQueuedPlay = { nickname: string; source: LuckyPlaySource };

export type LuckyQueueState = {
  kind: LuckyKind;
  state: 'playing' | 'paused' | 'idle';
  pausedReason?: LuckyPauseReason;
  /** The other kind, while its play keeps this one's from starting. */
  waitingOn?: LuckyKind;
  /** The live configuration couldn't be loaded, and is being retried. */
  configUnavailable?: true;
  resting?: LuckyRestingEntry[];
  /** When the first rest on the live game ends, while nothing can be picked. */
  pausedUntil?: number;
  /** A catalogue name comes in English; one that the streamer gave stays as it is. */
  inFlight: (LuckyQueuedPlay & { playId: string; label?: string; isCatalogueName?: true }) | null;
  queued: LuckyQueuedPlay[];
  queuedTotal: number;
  /** Since the session began. */
  dropped: number;
  /** Gifts that found the queue full, and wait to fire without an animation. */
  instantBacklog: number;
};

export const idleState = (kind: LuckyKind): LuckyQueueState => ({
  kind,
  state: 'idle',
  inFlight: null,
  queued: [],
  queuedTotal: 0,
  dropped: 0,
  instantBacklog: 0,
});

/** What the streamer is told at once, in a toast. */
export type LuckyNotice =
  | { type: 'manual_dropped'; kind: LuckyKind; reason: 'game_changed' | 'no_eligible' }
  | { type: 'refused'; kind: LuckyKind; reason: string }
  | { type: 'no_profile'; kind: LuckyKind; gameId: string; resting?: true }
  | { type: 'mod_failing'; kind: null; gameId: string };

export type LuckyPlayNowResult = {
  status: 'playing' | 'queued' | 'skipped';
  /** Plays that start before this one. */
  ahead?: number;
  animationOnly?: true;
  reason?: 'refused' | 'no_eligible' | 'queue_busy';
};
