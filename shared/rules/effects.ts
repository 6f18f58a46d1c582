import { DAY_MS } from '../clock.ts';
import type { LivePlatform } from '../live/platforms.ts';

export const SOUNDBOARD_MAPPING_LIMITS = {
  likesRequired: { min: 1, max: 10_000 },
  cooldownMs: { min: 0, max: DAY_MS },
  coins: { min: 1, max: 10_000_000 },
} as const;

export const JUMPSCARE_MAPPING_LIMITS = {
  likesRequired: { min: 1, max: 1000 },
  displayDurationMs: { min: 100, max: 300_000 },
  mediaSize: { min: 10, max: 250 },
  cooldownMs: { min: 0, max: DAY_MS },
} as const;

export const WEBHOOK_MAPPING_LIMITS = { cooldownMs: { min: 0, max: DAY_MS }, nameLength: 80 } as const;
export const WEBHOOK_PROFILE_LIMITS = { nameLength: 40 } as const;

export const WEBHOOK_TRIGGERS = ['gift', 'follower', 'share', 'chat_command'] as const;
export const WEBHOOK_METHODS = ['POST', 'GET'] as const;
export const JUMPSCARE_TRIGGERS = ['gift', 'follower', 'share', 'like', 'chat_command'] as const;
export const SOUNDBOARD_TRIGGERS = [...JUMPSCARE_TRIGGERS, 'gift_value'] as const;

/** The streamer's rules for effects outside the game, as the service stores them. */
type EffectRule = {
  id: string;
  /** Absent: TikTok. Never changes. */
  platform?: LivePlatform;
  enabled: boolean;
  /** For gifts; null: any gift. */
  giftId: string | null;
  chatCommand: string | null;
  volume: number;
  cooldownMs: number;
};

export const platformOf = ({ platform }: Pick<EffectRule, 'platform'>): LivePlatform => platform ?? 'tiktok';

export type SoundboardMapping = EffectRule & {
  trigger: (typeof SOUNDBOARD_TRIGGERS)[number];
  audioUploadId: string;
  /** Likes of one viewer for one play. */
  likesRequired: number;
  /** For "gift_value": the price of one gift; no upper price means "and up". */
  minCoins: number | null;
  maxCoins: number | null;
};

export type JumpscareMapping = EffectRule & {
  trigger: (typeof JUMPSCARE_TRIGGERS)[number];
  audioUploadId: string | null;
  mediaUrl: string | null;
  mediaType: 'image';
  displayDurationMs: number;
  /** Percent. */
  mediaSize: number;
  likesRequired: number;
};

export type WebhookMapping = EffectRule & {
  trigger: (typeof WEBHOOK_TRIGGERS)[number];
  audioUploadId: string | null;
  name: string | null;
  url: string;
  method: (typeof WEBHOOK_METHODS)[number];
  repeatSoundOnCombo: boolean;
  /** Null: the profile "default". */
  profileId: string | null;
};
export const DEFAULT_WEBHOOK_PROFILE_ID = 'default';
export const profileOf = ({ profileId }: Pick<WebhookMapping, 'profileId'>): string =>
  profileId ?? DEFAULT_WEBHOOK_PROFILE_ID;
export type WebhookProfile = { id: string; name: string | null; isDefault: boolean };

/** A viewer whose messages are always read aloud. */
export type TtsUserOverride = { id: string; tiktokUsername: string; voice: string | null; enabled: boolean };

/** One picture for the scare window. */
export type JumpscareShowRequest = {
  mediaUrl: string;
  mediaType: 'image';
  displayDurationMs?: number;
  mediaSize?: number;
};
