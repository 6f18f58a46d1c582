/*
 * Defines what a goal bar is made of and reads each part from stored or received data. The style
 * says how it looks, the rule how the goal goes on once it is reached, the event which game
 * command runs, and the state what is shown at the moment. A game's config is the default config
 * plus an event, and both read their rule through `sanitizeRule`. The option lists here feed both
 * the types and the `oneOf` checks.
 */
import { isRecord, recordOrEmpty } from '../is-record.ts';
import { cutUnits } from '../text.ts';
import type { OverlaySound } from './clean.ts';
import {
  capId,
  capText,
  clampInt,
  countOr,
  hexOr,
  oneOf,
  readNumber,
  sanitizeOverlaySound,
  within,
} from './clean.ts';
import type { LikeGoalDesign } from './designs.ts';
import { LIKE_GOAL_DESIGNS } from './designs.ts';
import { LIKE_GOAL_LIMITS as LIMITS } from './limits.ts';
import type { OverlayLook } from './look.ts';
import { sanitizeOverlayLook } from './look.ts';

export const OVERLAY_EFFECTS = ['glow', 'confetti', 'bounce', 'none'] as const;
export const LIKE_GOAL_WIDTHS = ['normal', 'wide', 'xwide', 'fit'] as const;
export const LIKE_GOAL_OUTLINES = ['normal', 'thin', 'thick'] as const;
export const LIKE_GOAL_TEXT_BGS = ['none', 'soft', 'solid'] as const;
export const LIKE_GOAL_ON_COMPLETE = ['stop', 'add', 'double'] as const;

export const DEFAULT_LIKE_GOAL_TEMPLATE = '{current} / {goal} - {label}';
export const DEFAULT_LIKE_GOAL_LABEL = 'Like goal';

export type OverlayEffect = (typeof OVERLAY_EFFECTS)[number];

export type LikeGoalStyle = OverlayLook & {
  design: LikeGoalDesign;
  template: string;
  celebrate: OverlayEffect;
  width: (typeof LIKE_GOAL_WIDTHS)[number];
  outline: (typeof LIKE_GOAL_OUTLINES)[number];
  outlineColor: string;
  textBg: (typeof LIKE_GOAL_TEXT_BGS)[number];
  sound: OverlaySound | null;
  volume: number;
};

export type LikeGoalRule = {
  /**
   * The size of the first step, not a running total; `addAmount` matters only for the steps after
   * it, and only with `add`.
   */
  goal: number;
  onComplete: (typeof LIKE_GOAL_ON_COMPLETE)[number];
  /** Null adds the goal's own size. */
  addAmount: number | null;
};

/** The game command that runs at each passed step. */
export type LikeGoalEvent = {
  commandId: string;
  commandCode: string;
  commandParams: Record<string, string>;
  times: number;
};
export type LikeGoalDefaultConfig = LikeGoalRule & { label: string };
export type LikeGoalGameConfig = LikeGoalDefaultConfig & { event: LikeGoalEvent | null };

export type LikeGoalState = {
  current: number;
  goal: number;
  /** Where the present step began. */
  from: number;
  label: string;
  /** Finished for good. */
  reached: boolean;
  visible: boolean;
};

/**
 * Each field falls back by itself, so one bad value doesn't cost the rest of the style. A blank
 * template counts as missing and gives the default one.
 */
export function sanitizeLikeGoalStyle(value: unknown): LikeGoalStyle {
  const stored = recordOrEmpty(value);
  return {
    ...sanitizeOverlayLook(stored),
    design: oneOf(LIKE_GOAL_DESIGNS, stored.design, 'pill'),
    template: capText(stored.template, LIMITS.templateMaxLength) || DEFAULT_LIKE_GOAL_TEMPLATE,
    celebrate: oneOf(OVERLAY_EFFECTS, stored.celebrate, 'glow'),
    width: oneOf(LIKE_GOAL_WIDTHS, stored.width, 'normal'),
    outline: oneOf(LIKE_GOAL_OUTLINES, stored.outline, 'normal'),
    outlineColor: hexOr(stored.outlineColor, '#000000'),
    textBg: oneOf(LIKE_GOAL_TEXT_BGS, stored.textBg, 'none'),
    sound: sanitizeOverlaySound(stored.sound),
    volume: within(LIMITS.volume, stored.volume),
  };
}

/**
 * Made from an empty record, so the defaults are written once, as the fallbacks above.
 */
