/*
 * Turns stored rules into drafts that a form can edit, and drafts back into payloads that can be
 * saved. A draft starts either from a stored rule or from a command that was chosen beforehand,
 * and both take their defaults from the same blank draft. It may hold values that its trigger or
 * engine has no use for; they are dropped and clamped only when the payload is built. Two payloads
 * built this way can then be compared field by field to find what has to be written.
 */
import type { CommandValues } from '#launcher/features/pickers/commands/command-params.ts';
import {
  commandDefaults,
  commandFields,
  normalizeParams,
  paramOf,
  parseParams,
} from '#launcher/features/pickers/commands/command-params.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { clampToLimit } from '#shared/limits.ts';
import { parseKeys } from '#shared/rules/key-chord.ts';
import type { TriggerMapping, TriggerType } from '#shared/rules/trigger-mapping.ts';
import { TRIGGER_MAPPING_LIMITS } from '#shared/rules/trigger-mapping.ts';
import type { DraftPool } from './event-pool-drafts.ts';
import { buildEventPool } from './event-pool-drafts.ts';

/** What the editor saves of a gift event. Keys are always in one order, so that two payloads can be compared as JSON. */
export type MappingPayload = {
  /**
   * Makes every field required and never undefined, so a field added to `TriggerMapping` is a type
   * error in `buildMappingPayload` until it is supplied there.
   */
  [Field in Exclude<keyof TriggerMapping, 'id' | 'gameId' | 'platform' | 'keyboardKeys'>]-?: Exclude<
    TriggerMapping[Field],
    undefined
  >;
} & { keyboardKeys: readonly string[] | null };

/** A gift event while it is being edited: texts and keys are empty rather than null. */
export type MappingDraft = Omit<
  MappingPayload,
  'commandParams' | 'keyboardKeys' | 'keyboardDurationMs' | 'chatCommand' | 'eventPool'
> & {
  commandParams: CommandValues;
  keyboardKeys: readonly string[];
  keyboardDurationMs: number;
  chatCommand: string;
  /**
   * Takes the place of `eventPool` and may hold too few events to be saved; `buildEventPool` then
   * gives null.
   */
  pool: DraftPool | null;
};

export interface PayloadContext {
  isKeyboard: boolean;
  /**
   * The lowest number of likes that a payload may carry; a smaller or unreadable number in the
   * draft becomes this one.
   */
  minLikes: number;
  commands: readonly GameCommand[];
}

export const DEFAULT_HOLD_MS = 300;

/**
 * Supplies the blank draft for new gift events and the fallbacks for fields that a stored rule
 * lacks, so a default changed here affects both.
 */
const untouched = (minLikes: number, priority: number): MappingDraft => ({
  trigger: 'gift',
  giftId: null,
  commandId: null,
  commandParams: {},
  keyboardKeys: [],
  keyboardDurationMs: DEFAULT_HOLD_MS,
  audioUploadId: null,
  volume: 1,
  priority,
  likesRequired: minLikes,
  recurrence: 1,
  delayMs: 0,
  repeatSoundOnCombo: false,
  chatCommand: '',
  cooldownMs: 0,
  userCooldownMs: 0,
  subscribersOnly: false,
  pool: null,
  enabled: true,
});

interface DraftOptions {
  minLikes: number;
  priorityDefault: number;
}

/**
 * Missing values become defaults, and parameters are parsed from text. `likesRequired` is also
 * raised to the minimum: a stored 5 with a minimum of 15 opens as 15.
 */
export function draftFromMapping(
  mapping: TriggerMapping,
  { minLikes, priorityDefault }: DraftOptions,
): MappingDraft {
  const fresh = untouched(minLikes, priorityDefault);
  const { eventPool } = mapping;
  return {
    trigger: mapping.trigger,
    giftId: mapping.giftId ?? null,
    commandId: mapping.commandId ?? null,
    commandParams: parseParams(mapping.commandParams),
    keyboardKeys: parseKeys(mapping.keyboardKeys),
    keyboardDurationMs: mapping.keyboardDurationMs ?? fresh.keyboardDurationMs,
    audioUploadId: mapping.audioUploadId ?? null,
    volume: mapping.volume ?? fresh.volume,
    priority: mapping.priority ?? fresh.priority,
    likesRequired: Math.max(mapping.likesRequired ?? 0, fresh.likesRequired),
    recurrence: mapping.recurrence ?? fresh.recurrence,
    delayMs: mapping.delayMs ?? fresh.delayMs,
    repeatSoundOnCombo: mapping.repeatSoundOnCombo ?? fresh.repeatSoundOnCombo,
    chatCommand: mapping.chatCommand ?? fresh.chatCommand,
    cooldownMs: mapping.cooldownMs ?? fresh.cooldownMs,
    userCooldownMs: mapping.userCooldownMs ?? fresh.userCooldownMs,
    subscribersOnly: mapping.subscribersOnly ?? fresh.subscribersOnly,
    pool: eventPool
      ? {
          pick: eventPool.pick,
          weighted: eventPool.weighted,
          events: eventPool.events.map(({ commandId, commandParams, weight }) => ({
            commandId,
            params: parseParams(commandParams),
            weight,
          })),
        }
      : null,
    enabled: mapping.enabled,
  };
}

