/*
 * Holds the design tokens of the themes and looks them up by id. Components read some tokens
 * straight from the theme object, while luckyThemeCssVars turns others into CSS variables. The
 * synthesizer takes its pitches from here too, so a theme changes the sound as well as the look.
 */
import type { LuckyThemeId } from '#shared/lucky/theme-ids.ts';
import { isLuckyThemeId, LUCKY_DEFAULT_THEME } from '#shared/lucky/theme-ids.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';
import type { LuckyGlyph } from './glyphs.ts';

type Gradient = readonly [from: string, to: string];

export interface LuckyTheme {
  id: LuckyThemeId;
  labelKey: TextKey;
  /**
   * The first colour also decides in luckyScheme whether the theme counts as light, which in turn
   * sets the gloss of the wheel and the colour of small winner text.
   */
  surface: Gradient;
  border: string;
  text: string;
  textMuted: string;
  /**
   * A default: the streamer's own accent replaces it in the CSS variables.
   */
  accent: string;
  /**
   * Needs an alpha, because the fainter glow and the glow of a streamer's accent are both worked
   * out from it.
   */
  accentGlow: string;
  win: string;
  winGlow: string;
  segmentText: string;
  /**
   * Dark where segmentText is light and the other way round, so the letters keep an edge on any
   * slice.
   */
  segmentTextOutline: string;
  tier: { common: string; rare: string; epic: string; legendary: string };
  /**
   * Bare family names, without quotes or fallbacks, which luckyFontStack adds. The display name
   * also goes to the functions that fit labels, so the font that is drawn and the one that is
   * fitted must stay the same.
   */
  font: { display: string; body: string };
  /** In pixels. */
  radius: number;
  /**
   * Only `base` becomes CSS variables. The pattern and its ink have to be read from the theme.
   */
  cardBack: { pattern: 'sunburst' | 'grid' | 'frost'; ink: string; base: Gradient };
  /**
   * None of these has a CSS variable, so what draws the wheel's parts needs the theme itself.
   */
  wheel: { rim: string; stud: string; hub: string; pointer: string };
  /**
   * `base` and `ink` also get fainter variants, with an alpha of 0.13 and 0.85.
   */
  finish: { kind: 'foil' | 'neon' | 'chrome'; shadow: string; highlight: string; base: string; ink: string };
  /**
   * The glyph also goes to the carousel's rows and to the wheel's result plate.
   */
  emblem: { glyph: LuckyGlyph; ink: string; disc: Gradient; pip: string };
  /** Eight colours of nearly equal luminance, so that one text colour reads on all of them. */
  segmentPalette: readonly string[];
  /**
   * Ticks move from tickLoHz to tickHiHz with the cue's progress: 600 and 1000 give 800 Hz
   * halfway. The chime adds a major third to its root, so 523.25 Hz is joined by about 659 Hz.
   */
  sound: { tickWave: OscillatorType; tickLoHz: number; tickHiHz: number; chimeRootHz: number };
}

/**
 * The Record type demands an entry for each theme id, so a new id doesn't compile without its
 * tokens. It doesn't check that an entry's `id` equals its key, which has to be kept in step by
 * hand.
 */
