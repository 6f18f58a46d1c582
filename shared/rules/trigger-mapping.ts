import { z } from 'zod';
import { livePlatformSchema, platformOrTiktok } from '../live/platform-schema.ts';
import type { LiveCapabilities } from '../live/platforms.ts';
import { audioUploadRef, clamped, intIn, nullAsAbsent } from '../schema-helpers.ts';
import { eventPoolSchema } from './event-pool.ts';

export const MINUTE_MS = 60_000;
export const DAY_MS = 24 * 60 * MINUTE_MS;

const TRIGGER_TYPES = ['follower', 'gift', 'share', 'like', 'chat_command', 'subscribe'] as const;
export type TriggerType = (typeof TRIGGER_TYPES)[number];

export const TRIGGER_MAPPING_LIMITS = {
  likesRequired: { min: 1, max: 10_000 },
  recurrence: { min: 1, max: 10_000 },
  delayMs: { min: 0, max: 10 * MINUTE_MS },
  cooldownMs: { min: 0, max: DAY_MS },
  userCooldownMs: { min: 0, max: DAY_MS },
  keyboardDurationMs: { min: 0, max: MINUTE_MS },
} as const;

const text = z.string().nullish();
const limited = (field: keyof typeof TRIGGER_MAPPING_LIMITS) =>
  nullAsAbsent(intIn(TRIGGER_MAPPING_LIMITS[field]));

const mappingFields = {
  trigger: z.enum(TRIGGER_TYPES),
  giftId: text,
  commandId: text,
  /** JSON text: one text for each of the command's fields. */
  commandParams: text,
  /** JSON text: the names of the keys pressed together. A list is taken as well. */
  keyboardKeys: z
    .union([
      z.array(z.unknown()).transform((keys) => JSON.stringify(keys.map((key) => String(key).toLowerCase()))),
      z.string(),
    ])
    .nullish(),
  keyboardDurationMs: intIn(TRIGGER_MAPPING_LIMITS.keyboardDurationMs).nullish(),
  audioUploadId: audioUploadRef,
  volume: clamped({ min: 0, max: 1 }, { rounded: false }),
  priority: clamped({ min: 0, max: 100 }, { rounded: true }),
  likesRequired: limited('likesRequired'),
  recurrence: limited('recurrence'),
  delayMs: limited('delayMs'),
  repeatSoundOnCombo: z.boolean().optional(),
  chatCommand: text,
  cooldownMs: limited('cooldownMs'),
  userCooldownMs: limited('userCooldownMs'),
  subscribersOnly: z.boolean().optional(),
  eventPool: eventPoolSchema.nullish(),
};

export const triggerMappingCreateSchema = z
  .object({
    gameId: z.string('gameId is required.').min(1, 'gameId is required.'),
    platform: platformOrTiktok,
    ...mappingFields,
  })
  .refine((rule) => rule.trigger !== 'chat_command' || Boolean(rule.chatCommand?.trim()), {
    message: 'chatCommand is required when trigger is chat_command.',
    path: ['chatCommand'],
  });

export const triggerMappingUpdateSchema = z.object({ ...mappingFields, enabled: z.boolean() }).partial();

/** One rule of one game: what viewers do, and what it sets off. Absent fields have the meaning noted here. */
export const triggerMappingSchema = z.object({
  id: z.string(),
  gameId: z.string(),
  enabled: z.boolean(),
  ...mappingFields,
  /** Absent: TikTok. */
  platform: livePlatformSchema.optional(),
});

export type TriggerMapping = z.output<typeof triggerMappingSchema>;
/** What is sent to be stored: there the keys may still be a list. */
export type TriggerMappingInput = Omit<TriggerMapping, 'keyboardKeys'> & {
  keyboardKeys?: string | readonly string[] | null;
};
export type TriggerMappingCreate = z.output<typeof triggerMappingCreateSchema>;
export type TriggerMappingUpdate = z.output<typeof triggerMappingUpdateSchema>;

export function isTriggerSupported(trigger: TriggerType, capabilities: LiveCapabilities): boolean {
  if (trigger === 'like') return capabilities.perViewerLikes;
  if (trigger === 'follower') return capabilities.follow;
  if (trigger === 'share') return capabilities.share;
  if (trigger === 'subscribe') return capabilities.subscribeEvents;
  return true;
}
