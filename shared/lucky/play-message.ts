import type { LuckyDesign } from './designs.ts';
import type { LuckyKind } from './live-config.ts';
import type { LuckyTimeline } from './plan/types.ts';
import type { LuckyStyle } from './style.ts';
import type { LuckyThemeId } from './theme-ids.ts';

/** Texts in code points, `url` in UTF-16 units, `bodyBytes` in UTF-8 bytes of the whole message as JSON. */
export const LUCKY_PLAY_CAPS = {
  items: 20,
  label: 64,
  nickname: 64,
  url: 600,
  strings: 120,
  bodyBytes: 32_768,
  id: 64,
  oddsLabel: 16,
} as const;

export const LUCKY_UP_NEXT_MAX_NAMES = 2;

export const TIERS = ['common', 'rare', 'epic', 'legendary'] as const;
export type LuckyTier = (typeof TIERS)[number];

export const SOURCES = ['gift', 'follow', 'share', 'like', 'subscribe', 'chat', 'streamer', 'test'] as const;
export type LuckyPlaySource = (typeof SOURCES)[number];

export type LuckyPlayItem = {
  id: string;
  label: string;
  weight: number;
  oddsLabel: string;
  /** A secure address, or the path of a command's art below the service. */
  imageUrl: string | null;
  tier: LuckyTier | null;
};

export type LuckyPlayStrings = {
  attribution: string | null;
  plateTitle: string | null;
  upNext: string | null;
};

export type LuckyAttribution = {
  nickname: string;
  avatarUrl: string | null;
  source: LuckyPlaySource;
  giftName?: string;
  giftImageUrl?: string | null;
};

/** What a receiver needs to word the play in its own language. */
export type LuckyPlayLocalize = {
  upNextNames: string[];
  upNextMore: number;
  /** Items whose label is their command's name in the catalogue. */
  catalogItemIds: string[];
};

/** One play, whole: every player plans the same animation from it. */
export type LuckyPlayMessage = {
  type: 'LUCKY_PLAY';
  v: 1;
  playId: string;
  /** The play that was picked for the game before. */
  replacesPlayId: string | null;
  kind: LuckyKind;
  profileGameId: string;
  design: LuckyDesign;
  theme: LuckyThemeId;
  style: LuckyStyle;
  /** A wheel's slices, or the cards as they are dealt. */
  items: LuckyPlayItem[];
  winnerId: string;
  seed: number;
  pace: number;
  timeline: LuckyTimeline;
  strings: LuckyPlayStrings;
  attribution: LuckyAttribution | null;
  /** Started by the streamer. */
  manual: boolean;
  localize?: LuckyPlayLocalize;
  /** The service turns it into `winnerSoundUrl`. */
  winnerAudioUploadId?: string;
  winnerSoundUrl?: string;
};
