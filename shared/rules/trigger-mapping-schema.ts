import { z } from 'zod';
import { livePlatformSchema, platformOrTiktok } from '../live/platform-schema.ts';
import { audioUploadRef, clamped, intIn, nullAsAbsent } from '../schema-helpers.ts';
import { eventPoolSchema } from './event-pool-schema.ts';
import { TRIGGER_MAPPING_LIMITS, TRIGGER_TYPES } from './trigger-mapping.ts';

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
