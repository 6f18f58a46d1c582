/*
 * Parses unknown data into the live configuration: widgets, profiles and triggers. Small field
 * schemas are combined into records, and `listOf` parses those one at a time, on the top level and
 * again for the entries inside a profile. A field with a fallback is repaired in place, while one
 * without, such as an id, a kind or a trigger type, fails its record. The loss stays with the
 * innermost list, so a bad entry doesn't cost its profile.
 */
import { z } from 'zod';
import type { Limit } from '../limits.ts';
import { platformOrTiktok } from '../live/platform-schema.ts';
import { TRIGGER_TYPES } from '../rules/trigger-mapping.ts';
import { truncateText } from '../text.ts';
import { LUCKY_ENTRY_BOUNDS, LUCKY_TRIGGER_BOUNDS } from './bounds.ts';
import type { LuckyLiveConfig, LuckyLiveWidget, LuckyTrigger } from './live-config.ts';
import { LUCKY_KINDS } from './live-config.ts';
import { sanitizeLuckyPlayConfig } from './play-config.ts';
import type { LuckyEntry, LuckyProfile } from './records.ts';
import { clampInt, clampNumber } from './sanitize.ts';
import { sanitizeLuckyStyle } from './style.ts';

// These schemas mend what can be mended: numbers are held to their bounds, and missing fields get their defaults.

const anything = z.unknown().optional();
const kind = z.enum(LUCKY_KINDS);
const id = z.string().min(1);
/**
 * Anything but a real boolean counts as off, so a record without `enabled` is kept but disabled.
 */
const flag = z.boolean().catch(false);
const textOrNull = z.string().nullable().catch(null);

/**
 * The fallback is the lower bound unless the limit names a default. With bounds of 1 and 500 and
 * no default, a string gives 1, 2.5 gives 3 and 600 gives 500.
 */
const whole = ({ min, max, default: fallback = min }: Limit & { default?: number }) =>
  anything.transform((value) => clampInt(value, fallback, min, max));

/** A missing list is empty, and a malformed record is left out. */
const listOf = <T>(record: z.ZodType<T>) =>
  z
    .array(z.unknown())
    .catch([])
    .transform((list) => list.flatMap((value) => record.safeParse(value).data ?? []));

const { weight, recurrence, delayMs, labelMaxLength, params } = LUCKY_ENTRY_BOUNDS;

/**
 * Trimmed before the length check, so a label of spaces fails. That drops a challenge, which has
 * nothing else to show, but a command turns the failure into null.
 */
const label = z
  .string()
  .trim()
  .min(1)
  .transform((text) => truncateText(text, labelMaxLength));

/**
 * Values are coerced, so the number 5 is kept as '5'. Keys beyond `maxKeys` are left out in the
 * order of the object's entries, and a value that isn't a record gives an empty one.
 */
const commandParams = z
  .record(z.string(), z.coerce.string())
  .catch({})
  .transform((all) =>
    Object.fromEntries(
      Object.entries(all)
        .slice(0, params.maxKeys)
        .map(([name, value]) => [name, truncateText(value, params.valueMaxLength)]),
    ),
  );

const entryFields = { id, enabled: flag, weight: whole(weight), audioUploadId: textOrNull };

/**
 * An unknown `type` matches neither member, so such an entry fails.
 */
export const luckyEntrySchema: z.ZodType<LuckyEntry> = z.discriminatedUnion('type', [
  z.object({ ...entryFields, type: z.literal('challenge'), label }),
  z.object({
    ...entryFields,
    type: z.literal('command'),
    label: label.nullable().catch(null),
    commandId: z.string().catch(''),
    commandCode: z.string().catch(''),
    commandParams,
    keyboardKeys: z.array(z.string()).nullable().catch(null),
    keyboardDurationMs: z.number().nullable().catch(null),
    recurrence: whole(recurrence),
    delayMs: whole(delayMs),
  }),
]);

export const luckyProfileSchema: z.ZodType<LuckyProfile> = z.object({
  kind,
  gameId: id,
  enabled: flag,
  entries: listOf(luckyEntrySchema),
});

const { unitsPerPlay, minUnitValue, likesRequired, cooldownMs, userCooldownMs } = LUCKY_TRIGGER_BOUNDS;

/**
 * `giftId` has a default but no `catch`: a missing id becomes null, while a number there fails the
 * whole trigger. `minUnitValue` doesn't go through `whole`, because that would round its fractions
 * away.
 */
export const luckyTriggerSchema: z.ZodType<LuckyTrigger> = z.object({
  id,
  kind,
  platform: platformOrTiktok,
  enabled: flag,
  sortOrder: z.number().optional().catch(undefined),
  trigger: z.enum(TRIGGER_TYPES),
  // Null means any gift, so a malformed id mustn't become that.
  giftId: z.string().nullable().default(null),
  unitsPerPlay: whole(unitsPerPlay),
  minUnitValue: anything.transform((value) =>
    clampNumber(value, minUnitValue.default, minUnitValue.min, minUnitValue.max),
  ),
  likesRequired: whole(likesRequired),
  chatCommand: textOrNull,
  subscribersOnly: flag,
  cooldownMs: whole(cooldownMs),
  userCooldownMs: whole(userCooldownMs),
});

/**
 * Style and play rules are accepted as anything, since their sanitizers fill the gaps. The style
 * is mended after the object is parsed because its defaults depend on `kind`.
 */
export const luckyLiveWidgetSchema: z.ZodType<LuckyLiveWidget> = z
  .object({ kind, enabled: flag, style: anything, playConfig: anything })
  .transform((widget) => ({
    ...widget,
    style: sanitizeLuckyStyle(widget.kind, widget.style),
    playConfig: sanitizeLuckyPlayConfig(widget.playConfig),
  }));

/**
 * An empty object passes and gives three empty lists.
 */
export const luckyLiveConfigSchema: z.ZodType<LuckyLiveConfig> = z.object({
  widgets: listOf(luckyLiveWidgetSchema),
  profiles: listOf(luckyProfileSchema),
  triggers: listOf(luckyTriggerSchema),
});
