import { recordOrEmpty } from '../is-record.ts';
import { leadingNumber } from '../tts/stored-numbers.ts';

export const CELEBRATE_STYLES = ['pulse', 'flash', 'glow', 'shake', 'bounce', 'confetti'] as const;

/** The game event that a reached goal sets off. */
export type LikesGoalTrigger = {
  enabled: boolean;
  gameId: string | null;
  commandId: string | null;
  commandParams: Record<string, string>;
  recurrence: number;
  delayMs: number;
  keyboardKeys?: string[];
  keyboardDurationMs?: number;
};

/** A bar of an older overlay that follows the room's likes from goal to goal. */
export type LikesGoalConfig = {
  label: string;
  labelAlign: string;
  labelPosition: string;
  barWidth: number;
  barHeight: number;
  fillColor: string;
  trackColor: string;
  textColor: string;
  fontFamily: string;
  fontSize: number;
  bold: boolean;
  showNumbers: boolean;
  showPercent: boolean;
  celebrateOnGoal: boolean;
  celebrateStyle: (typeof CELEBRATE_STYLES)[number];
  background: { kind: 'transparent' | 'gradient' } | { kind: 'solid'; color: string };
  cornerRadius: number;
  borderWidth: number;
  borderColor: string;
  /** The first goal; the following ones add to it, or double it. */
  baseTarget: number;
  incrementMode: 'add' | 'double';
  incrementValue: number;
  trigger: LikesGoalTrigger;
};

/** What the live session needs of one bar. */
export type LiveLikeGoalBar = { elementId: string } & Pick<
  LikesGoalConfig,
  'baseTarget' | 'incrementMode' | 'incrementValue' | 'trigger'
>;

export const LIKES_GOAL_TRIGGER_DEFAULT: LikesGoalTrigger = {
  enabled: false,
  gameId: null,
  commandId: null,
  commandParams: {},
  recurrence: 1,
  delayMs: 0,
};

export const LIKES_GOAL_DEFAULTS: LikesGoalConfig = {
  label: '{current} / {target} likes',
  labelAlign: 'left',
  labelPosition: 'below',
  barWidth: 600,
  barHeight: 48,
  fillColor: '#ff0050',
  trackColor: '#222222',
  textColor: '#ffffff',
  fontFamily: 'system',
  fontSize: 28,
  bold: true,
  showNumbers: true,
  showPercent: false,
  celebrateOnGoal: true,
  celebrateStyle: 'pulse',
  background: { kind: 'transparent' },
  cornerRadius: 9999,
  borderWidth: 0,
  borderColor: '#ffffff',
  baseTarget: 1000,
  incrementMode: 'add',
  incrementValue: 1000,
  trigger: LIKES_GOAL_TRIGGER_DEFAULT,
};

type Stored = Record<string, unknown>;

function readObject(raw: string | null | undefined): Stored {
  try {
    return recordOrEmpty(JSON.parse(raw ?? ''));
  } catch {
    return {};
  }
}

/** Older versions stored what stood in the field, also when that was no number. */
function numberOf(value: unknown, fallback: number): number {
  const number = leadingNumber(String(value));
  return number !== null && Number.isFinite(number) ? number : fallback;
}

function backgroundOf(stored: unknown): LikesGoalConfig['background'] {
  const { kind, color } = (stored ?? {}) as Stored;
  if (kind === 'gradient') return { kind };
  if (kind === 'solid' && typeof color === 'string' && /^#[0-9a-f]{6}$/i.test(color)) return { kind, color };
  return { kind: 'transparent' };
}

/** The stored fields over the defaults. Whatever can't be read has the defaults alone. */
export function parseLikesGoalConfig(raw: string | null | undefined): LikesGoalConfig {
  const stored = readObject(raw);
  const merged = { ...LIKES_GOAL_DEFAULTS, ...stored };
  const trigger = { ...LIKES_GOAL_TRIGGER_DEFAULT, ...(stored.trigger as object) };
  return {
    ...merged,
    label: typeof stored.label === 'string' ? stored.label : LIKES_GOAL_DEFAULTS.label,
    celebrateStyle: CELEBRATE_STYLES.find((style) => style === stored.celebrateStyle) ?? 'pulse',
    background: backgroundOf(stored.background),
    baseTarget: numberOf(merged.baseTarget, LIKES_GOAL_DEFAULTS.baseTarget),
    incrementValue: numberOf(merged.incrementValue, LIKES_GOAL_DEFAULTS.incrementValue),
    trigger: {
      ...trigger,
      commandParams: { ...trigger.commandParams },
      recurrence: numberOf(trigger.recurrence, 1),
      delayMs: numberOf(trigger.delayMs, 0),
    },
  };
}