export const DEFAULT_LIKE_GOAL_STYLE = sanitizeLikeGoalStyle({});

export const DEFAULT_LIKE_GOAL_DEFAULT_CONFIG: LikeGoalDefaultConfig = {
  goal: 1000,
  onComplete: 'add',
  addAmount: null,
  label: DEFAULT_LIKE_GOAL_LABEL,
};

export function sanitizeRule(stored: Record<string, unknown>, fallback: LikeGoalRule): LikeGoalRule {
  const goal = clampInt(stored.goal, fallback.goal, LIMITS.goal.min, LIMITS.goal.max);
  // Older records say "restart" for another step of the goal's own size.
  if (stored.onComplete === 'restart') return { goal, onComplete: 'add', addAmount: null };
  // Null has a meaning of its own here, so unreadable amounts stay null instead of being clamped
  // to a number.
  const amount = readNumber(stored.addAmount);
  return {
    goal,
    onComplete: oneOf(LIKE_GOAL_ON_COMPLETE, stored.onComplete, fallback.onComplete),
    addAmount: amount === null ? null : clampInt(amount, 1, LIMITS.addAmount.min, LIMITS.addAmount.max),
  };
}

export function sanitizeLikeGoalDefaultConfig(
  value: unknown,
  goal = DEFAULT_LIKE_GOAL_DEFAULT_CONFIG.goal,
  label = DEFAULT_LIKE_GOAL_LABEL,
): LikeGoalDefaultConfig {
  const stored = recordOrEmpty(value);
  // The given label is used only when none is stored as text: a label that was emptied on purpose
  // stays empty.
  return {
    ...sanitizeRule(stored, { ...DEFAULT_LIKE_GOAL_DEFAULT_CONFIG, goal }),
    label: capText(stored.label, LIMITS.labelMaxLength, label),
  };
}

/**
 * Takes the label before the goal, the other way round from `sanitizeLikeGoalDefaultConfig`.
 * Leaving either out passes undefined on, which brings in the default there.
 */
export const sanitizeLikeGoalGameConfig = (
  value: unknown,
  label?: string,
  goal?: number,
): LikeGoalGameConfig => ({
  ...sanitizeLikeGoalDefaultConfig(value, goal, label),
  event: sanitizeLikeGoalEvent(recordOrEmpty(value).event),
});

/**
 * The cut to `maxParams` comes before the filter, so unusable entries take up places too: with 25
 * entries, the last five are dropped even if some of the first 20 are unusable. Numbers and
 * booleans are kept as text.
 */
const sanitizeParams = (value: unknown): Record<string, string> =>
  Object.fromEntries(
    Object.entries(recordOrEmpty(value))
      .slice(0, LIMITS.maxParams)
      .filter(
        ([key, param]) => key && key.length <= 100 && ['string', 'number', 'boolean'].includes(typeof param),
      )
      .map(([key, param]) => [key, cutUnits(String(param), LIMITS.paramMaxLength)]),
  );

export function sanitizeLikeGoalEvent(value: unknown): LikeGoalEvent | null {
  if (!isRecord(value)) return null;
  const commandId = capId(value.commandId);
  const commandCode = capId(value.commandCode);
  // Either of the two is enough to name the command; with neither there is nothing to run.
  if (!commandId && !commandCode) return null;
  return {
    commandId,
    commandCode,
    commandParams: sanitizeParams(value.commandParams),
    times: within(LIMITS.times, value.times),
  };
}

/**
 * A state without a readable goal is no state at all, so it gives null; other fields have
 * fallbacks.
 */
export function sanitizeLikeGoalLiveState(value: unknown): LikeGoalState | null {
  if (!isRecord(value) || readNumber(value.goal) === null) return null;
  const goal = Math.max(1, countOr(value.goal));
  // `from` is held below `goal`, since the fill is measured over the distance between them: a goal
  // of 100 with a `from` of 150 gives 99.
  return {
    current: countOr(value.current),
    goal,
    from: Math.min(goal - 1, countOr(value.from)),
    label: capText(value.label, LIMITS.labelMaxLength),
    reached: value.reached === true,
    visible: value.visible !== false,
  };
}

/**
 * Stands at the beginning of the first step, where `goal` is both the step's size and its total.
 */
export const initialLikeGoalState = (
  { goal, label }: LikeGoalDefaultConfig,
  visible: boolean,
): LikeGoalState => ({ current: 0, goal, from: 0, label, reached: false, visible });
