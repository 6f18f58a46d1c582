/*
 * Checks and tidies the bodies that create or change sound, scare and webhook rules, and webhook
 * profiles. Each kind of rule has one set of fields, built on `common`, from which a strict create
 * schema and an all-optional update schema are made. The `satisfies` clauses tie these sets to the
 * shared rule types, so a field added to a type but forgotten here fails type checking. In webhook
 * fields, undefined means not sent and null means emptied, and the transforms keep the two apart.
 */
import { z } from 'zod';
import { DAY_MS } from '#shared/clock.ts';
import { platformOrTiktok } from '#shared/live/platform-schema.ts';
import type { JumpscareMapping, SoundboardMapping, WebhookMapping } from '#shared/rules/effects.ts';
import {
  DEFAULT_WEBHOOK_PROFILE_ID,
  JUMPSCARE_MAPPING_LIMITS,
  JUMPSCARE_TRIGGERS,
  SOUNDBOARD_MAPPING_LIMITS,
  SOUNDBOARD_TRIGGERS,
  WEBHOOK_MAPPING_LIMITS,
  WEBHOOK_METHODS,
  WEBHOOK_PROFILE_LIMITS,
  WEBHOOK_TRIGGERS,
} from '#shared/rules/effects.ts';
import {
  audioUploadRef,
  clamped,
  clampLowRejectHigh,
  nullAsAbsent,
  trimmedOrNull,
} from '#shared/schema-helpers.ts';

const text = z.string().nullish();
const common = {
  giftId: text,
  volume: clamped({ min: 0, max: 1 }, { rounded: false }),
  cooldownMs: nullAsAbsent(clampLowRejectHigh({ min: 0, max: DAY_MS })),
  audioUploadId: audioUploadRef,
};
/**
 * Every field becomes optional, so an update may carry a single one. `enabled` exists only here;
 * the create schemas don't list it, and Zod drops unlisted keys.
 */
const changes = <T extends z.ZodRawShape>(fields: T) =>
  z.object({ ...fields, enabled: z.boolean() }).partial();

/** All that can be written of a rule, but for what creating and changing it check differently. */
type FieldsOf<Rule, Apart extends keyof Rule = never> = Record<
  Exclude<keyof Rule, 'id' | 'platform' | 'trigger' | 'enabled' | Apart>,
  z.ZodType
>;

type ChatRule = { trigger: string; chatCommand?: string | null };
/**
 * Null, absent and empty commands all fail, but only for the `chat_command` trigger. Only the
 * create schemas use this check: an update may carry the trigger without the command, so its body
 * can't be judged alone.
 */
const hasChatCommand = (rule: ChatRule) => rule.trigger !== 'chat_command' || Boolean(rule.chatCommand);

// Sounds

const coinLimit = SOUNDBOARD_MAPPING_LIMITS.coins;
/**
 * Values outside the limits are refused, not moved to the nearest limit. Nothing here compares
 * `minCoins` with `maxCoins`.
 */
const coins = z.number().int().min(coinLimit.min).max(coinLimit.max).nullish();
const soundFields = {
  ...common,
  chatCommand: trimmedOrNull,
  likesRequired: nullAsAbsent(clampLowRejectHigh(SOUNDBOARD_MAPPING_LIMITS.likesRequired)),
  minCoins: coins,
  maxCoins: coins,
} satisfies FieldsOf<SoundboardMapping>;
/**
 * The message stands twice because the first covers a missing value or wrong type, the second an
 * empty string.
 */
const soundId = z.string('audioUploadId is required.').min(1, 'audioUploadId is required.');

/**
 * `audioUploadId` must come after the spread to replace the version from `common`. An unknown or
 * missing trigger becomes `gift` instead of failing.
 */
export const soundCreateSchema = z
  .object({
    ...soundFields,
    platform: platformOrTiktok,
    trigger: z.enum(SOUNDBOARD_TRIGGERS).catch('gift'),
    audioUploadId: soundId,
  })
  .refine(hasChatCommand, 'chatCommand is required for chat_command trigger.');

/**
 * An unknown trigger can't fall back to `gift` as on creation, since that would change an existing
 * rule; it reads as undefined and the other fields still go through.
 */
export const soundUpdateSchema = changes({
  ...soundFields,
  audioUploadId: soundId,
  trigger: z.enum(SOUNDBOARD_TRIGGERS).optional().catch(undefined),
});

// Scares

