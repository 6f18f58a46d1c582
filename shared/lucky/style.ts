/*
 * Defines the look of each kind and rebuilds it from unknown input. `sanitizeLuckyStyle` goes
 * field by field: it keeps what is valid, pulls numbers to the nearest bound, and gives the rest a
 * default. The result is a new, complete object, and fields it doesn't know are left out.
 */
import { recordOrEmpty } from '../is-record.ts';
import { truncateText } from '../text.ts';
import type { LuckyDesign } from './designs.ts';
import { LUCKY_DEFAULT_DESIGN, luckyDesignOrDefault } from './designs.ts';
import type { LuckyKind } from './live-config.ts';
import { clampInt, clampNumber, sanitizeBoolean } from './sanitize.ts';
import type { LuckyThemeId } from './theme-ids.ts';
import { isLuckyThemeId, LUCKY_DEFAULT_THEME } from './theme-ids.ts';

/** The look of one kind. Every play message carries it whole. */
export type LuckyStyle = {
  design: LuckyDesign;
  theme: LuckyThemeId;
  /** Null: the theme's own. */
  accent: string | null;
  title: string;
  showAttribution: boolean;
  showOdds: boolean;
  holdMs: number;
  sound: { enabled: boolean; volume: number };
};

/**
 * Wants exactly six digits, so '#abc' fails. It has no `g` flag, which would make `test` remember
 * its position between calls.
 */
export const HEX_COLOR = /^#[0-9a-f]{6}$/i;

export const LUCKY_STYLE_BOUNDS = {
  holdMs: { min: 1000, max: 6000 },
  titleMaxLength: 40,
  volume: { min: 0, max: 1 },
} as const;

/**
 * The spread is shallow, so both kinds' defaults hold the same `sound` object. Changing it in
 * place for one would change it for the other.
 */
const COMMON = {
  theme: LUCKY_DEFAULT_THEME,
  accent: null,
  title: '',
  showAttribution: true,
  sound: { enabled: true, volume: 0.5 },
};

export const DEFAULT_LUCKY_STYLE: Record<LuckyKind, LuckyStyle> = {
  wheel: { ...COMMON, design: LUCKY_DEFAULT_DESIGN.wheel, showOdds: false, holdMs: 2200 },
  cards: { ...COMMON, design: LUCKY_DEFAULT_DESIGN.cards, showOdds: true, holdMs: 1600 },
};

/**
 * A missing or non-numeric hold gives the kind's own default, 2200 for a wheel and 1600 for cards;
 * 9000 gives 6000.
 */
export function sanitizeHoldMs(kind: LuckyKind, value: unknown): number {
  const { min, max } = LUCKY_STYLE_BOUNDS.holdMs;
  return clampInt(value, DEFAULT_LUCKY_STYLE[kind].holdMs, min, max);
}

/**
 * The title is trimmed before the cut, so that outer spaces don't use up its length, and again
 * after it, as the cut may end on a space. The accent is stored in lower case, so '#ABCDEF' and
 * '#abcdef' come out equal.
 */
export function sanitizeLuckyStyle(kind: LuckyKind, value: unknown): LuckyStyle {
  const given = recordOrEmpty(value);
  const sound = recordOrEmpty(given.sound);
  const fallback = DEFAULT_LUCKY_STYLE[kind];
  const { titleMaxLength, volume } = LUCKY_STYLE_BOUNDS;
  return {
    design: luckyDesignOrDefault(kind, given.design),
    theme: isLuckyThemeId(given.theme) ? given.theme : fallback.theme,
    accent:
      typeof given.accent === 'string' && HEX_COLOR.test(given.accent) ? given.accent.toLowerCase() : null,
    title: typeof given.title === 'string' ? truncateText(given.title.trim(), titleMaxLength).trim() : '',
    showAttribution: sanitizeBoolean(given.showAttribution, fallback.showAttribution),
    showOdds: sanitizeBoolean(given.showOdds, fallback.showOdds),
    holdMs: sanitizeHoldMs(kind, given.holdMs),
    sound: {
      enabled: sanitizeBoolean(sound.enabled, fallback.sound.enabled),
      volume: clampNumber(sound.volume, fallback.sound.volume, volume.min, volume.max),
    },
  };
}
