import type { GiftValueUnit, LiveCapabilities, LivePlatform } from './platforms.ts';

/** What the main process tells the interface about the running live session. */
export type LiveState = 'disconnected' | 'connecting' | 'connected' | 'reconnecting';
export type ModAuthState = 'n/a' | 'ok' | 'mod_outdated';

export type LiveStatus = {
  state: LiveState;
  message?: string;
  /** After the end it still names the last session's game. */
  gameId?: string;
  modAuthState: ModAuthState;
  platform: LivePlatform;
  capabilities: LiveCapabilities;
  /** The voice service fails, so nobody hears the chat. */
  isSpeechFailing?: true;
};

/** As the push has it, but after the end it names no game. */
export type LiveStatusAnswer = LiveStatus;

/** One line of the activity feed. A later line with the same `coalesceKey` takes the earlier one's place. */
export type LiveEventLogEntry = {
  trigger: string;
  label: string;
  timestamp: number;
  coalesceKey?: string;
  /** The gift's id in the catalogue: what some platforms call a gift varies with its amount. */
  giftId?: string;
};

export type LiveTopEntry = { nickname: string; value: number; avatar: string | null };

export type LiveSessionStats = {
  gifts: number;
  /** In `giftValueUnit`; gifts that are valued in something else add nothing. */
  giftValue: number;
  giftValueUnit: GiftValueUnit;
  likes: number;
  followers: number;
  shares: number;
  /** Game commands and key chords that were really sent. */
  eventsFired: number;
  topGifters: LiveTopEntry[];
  topLikers: LiveTopEntry[];
  topSharers: LiveTopEntry[];
  startedAt: number | null;
};

export const emptyLiveSessionStats = (unit: GiftValueUnit = 'diamonds'): LiveSessionStats => ({
  gifts: 0,
  giftValue: 0,
  giftValueUnit: unit,
  likes: 0,
  followers: 0,
  shares: 0,
  eventsFired: 0,
  topGifters: [],
  topLikers: [],
  topSharers: [],
  startedAt: null,
});

export type LivePlayAudio = {
  url: string;
  volume: number;
  source: 'game-mapping' | 'soundboard' | 'jumpscare' | 'webhook';
  /** When it is due, in milliseconds since 1970. */
  at: number;
  /** With "game-mapping" only. */
  priority?: number;
};

/** Viewers have done something in this stream. */
export const hasStreamNumbers = ({ gifts, likes, followers, shares }: LiveSessionStats): boolean =>
  gifts + likes + followers + shares > 0;
