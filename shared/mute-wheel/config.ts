/*
 * Turns whatever was stored or sent into a complete mute wheel configuration. The cleaning handles
 * the two segment lists, the triggers, the style and the play settings separately, so a broken
 * part costs no more than itself. A change is laid over the current configuration first, and the
 * whole then passes through the same cleaning, so both ways end within the same bounds. The option
 * lists give the types their members and the cleaning its permitted values.
 */
import { recordOrEmpty } from '../is-record.ts';
import type { LivePlatform } from '../live/platforms.ts';
import { LIVE_PLATFORMS } from '../live/platforms.ts';
import { oneOf } from '../stream-overlays/clean.ts';
import { MUTE_WHEEL_LIMITS as LIMITS } from './limits.ts';
import type { MuteWheelStyle } from './style.ts';
import { sanitizeMuteWheelStyle } from './style.ts';
import {
  firstRecords,
  fractionIn,
  freshId,
  intIn,
  normalizeMuteWheelHex,
  numberIn,
  text,
  trimmedOrNull,
} from './values.ts';

/**
 * Unmute has no spin of its own: the spin type leaves it out, and its result ends the countdown at
 * once.
 */
export const MUTE_WHEEL_ACTIONS = ['mute', 'demute', 'unmute'] as const;
export const MUTE_WHEEL_TRIGGER_TYPES = [
  'gift',
  'like',
  'follower',
  'share',
  'subscribe',
  'chat_command',
] as const;
/**
 * What a new mute does to time still running. With 30 seconds left and 10 won, add leaves 40,
 * longest 30 and replace 10.
 */
export const MUTE_WHEEL_STACKING = ['add', 'longest', 'replace'] as const;

export type MuteWheelAction = (typeof MUTE_WHEEL_ACTIONS)[number];
export type MuteWheelTriggerType = (typeof MUTE_WHEEL_TRIGGER_TYPES)[number];

/** Without a colour it takes the palette's. */
export type MuteWheelSegment = {
  id: string;
  label: string;
  seconds: number;
  weight: number;
  color: string | null;
};

/**
 * After cleaning, `giftId` can be set only on a gift trigger and `chatCommand` only on a chat
 * command; the numbers are filled in for every kind.
 */
export type MuteWheelTrigger = {
  id: string;
  action: MuteWheelAction;
  platform: LivePlatform;
  trigger: MuteWheelTriggerType;
  /** Null: any gift whose single unit is worth `minUnitValue`. */
  giftId: string | null;
  minUnitValue: number;
  unitsPerSpin: number;
  likesRequired: number;
  chatCommand: string | null;
  cooldownMs: number;
  subscribersOnly: boolean;
  enabled: boolean;
};

export type MuteWheelPlay = {
  spinMs: number;
  /** How long a result stays before the next spin. */
  gapMs: number;
  stacking: (typeof MUTE_WHEEL_STACKING)[number];
  maxMuteSeconds: number;
  queueMax: number;
  sound: { enabled: boolean; volume: number };
};

export type MuteWheelConfig = {
  muteSegments: MuteWheelSegment[];
  demuteSegments: MuteWheelSegment[];
  triggers: MuteWheelTrigger[];
  style: MuteWheelStyle;
  play: MuteWheelPlay;
};

export type MuteWheelDto = {
  enabled: boolean;
  /** False until the first write. */
  exists: boolean;
  obsUrl: string | null;
  config: MuteWheelConfig;
};

/**
 * Object.entries hands the seconds back as strings, and in ascending order however they were
 * written.
 */
const segmentsOf = (prefix: string, weights: Record<number, number>): MuteWheelSegment[] =>
  Object.entries(weights).map(([seconds, weight]) => ({
    id: `${prefix}${seconds}`,
    label: '',
    seconds: Number(seconds),
    weight,
    color: null,
  }));

/**
 * The weights add up to 22, so 15 seconds comes up in 5 of 22 spins on average and 90 seconds in 1
 * of 22.
 */
const MUTE_SEGMENTS = segmentsOf('m', { 15: 5, 25: 5, 35: 5, 45: 4, 60: 2, 90: 1 });
const DEMUTE_SEGMENTS = segmentsOf('d', { 0: 3, 10: 5, 20: 4, 30: 2, 60: 1 });

/** A missing or repeated id is another one each time: clean a record once. */
function sanitizeId(value: unknown, prefix: string, seen: Set<string>): string {
  const given = trimmedOrNull(value, LIMITS.id);
  // The first record with an id keeps it. Ids are compared after the cut to 64, so two long ones
  // that differ only beyond that count as repeated.
  const id = given && !seen.has(given) ? given : freshId(prefix);
  seen.add(id);
  return id;
}

/**
 * Entries are counted after the cut to 12 and without those that aren't records: `[{}, 'none']`
 * counts as one, which is too few.
 */
export const muteWheelSegmentsNeedDefaults = (raw: unknown): boolean =>
  firstRecords(raw, LIMITS.segments.max).length < LIMITS.segments.min;

