/**
 * Both the id type and the guard follow this list, so neither can miss a theme that is added to
 * it.
 */
export const LUCKY_THEMES = ['midnight-gold', 'neon-arcade', 'clean-glass'] as const;
export type LuckyThemeId = (typeof LUCKY_THEMES)[number];

export const LUCKY_DEFAULT_THEME: LuckyThemeId = 'midnight-gold';

export const isLuckyThemeId = (value: unknown): value is LuckyThemeId =>
  LUCKY_THEMES.some((id) => id === value);
