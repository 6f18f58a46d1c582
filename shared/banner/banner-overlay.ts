import type { BannerStyle, BannerStyleV2 } from './banner-style.ts';

export const BANNER_TEXT_OVERRIDE_MAX_LENGTH = 80;

/** The page that shows a game's events as cards in the broadcast. One for each streamer. */
export type BannerOverlay = {
  id: string;
  enabled?: boolean;
  /** The game whose cards are shown. */
  activeGameId: string | null;
  styleConfig: BannerStyle | null;
};

/** What the streamer changed about one card; a field at its default is absent. */
export type BannerMappingOverride = {
  /** Null clears it. */
  textOverride?: string | null;
  showOnBanner?: boolean;
  showText?: boolean;
  imageUrl?: string;
  imageScale?: number;
  imageOffsetX?: number;
  imageOffsetY?: number;
};

export type BannerGameSettings = {
  enabled: boolean;
  /** Only the classic look heeds it; empty for the gift events' own order. */
  mappingOrder: string[];
  mappingOverrides: Record<string, BannerMappingOverride>;
};

export type BannerTrigger = 'gift' | 'follower' | 'like';

/** One gift event's card. */
export type BannerItem = {
  /** The gift event's. */
  id: string;
  trigger: BannerTrigger;
  /** The gift's name, or the trigger's. */
  triggerLabel: string;
  eventLabel: string;
  defaultEventLabel: string;
  giftIconUrl: string | null;
  eventImageUrl: string | null;
  eventImageScale: number;
  eventImageOffsetX: number;
  eventImageOffsetY: number;
  defaultEventImageUrl: string | null;
  defaultEventImageScale: number;
  defaultEventImageOffsetX: number;
  defaultEventImageOffsetY: number;
  likesRequired: number | null;
  /** Classic cards lack it. */
  giftCoins?: number | null;
  showOnBanner: boolean;
  /** A gift that only plays a sound has none until the streamer names its card: viewers see the gift alone. */
  hasName: boolean;
  showText: boolean;
};

/** One game's cards and how they are shown. */
export type BannerOverlayState = {
  bannerOverlayId: string;
  userId: string;
  activeGameId: string | null;
  gameId: string;
  /** Both the overlay and the game are on. */
  enabled: boolean;
  gameEnabled: boolean;
  style: BannerStyle;
  settings: BannerGameSettings | null;
  /** Hidden cards too. */
  items: BannerItem[];
  visibleItems: BannerItem[];
  /** The visible cards in pages; one at least. */
  scenes: BannerItem[][];
  /** Only in the service's answer. */
  v2?: { items: BannerItem[] };
};

export type BannerGameAnswer = { state: BannerOverlayState };

/** What the banner's stream page is sent. */
export type BannerStreamState = {
  style: BannerStyleV2;
  /** The active game's visible cards. */
  items: BannerItem[];
  /** Only in the event that reports it. */
  fired?: { mappingIds: string[] };
};