export function sanitizeMuteWheelSegments(
  raw: unknown,
  fallback: readonly MuteWheelSegment[],
): MuteWheelSegment[] {
  // Copies, so that a change to one configuration can't reach the shared defaults.
  if (muteWheelSegmentsNeedDefaults(raw)) return fallback.map((segment) => ({ ...segment }));
  const seen = new Set<string>();
  return firstRecords(raw, LIMITS.segments.max).map((segment) => ({
    id: sanitizeId(segment.id, 's', seen),
    label: text(segment.label, LIMITS.segmentLabel),
    seconds: intIn(segment.seconds, LIMITS.segmentSeconds),
    weight: fractionIn(segment.weight, LIMITS.weight, 10),
    color: normalizeMuteWheelHex(segment.color),
  }));
}

export function sanitizeMuteWheelTriggers(raw: unknown): MuteWheelTrigger[] {
  const seen = new Set<string>();
  // The cut to 30 comes before the dropping, so a dropped trigger still uses up a place.
  return firstRecords(raw, LIMITS.triggers).flatMap((stored) => {
    const trigger = oneOf(MUTE_WHEEL_TRIGGER_TYPES, stored.trigger, 'gift');
    const chatCommand = trigger === 'chat_command' ? text(stored.chatCommand, LIMITS.chatCommand) : null;
    // Null means another kind of trigger and passes; an empty command could not be typed by
    // anyone. Leaving before `sanitizeId` keeps a dropped trigger from claiming an id.
    if (chatCommand === '') return [];
    return {
      id: sanitizeId(stored.id, 't', seen),
      action: oneOf(MUTE_WHEEL_ACTIONS, stored.action, 'mute'),
      platform: oneOf(LIVE_PLATFORMS, stored.platform, 'tiktok'),
      trigger,
      giftId: trigger === 'gift' ? trimmedOrNull(stored.giftId, 128) : null,
      minUnitValue: numberIn(stored.minUnitValue, LIMITS.minUnitValue),
      unitsPerSpin: intIn(stored.unitsPerSpin, LIMITS.unitsPerSpin),
      likesRequired: intIn(stored.likesRequired, LIMITS.likesRequired),
      chatCommand,
      cooldownMs: intIn(stored.cooldownMs, LIMITS.cooldownMs),
      subscribersOnly: stored.subscribersOnly === true,
      enabled: stored.enabled !== false,
    };
  });
}

export function sanitizeMuteWheelPlay(raw: unknown): MuteWheelPlay {
  const play = recordOrEmpty(raw);
  const { enabled, volume } = recordOrEmpty(play.sound);
  return {
    spinMs: intIn(play.spinMs, LIMITS.spinMs),
    gapMs: intIn(play.gapMs, LIMITS.gapMs),
    stacking: oneOf(MUTE_WHEEL_STACKING, play.stacking, 'add'),
    maxMuteSeconds: intIn(play.maxMuteSeconds, LIMITS.maxMuteSeconds),
    queueMax: intIn(play.queueMax, LIMITS.queueMax),
    sound: { enabled: enabled !== false, volume: fractionIn(volume, LIMITS.volume, 100) },
  };
}

export function sanitizeMuteWheelConfig(raw: unknown): MuteWheelConfig {
  const config = recordOrEmpty(raw);
  return {
    muteSegments: sanitizeMuteWheelSegments(config.muteSegments, MUTE_SEGMENTS),
    demuteSegments: sanitizeMuteWheelSegments(config.demuteSegments, DEMUTE_SEGMENTS),
    triggers: sanitizeMuteWheelTriggers(config.triggers),
    style: sanitizeMuteWheelStyle(config.style),
    play: sanitizeMuteWheelPlay(config.play),
  };
}

/**
 * With nothing given, each part takes its own defaults. Importers share this one object, so copy
 * it before changing anything.
 */
export const DEFAULT_MUTE_WHEEL_CONFIG = sanitizeMuteWheelConfig({});

/**
 * A key patched to null still replaces the current value, and the cleaning then gives it its
 * default.
 */
const overlaid = (current: object, patch: unknown) => ({ ...current, ...recordOrEmpty(patch) });

/** Lists are replaced whole; everything else is merged key by key. */
export function mergeMuteWheelConfig(current: MuteWheelConfig, raw: unknown): MuteWheelConfig {
  const patch = recordOrEmpty(raw);
  const style = recordOrEmpty(patch.style);
  const play = recordOrEmpty(patch.play);
  // For a list, null or a missing key keeps the current one. An empty list clears the triggers,
  // but sends segments back to the defaults. `colors`, `text` and `sound` must come after the
  // spreads, or a patch with one colour would lose the others.
  return sanitizeMuteWheelConfig({
    muteSegments: patch.muteSegments ?? current.muteSegments,
    demuteSegments: patch.demuteSegments ?? current.demuteSegments,
    triggers: patch.triggers ?? current.triggers,
    style: {
      ...current.style,
      ...style,
      colors: overlaid(current.style.colors, style.colors),
      text: overlaid(current.style.text, style.text),
    },
    play: { ...current.play, ...play, sound: overlaid(current.play.sound, play.sound) },
  });
}
