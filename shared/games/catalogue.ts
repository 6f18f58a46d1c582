import type { LivePlatform } from '../live/platforms.ts';
import type { Plain } from '../plain.ts';

/** The service's own records, as the application reads them. */
export type CatalogGame = {
  id: string;
  name: string;
  description?: string;
  engine: string | null;
  /** Checked by the reader of that engine; a numeric `port` is the port of the mod. */
  engineConfig: Record<string, Plain> | null;
  state?: 'play' | 'alpha' | 'beta' | 'locked:coming_soon' | 'locked:maintenance';
  /** "maintenance": the mod is being updated, so the game takes no gifts. */
  releaseStatus?: 'new' | 'maintenance';
  displayOrder?: number;
  createdAt: string;
  providers: string[];
  collections: { slug: string; name: string; sortOrder: number }[];
  iconUrl?: string | null;
  bannerUrl?: string | null;
  posterUrl?: string;
  steamAppId?: string;
  storeLinks?: { steam?: string; epic?: string; xbox?: string; website?: string };
  gameLocation?: string;
  serverOrigin?: string;
  modSlug?: string;
  modVersion?: string;
  modFileUrl?: string;
  hmacEnabled?: boolean;
  keyboardGapMs?: number;
};

export type GameCommand = {
  id: string;
  gameId: string;
  /** What the mod is told; it stays the same where ids differ between catalogues. */
  code: string;
  name?: string;
  description?: string;
  category?: string;
  enabled: boolean;
  streamerSensitive?: boolean;
  /** JSON text of the parameters' definitions. */
  fields?: string;
  webhookUrl?: string;
  webhookGiftName?: string | null;
  bannerImageUrl?: string;
  bannerImageScale?: number;
  bannerImageOffsetX?: number;
  bannerImageOffsetY?: number;
};

export type Gift = {
  id: string;
  name: string;
  coinValue: number;
  iconUrl?: string;
  isActive: boolean;
  availability: 'available' | 'unavailable';
  platform: LivePlatform;
  /** False: every frame is a gift of its own, never part of a combo. */
  streakable: boolean;
};

/** A game in the streamer's library. */
export type UserGame = { gameId: string; sortOrder: number; keyboardGapMs?: number };

export type AudioUpload = {
  id: string;
  url: string;
  originalName: string;
  sizeBytes: number;
  createdAt: string;
};

export type ModAction = { commandCode: string; actionId: string };
/** What the service issues for one game's mod. New at each call. */
export type ModCredentials = { modToken: string; actionMap: ModAction[] };
