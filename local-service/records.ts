import type { BannerStyle } from '#shared/banner/banner-style.ts';
import type { AudioUpload } from '#shared/games/catalogue.ts';
import type { GiftNotice, GiftNoticeScope } from '#shared/live/gift-notices.ts';
import type { Locale } from '#shared/locales.ts';
import type { LuckyKind, LuckyLiveWidget, LuckyTrigger } from '#shared/lucky/live-config.ts';
import type { LuckyProfile } from '#shared/lucky/records.ts';
import type { MuteWheelDto } from '#shared/mute-wheel/config.ts';
import type { ClassicOverlay } from '#shared/rules/classic-overlays.ts';
import type {
  JumpscareMapping,
  SoundboardMapping,
  TtsUserOverride,
  WebhookMapping,
} from '#shared/rules/effects.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { StreamOverlayType } from '#shared/stream-overlays/types.ts';
import type { FlagValues } from './flags.ts';
import type { StreamLink } from './links.ts';
import type { SettingsFamily } from './routes/settings.ts';

/** Uploads keep their place below the service, whose address may change. */
export type StoredUpload = Omit<AudioUpload, 'url'> & { path: string };

/** Rules that a change of the gift catalogue paused. */
export interface StoredGiftNotice {
  scope: GiftNoticeScope;
  runId: string;
  items: GiftNotice['items'];
}

export interface StoredAttachment {
  id: string;
  path: string;
  fileName: string;
  fileSize: number;
  contentType: string;
}
export interface StoredMessage {
  id: string;
  body: string;
  authorKind: 'customer' | 'agent' | 'system';
  authorId?: string;
  authorName?: string;
  authorAvatar?: string;
  createdAt: string;
  attachments: StoredAttachment[];
}
export interface StoredTicket {
  id: string;
  userId: string;
  subject: string;
  status: 'open' | 'in_progress' | 'waiting' | 'closed';
  createdAt: string;
  updatedAt: string;
  /** When the streamer last looked: what came later is unread. */
  readAt: string;
  messages: StoredMessage[];
}

/** A player comes in at that time, or never. */
interface PlayerLink {
  gameId: string;
  entersAt: number | null;
  playerName: string;
}
export type RobloxLink = PlayerLink & { code: string };
export type MinecraftLink = PlayerLink & { address: string };

/** What a streamer changed about one card of the banner. */
export interface BannerCardOverride {
  textOverride?: string | null;
  showOnBanner?: boolean;
  showText?: boolean;
  /** Art of its own, below the service. */
  imagePath?: string;
}
export interface BannerGame {
  gameId: string;
  enabled: boolean;
  mappingOrder: string[];
  mappingOverrides: Record<string, BannerCardOverride>;
}
export interface StoredBanner {
  id: string;
  activeGameId: string | null;
  styleConfig: BannerStyle | null;
  games: BannerGame[];
}

/** The wheel and the cards. */
export interface StoredLucky {
  widgets: Record<LuckyKind, LuckyLiveWidget | null>;
  profiles: Record<LuckyKind, LuckyProfile[]>;
  triggers: Record<LuckyKind, LuckyTrigger[]>;
}

/** A sound in its style keeps its place below the service. */
export interface StoredOverlay {
  id: string;
  type: StreamOverlayType;
  name: string;
  enabled: boolean;
  sortOrder: number;
  style: Record<string, unknown>;
  defaultConfig: Record<string, unknown>;
  games: { gameId: string; config: Record<string, unknown> }[];
}

export type StoredMuteWheel = Pick<MuteWheelDto, 'enabled' | 'config'>;

/** What an account holds beside its log-in, in the order in which it is listed. */
export interface AccountRecords {
  /** Of the streamer's window, as it was last told; the banner's cards speak it. */
  language?: Locale;
  /** Where this account differs from everybody. */
  flags: FlagValues;
  /** The documents that hold for this account, and the version that it accepted. */
  legal: { id: 'terms' | 'privacy'; version: string; accepted: string | null }[];
  /** Markets on offer when the streamer said that theirs isn't there: others ask again. */
  marketsDeclined: string[];
  giftNotices: StoredGiftNotice[];
  settings: Partial<Record<SettingsFamily, Record<string, string>>>;
  userGames: { gameId: string; keyboardGapMs?: number }[];
  mappings: TriggerMapping[];
  /** The codes under which others may copy a game's rules. */
  shares: { gameId: string; code: string }[];
  audio: StoredUpload[];
  sounds: SoundboardMapping[];
  scares: JumpscareMapping[];
  /** Pictures that were sent for scares and elsewhere. */
  pictures: { path: string; uploadedAt: string; forScares: boolean }[];
  voiceOverrides: TtsUserOverride[];
  webhooks: WebhookMapping[];
  /** Beside the default profile, which everybody has. */
  webhookProfiles: { id: string; name: string | null }[];
  /** Absent until it is renamed. */
  defaultWebhookProfileName?: string | null;
  classicOverlays: ClassicOverlay[];
  /** Made when somebody first asks for it. */
  banner: StoredBanner | null;
  lucky: StoredLucky;
  streamOverlays: StoredOverlay[];
  /** Made by the first write. */
  muteWheel: StoredMuteWheel | null;
  links: StreamLink[];
  tickets: StoredTicket[];
  robloxLinks: RobloxLink[];
  minecraftLink: MinecraftLink | null;
}

export const noRecords = (): AccountRecords => ({
  flags: {},
  legal: [],
  marketsDeclined: [],
  giftNotices: [],
  settings: {},
  userGames: [],
  mappings: [],
  shares: [],
  audio: [],
  sounds: [],
  scares: [],
  pictures: [],
  voiceOverrides: [],
  webhooks: [],
  webhookProfiles: [],
  classicOverlays: [],
  banner: null,
  lucky: {
    widgets: { wheel: null, cards: null },
    profiles: { wheel: [], cards: [] },
    triggers: { wheel: [], cards: [] },
  },
  streamOverlays: [],
  muteWheel: null,
  links: [],
  tickets: [],
  robloxLinks: [],
  minecraftLink: null,
});
