import type { LivePlatform } from '../live/platforms.ts';
import type { TriggerType } from '../rules/trigger-mapping.ts';
import type { LuckyProfile, LuckyWidget } from './records.ts';

/** In the order in which one event is offered to them. */
export const LUCKY_KINDS = ['wheel', 'cards'] as const;
export type LuckyKind = (typeof LUCKY_KINDS)[number];

/** What viewers do for one play. */
export type LuckyTrigger = {
  id: string;
  kind: LuckyKind;
  /** Absent: TikTok. */
  platform?: LivePlatform;
  enabled: boolean;
  sortOrder?: number;
  trigger: TriggerType;
  /** Null: any gift. */
  giftId: string | null;
  unitsPerPlay: number;
  /** In the platform's own gift unit; for triggers of any gift. */
  minUnitValue: number;
  likesRequired: number;
  chatCommand: string | null;
  subscribersOnly: boolean;
  cooldownMs: number;
  userCooldownMs: number;
};

/** What the streamer edits of a trigger. */
export type LuckyTriggerInput = Partial<Omit<LuckyTrigger, 'id' | 'kind'>>;

/** What a play needs of a widget. */
export type LuckyLiveWidget = Omit<LuckyWidget, 'obsUrl' | 'source'>;

/** The streamer's whole set-up, as the live session holds it. */
export type LuckyLiveConfig = {
  widgets: readonly LuckyLiveWidget[];
  profiles: readonly LuckyProfile[];
  triggers: readonly LuckyTrigger[];
};
