import type { LivePlatform } from '../live/platforms.ts';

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

export type SoundboardMapping = EffectRule & {
  trigger: 'gift' | 'follower' | 'share' | 'like' | 'chat_command' | 'gift_value';
  audioUploadId: string;
  /** Likes of one viewer for one play. */
  likesRequired: number;
  /** For "gift_value": the price of one gift; no upper price means "and up". */
  minCoins: number | null;
  maxCoins: number | null;
};

export type JumpscareMapping = EffectRule & {
  trigger: 'gift' | 'follower' | 'share' | 'like' | 'chat_command';
  audioUploadId: string | null;
  mediaUrl: string | null;
  mediaType: 'image';
  displayDurationMs: number;
  /** Percent. */
  mediaSize: number;
  likesRequired: number;
};

export type WebhookMapping = EffectRule & {
  trigger: 'gift' | 'follower' | 'share' | 'chat_command';
  audioUploadId: string | null;
  name: string | null;
  url: string;
  method: 'POST' | 'GET';
  repeatSoundOnCombo: boolean;
  /** Null: the profile "default". */
  profileId: string | null;
};
export const DEFAULT_WEBHOOK_PROFILE_ID = 'default';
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