const scareFields = {
  ...common,
  chatCommand: trimmedOrNull,
  likesRequired: clamped(JUMPSCARE_MAPPING_LIMITS.likesRequired, { rounded: true }),
  mediaUrl: text,
  displayDurationMs: nullAsAbsent(clampLowRejectHigh(JUMPSCARE_MAPPING_LIMITS.displayDurationMs)),
  mediaSize: clamped(JUMPSCARE_MAPPING_LIMITS.mediaSize, { rounded: true }),
} satisfies FieldsOf<JumpscareMapping, 'mediaType'>;

/**
 * Unlike a sound, a scare with a missing or unknown trigger is refused.
 */
export const scareCreateSchema = z
  .object({
    ...scareFields,
    platform: platformOrTiktok,
    trigger: z.enum(JUMPSCARE_TRIGGERS, 'trigger must be gift, follower, share, like, or chat_command.'),
  })
  .refine(hasChatCommand, 'chatCommand is required when trigger is chat_command.');

export const scareUpdateSchema = changes({
  ...scareFields,
  trigger: z.enum(JUMPSCARE_TRIGGERS, 'Invalid trigger.'),
});

// Webhooks

const shortened = (name: string | null, longest: number) => (name ?? '').trim().slice(0, longest) || null;
/**
 * Trims before cutting: with a limit of 5, `  Alerts` becomes `Alert`. Null and blank names become
 * null, while undefined passes through as not sent.
 */
const name = (longest: number) =>
  text.transform((value) => (value === undefined ? undefined : shortened(value, longest))).optional();

const isHttp = (url: string) => ['http:', 'https:'].includes(new URL(url).protocol);
/**
 * The order and `abort` matter: `isHttp` calls `new URL`, which throws on text that can't be
 * parsed, so the earlier checks must stop the chain first. An `ftp:` address passes the first two
 * and fails the last.
 */
const httpUrl = (missing: string) =>
  z
    .string(missing)
    .refine((url) => url.trim() !== '', { message: missing, abort: true })
    .refine((url) => URL.canParse(url), { message: 'url is not a valid URL.', abort: true })
    .refine(isHttp, 'url must be http or https.');

/** The default profile is written as null. */
const profileId = (value: string | null) => {
  // Blank text and the default profile's id both end as null, so the default has one stored form.
  const id = value?.trim();
  return id && id !== DEFAULT_WEBHOOK_PROFILE_ID ? id : null;
};

/**
 * Chat commands are also put in lower case here: ` !Fire ` becomes `!fire`. A blank one becomes
 * null, which `hasChatCommand` then refuses on creation if the trigger needs it. `url` is left out
 * because its message differs between creating and changing.
 */
const webhookFields = {
  ...common,
  name: name(WEBHOOK_MAPPING_LIMITS.nameLength),
  chatCommand: text
    .transform((value) => (value === undefined ? undefined : value?.trim().toLowerCase() || null))
    .optional(),
  method: z.enum(WEBHOOK_METHODS, 'method must be POST or GET.').optional(),
  repeatSoundOnCombo: z.boolean().optional(),
  profileId: text.transform((value) => (value === undefined ? undefined : profileId(value))).optional(),
} satisfies FieldsOf<WebhookMapping, 'url'>;

export const webhookCreateSchema = z
  .object({
    ...webhookFields,
    platform: platformOrTiktok,
    trigger: z.enum(WEBHOOK_TRIGGERS, 'trigger must be gift, follower, share, or chat_command.'),
    url: httpUrl('url is required.'),
  })
  .refine(hasChatCommand, 'chatCommand is required when trigger is chat_command.');

/**
 * The URL may be absent, but one that is sent passes the same checks as on creation.
 */
export const webhookUpdateSchema = changes({
  ...webhookFields,
  trigger: z.enum(WEBHOOK_TRIGGERS, 'Invalid trigger.'),
  url: httpUrl('url must be a non-empty string.'),
});

export const profileCreateSchema = z.object({ name: name(WEBHOOK_PROFILE_LIMITS.nameLength) });
/**
 * Here the name must be sent, though it may be null; on creation it may be missing altogether.
 */
export const profileUpdateSchema = z.object({
  name: z
    .string('name is required.')
    .nullable()
    .transform((value) => shortened(value, WEBHOOK_PROFILE_LIMITS.nameLength)),
});
export const activeProfileSchema = z.object({
  profileId: z.string('profileId is required.').nullable().transform(profileId),
});
