import type { Plain } from '../plain.ts';

type Fields = { readonly [field: string]: Plain };

/** The page that shows a game's events as cards in the broadcast. One for each streamer. */
export type BannerOverlay = {
  id: string;
  enabled?: boolean;
  /** The game whose cards are shown. */
  activeGameId: string | null;
  styleConfig: Fields | null;
};

export type BannerMappingOverride = {
  /** Null clears it. */
  textOverride?: string | null;
  showOnBanner?: boolean;
  showText?: boolean;
};

/** One game's cards and how they are shown. */
export type BannerGameAnswer = { state: Fields };