const LUCKY_THEME_TOKENS: Record<LuckyThemeId, LuckyTheme> = {
  'midnight-gold': {
    id: 'midnight-gold',
    labelKey: textKey('Midnight Gold'),
    surface: ['#1a1333', '#1e1b4b'],
    border: '#312e81',
    text: '#f8fafc',
    textMuted: '#a5b4fc',
    accent: '#6366f1',
    accentGlow: 'rgba(129, 140, 248, 0.45)',
    win: '#ffd700',
    winGlow: 'rgba(255, 215, 0, 0.5)',
    segmentText: '#ffffff',
    segmentTextOutline: '#0b0820',
    tier: { common: '#312e81', rare: '#a855f7', epic: '#fb7185', legendary: '#ffd700' },
    font: { display: 'Lilita One', body: 'Fredoka One' },
    radius: 20,
    cardBack: { pattern: 'sunburst', ink: '#2b2670', base: ['#1e1b4b', '#1a1333'] },
    wheel: { rim: '#1e1b4b', stud: '#ffd700', hub: '#1e1b4b', pointer: '#ffd700' },
    finish: { kind: 'foil', shadow: '#8a5a12', highlight: '#fff3b0', base: '#e2b33c', ink: '#0b0820' },
    emblem: { glyph: 'star', ink: '#ffd700', disc: ['#2e2a85', '#14102e'], pip: '#ffd700' },
    segmentPalette: ['#b31345', '#0e6663', '#8717d2', '#0e6a31', '#a71387', '#0d5da4', '#9d3c0c', '#572bf7'],
    sound: { tickWave: 'triangle', tickLoHz: 600, tickHiHz: 1000, chimeRootHz: 523.25 },
  },
  'neon-arcade': {
    id: 'neon-arcade',
    labelKey: textKey('Neon Arcade'),
    surface: ['#0a0a0f', '#12121c'],
    border: '#22d3ee',
    text: '#ecfeff',
    textMuted: '#a5f3fc',
    accent: '#22d3ee',
    accentGlow: 'rgba(34, 211, 238, 0.45)',
    win: '#e879f9',
    winGlow: 'rgba(232, 121, 249, 0.45)',
    segmentText: '#ffffff',
    segmentTextOutline: '#05040a',
    tier: { common: '#22d3ee', rare: '#67e8f9', epic: '#e879f9', legendary: '#f0abfc' },
    font: { display: 'Bangers', body: 'Lilita One' },
    radius: 12,
    cardBack: { pattern: 'grid', ink: '#1a2a3a', base: ['#0a0a0f', '#12121c'] },
    wheel: { rim: '#07070d', stud: '#22d3ee', hub: '#0a0a0f', pointer: '#22d3ee' },
    finish: { kind: 'neon', shadow: '#e879f9', highlight: '#a5f3fc', base: '#22d3ee', ink: '#05040a' },
    emblem: { glyph: 'bolt', ink: '#67e8f9', disc: ['#1a1030', '#06060b'], pip: '#e879f9' },
    segmentPalette: ['#006641', '#571aff', '#006464', '#8100e0', '#00617b', '#9b00ae', '#0058ae', '#aa007b'],
    sound: { tickWave: 'triangle', tickLoHz: 700, tickHiHz: 1100, chimeRootHz: 587.33 },
  },
  'clean-glass': {
    id: 'clean-glass',
    labelKey: textKey('Clean Glass'),
    surface: ['#ffffff', '#e8eef5'],
    border: '#cbd5e1',
    text: '#0f172a',
    textMuted: '#475569',
    accent: '#0ea5e9',
    accentGlow: 'rgba(14, 165, 233, 0.35)',
    win: '#f59e0b',
    winGlow: 'rgba(245, 158, 11, 0.4)',
    segmentText: '#0f172a',
    segmentTextOutline: '#ffffff',
    tier: { common: '#cbd5e1', rare: '#38bdf8', epic: '#a78bfa', legendary: '#f59e0b' },
    font: { display: 'Fredoka One', body: 'Fredoka One' },
    radius: 24,
    cardBack: { pattern: 'frost', ink: '#e2e8f0', base: ['#ffffff', '#f1f5f9'] },
    wheel: { rim: '#ffffff', stud: '#cbd5e1', hub: '#ffffff', pointer: '#0284c7' },
    finish: { kind: 'chrome', shadow: '#94a3b8', highlight: '#ffffff', base: '#d5dde8', ink: '#0f172a' },
    emblem: { glyph: 'spark', ink: '#0f172a', disc: ['#f0f9ff', '#bae6fd'], pip: '#0284c7' },
    segmentPalette: ['#f5b0d0', '#59d7cf', '#f5b6a0', '#72d0f3', '#dfc352', '#d3b8f4', '#58dd7e', '#aec4f4'],
    sound: { tickWave: 'sine', tickLoHz: 600, tickHiHz: 950, chimeRootHz: 659.25 },
  },
};

/** An unknown id gives the default theme. */
export const getLuckyTheme = (id: unknown): LuckyTheme =>
  LUCKY_THEME_TOKENS[isLuckyThemeId(id) ? id : LUCKY_DEFAULT_THEME];
