/*
 * Derives from a theme what the drawing needs: light or dark scheme, font stacks and links, slice
 * colours and the CSS variables. These are pure functions of their arguments, so a theme's tokens
 * stay the one source.
 */
import { mod } from '#shared/lucky/plan/math.ts';
import { webFontHref, webFontSpec } from '#shared/web-fonts.ts';
import { glowAlpha, hexToRgba, mixHex, relativeLuminance, rgbChannels } from './colors.ts';
import type { LuckyTheme } from './themes.ts';

/**
 * Judged by the first surface colour alone: #ffffff makes a theme light, #1a1333 dark.
 */
export const luckyScheme = (theme: LuckyTheme): 'light' | 'dark' =>
  relativeLuminance(theme.surface[0]) > 0.5 ? 'light' : 'dark';

/**
 * The quotes hold names with spaces together. The fonts after the first show while the web font
 * loads or if it fails.
 */
export const luckyFontStack = (family: string): string => `"${family}", "Arial Black", system-ui, sans-serif`;

/**
 * The display font comes first, then the body font. An entry can be null, and both can be the same
 * where a theme uses one family twice.
 */
export const luckyThemeFontHrefs = ({ font }: LuckyTheme): (string | null)[] =>
  [font.display, font.body].map((family) => webFontHref(webFontSpec(family), 'swap'));

/** The last slice touches the first, so it never takes the first one's colour. */
export function luckySegmentColor({ segmentPalette: palette }: LuckyTheme, index: number, count = 0): string {
  const slot = mod(index, palette.length);
  // With 8 colours and 9 slices, index 8 comes round to slot 0 beside the first slice, and takes
  // palette[4] instead. A count of 0 or 1 turns this off, since there is no neighbour to clash
  // with.
  const repeatsFirst = count > 1 && index === count - 1 && slot === 0;
  return palette[repeatsFirst ? Math.floor(palette.length / 2) : slot] ?? '#334155';
}

/**
 * Scales the glow's own alpha instead of setting a fixed one: 0.5 with a share of 0.3 gives 0.15.
 */
const fainter = (glow: string, share: number): string => hexToRgba(glow, glowAlpha(glow) * share);

/** What the stage's style sheets read. `ownAccent` is the streamer's. */
export function luckyThemeCssVars(
  theme: LuckyTheme,
  ownAccent: string | null,
): Record<`--lucky-${string}`, string> {
  const accent = ownAccent ?? theme.accent;
  // The streamer's accent borrows the alpha of the theme's glow, so that it glows as strongly as
  // the accent it replaces.
  const accentGlow = ownAccent ? hexToRgba(ownAccent, glowAlpha(theme.accentGlow)) : theme.accentGlow;
  return {
    '--lucky-surface-1': theme.surface[0],
    '--lucky-surface-2': theme.surface[1],
    '--lucky-border': theme.border,
    '--lucky-text': theme.text,
    '--lucky-text-muted': theme.textMuted,
    '--lucky-accent': accent,
    '--lucky-accent-rgb': rgbChannels(accent),
    '--lucky-accent-glow': accentGlow,
    '--lucky-accent-glow-faint': fainter(accentGlow, 0.7),
    '--lucky-win': theme.win,
    // The winner's colour itself is too pale for small text on white.
    '--lucky-win-text': luckyScheme(theme) === 'light' ? mixHex(theme.win, '#451a03', 0.3) : theme.win,
    '--lucky-win-glow': theme.winGlow,
    '--lucky-win-glow-faint': fainter(theme.winGlow, 0.3),
    '--lucky-segment-text': theme.segmentText,
    '--lucky-segment-outline': theme.segmentTextOutline,
    '--lucky-font-display': luckyFontStack(theme.font.display),
    '--lucky-font-body': luckyFontStack(theme.font.body),
    '--lucky-radius': `${theme.radius}px`,
    '--lucky-card-back-1': theme.cardBack.base[0],
    '--lucky-card-back-2': theme.cardBack.base[1],
    '--lucky-finish-shadow': theme.finish.shadow,
    '--lucky-finish-highlight': theme.finish.highlight,
    '--lucky-finish-base': theme.finish.base,
    '--lucky-finish-base-faint': hexToRgba(theme.finish.base, 0.13),
    '--lucky-finish-ink': theme.finish.ink,
    '--lucky-finish-ink-faint': hexToRgba(theme.finish.ink, 0.85),
    '--lucky-emblem-ink': theme.emblem.ink,
    '--lucky-emblem-disc-1': theme.emblem.disc[0],
    '--lucky-emblem-disc-2': theme.emblem.disc[1],
    '--lucky-emblem-pip': theme.emblem.pip,
    '--lucky-emblem-pip-faint': hexToRgba(theme.emblem.pip, 0.45),
  };
}