interface NewDraftOptions extends DraftOptions {
  commands: readonly GameCommand[];
  initialCommandId?: string | null;
  initialParams?: CommandValues | null;
}

export function newMappingDraft(options: NewDraftOptions): MappingDraft {
  const { commands, initialCommandId, initialParams, minLikes, priorityDefault } = options;
  const fresh = untouched(minLikes, priorityDefault);
  // An unknown or disabled command gives the blank draft, and the initial parameters are then
  // ignored with it.
  const command = commands.find(({ id, enabled }) => id === initialCommandId && enabled);
  if (!command) return fresh;
  // Walks the command's own fields, so values under other names are left out. Empty values are
  // skipped too, because they would otherwise overwrite the defaults in the merge below.
  const given = commandFields(command).flatMap(({ name }) => {
    const value = paramOf(initialParams ?? {}, name);
    return value ? [[name, value]] : [];
  });
  return {
    ...fresh,
    commandId: command.id,
    commandParams: { ...commandDefaults(command), ...Object.fromEntries(given) },
  };
}

/**
 * Keeps fractions, which volume needs; priority is rounded afterwards, so 72.6 is saved as 73 and
 * 120 as 100.
 */
const within = (value: number, min: number, max: number) => Math.min(max, Math.max(min, value));

/** Clamps every value, and drops the fields that the trigger or the engine doesn't use. */
export function buildMappingPayload(draft: MappingDraft, context: PayloadContext): MappingPayload {
  // The engine decides between keys and commands: for a keyboard the command, its parameters and
  // the pool are null, otherwise the keys and their duration are. The draft itself isn't changed.
  const { isKeyboard, minLikes, commands } = context;
  const { trigger } = draft;
  const limits = TRIGGER_MAPPING_LIMITS;
  const isChat = trigger === 'chat_command';
  return {
    trigger,
    giftId: trigger === 'gift' ? draft.giftId : null,
    commandId: isKeyboard ? null : draft.commandId,
    keyboardKeys: isKeyboard ? draft.keyboardKeys : null,
    keyboardDurationMs: isKeyboard
      ? clampToLimit(draft.keyboardDurationMs, { ...limits.keyboardDurationMs, min: 1 })
      : null,
    commandParams: isKeyboard ? null : normalizeParams(draft.commandId, draft.commandParams, commands),
    audioUploadId: draft.audioUploadId,
    volume: within(draft.volume, 0, 1),
    priority: Math.round(within(draft.priority, 0, 100)),
    // NaN must not clamp to 1: the rule would fire on every like.
    likesRequired: clampToLimit(Math.max(draft.likesRequired, minLikes), limits.likesRequired, minLikes),
    recurrence: clampToLimit(draft.recurrence, limits.recurrence),
    delayMs: clampToLimit(draft.delayMs, limits.delayMs),
    repeatSoundOnCombo: draft.repeatSoundOnCombo,
    chatCommand: isChat ? draft.chatCommand.trim() : null,
    cooldownMs: isChat ? clampToLimit(draft.cooldownMs, limits.cooldownMs) : 0,
    userCooldownMs:
      isChat || trigger === 'share' ? clampToLimit(draft.userCooldownMs, limits.userCooldownMs) : 0,
    subscribersOnly: isChat && draft.subscribersOnly,
    eventPool: isKeyboard ? null : buildEventPool(draft.pool, commands),
    enabled: draft.enabled,
  };
}

/**
 * A field that isn't listed counts for every trigger. `buildMappingPayload` has its own conditions
 * and doesn't read this table, so a change to one has to be made in the other. `likesRequired`
 * differs on purpose of neither: its payload keeps a clamped number under other triggers too.
 */
const ONLY_FOR: Partial<Record<keyof MappingPayload, readonly TriggerType[]>> = {
  giftId: ['gift'],
  likesRequired: ['like'],
  chatCommand: ['chat_command'],
  cooldownMs: ['chat_command'],
  subscribersOnly: ['chat_command'],
  userCooldownMs: ['chat_command', 'share'],
};
/** Whether a field means anything under this trigger. */
export const triggerUses = (key: keyof MappingPayload, trigger: TriggerType): boolean =>
  ONLY_FOR[key]?.includes(trigger) ?? true;

/**
 * Compares JSON texts because arrays and pools are new objects in each payload. The order inside a
 * value counts, so the same keys in another order are a change.
 */
export const changedKeys = (a: MappingPayload, b: MappingPayload): (keyof MappingPayload)[] =>
  (Object.keys(a) as (keyof MappingPayload)[]).filter(
    (key) => JSON.stringify(a[key]) !== JSON.stringify(b[key]),
  );
