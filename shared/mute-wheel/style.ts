/*
 * Defines the looks that the wheel can have, and cleans a stored style into one of them. Each
 * field has its own fallback, so the result is complete even when nothing was stored. The style
 * type is read off the cleaning function, which makes that function the single place where a field
 * is added or changed.
 */
import { listOrEmpty, recordOrEmpty } from '../is-record.ts';
import { oneOf } from '../stream-overlays/clean.ts';
import { MUTE_WHEEL_LIMITS as LIMITS } from './limits.ts';
import { fractionIn, normalizeMuteWheelHex, text } from './values.ts';

/** These are drawn with the themes of the prize pickers. */
export const MUTE_WHEEL_LUCKY_DESIGNS = [
  'classic-wheel',
  'time-reel',
  'time-stack',
  'orbit',
  'card-pick',
  'mystery-tiles',
  'card-fan',
] as const;
/**
 * A design added here also needs an entry in `MUTE_WHEEL_DESIGN_SIZE`, or the types no longer fit.
 */
export const MUTE_WHEEL_DESIGNS = [
  ...MUTE_WHEEL_LUCKY_DESIGNS,
  'prime-time',
  'sticker-bomb',
  'mini-pill',
] as const;
export const MUTE_WHEEL_THEMES = ['midnight-gold', 'neon-arcade', 'clean-glass'] as const;
export const MUTE_WHEEL_FONTS = [
  'Inter',
  'Manrope',
  'DM Sans',
  'Space Grotesk',
  'Outfit',
  'Sora',
  'Poppins',
  'Montserrat',
  'Bebas Neue',
  'Fredoka',
  'Luckiest Guy',
  'Arial Black',
] as const;

export type MuteWheelDesign = (typeof MUTE_WHEEL_DESIGNS)[number];
export type MuteWheelLuckyDesign = (typeof MUTE_WHEEL_LUCKY_DESIGNS)[number];

/**
 * Other names under which a style may give its design. Note that 'reel' leads to 'time-stack',
 * while 'time-reel' is reached from 'carousel'. The keys are unknown so that a raw value can be
 * looked up unchecked.
 */
const MUTE_WHEEL_LEGACY_DESIGNS = new Map<unknown, MuteWheelDesign>([
  ['wheel', 'classic-wheel'],
  ['carousel', 'time-reel'],
  ['reel', 'time-stack'],
  ['pill', 'mini-pill'],
]);

/**
 * Compares one by one because `includes` on this list would not accept just any string.
 */
export const isMuteWheelLuckyDesign = (design: string): design is MuteWheelLuckyDesign =>
  MUTE_WHEEL_LUCKY_DESIGNS.some((lucky) => lucky === design);

export const MUTE_WHEEL_SOURCE_SIZE = { width: 800, height: 600 };

export const MUTE_WHEEL_DESIGN_SIZE: Record<MuteWheelDesign, { width: number; height: number }> = {
  'classic-wheel': { width: 520, height: 600 },
  'time-reel': { width: 700, height: 420 },
  'time-stack': { width: 460, height: 560 },
  orbit: { width: 520, height: 580 },
  'card-pick': { width: 600, height: 600 },
  'mystery-tiles': { width: 600, height: 640 },
  'card-fan': { width: 640, height: 600 },
  'prime-time': { width: 420, height: 450 },
  'sticker-bomb': { width: 560, height: 380 },
  'mini-pill': { width: 440, height: 100 },
};

/**
 * Six colours for as many as 12 segments: they are used in turn, so the seventh segment without a
 * colour of its own gets the first again.
 */
const MUTE_PALETTE = ['#e63946', '#ffb703', '#2a9d8f', '#fb8500', '#3a86ff', '#8338ec'];
const DEMUTE_PALETTE = ['#06d6a0', '#118ab2', '#73d2de', '#26547c', '#2ec4b6'];

/**
 * Unreadable colours are dropped and the rest move up. The cut to 12 comes first, so a bad entry
 * still uses a place. If none is left, a copy of the fallback keeps the palette from being empty.
 */
export function sanitizePalette(raw: unknown, fallback: readonly string[]): string[] {
  const colors = listOrEmpty(raw)
    .slice(0, LIMITS.segments.max)
    .flatMap((color) => normalizeMuteWheelHex(color) ?? []);
  return colors.length ? colors : [...fallback];
}

/**
 * The return type is left to inference, since `MuteWheelStyle` is derived from it. `themeAccent`
 * is the one colour that may stay null; the others fall back to fixed values. A label emptied on
 * purpose stays empty, because the default text replaces only what isn't a string.
 */
export function sanitizeMuteWheelStyle(raw: unknown) {
  const style = recordOrEmpty(raw);
  const colors = recordOrEmpty(style.colors);
  const words = recordOrEmpty(style.text);
  return {
    design:
      MUTE_WHEEL_LEGACY_DESIGNS.get(style.design) ?? oneOf(MUTE_WHEEL_DESIGNS, style.design, 'classic-wheel'),
    theme: oneOf(MUTE_WHEEL_THEMES, style.theme, 'midnight-gold'),
    themeAccent: normalizeMuteWheelHex(style.themeAccent),
    colors: {
      accent: normalizeMuteWheelHex(colors.accent) ?? '#ff2d6f',
      panel: normalizeMuteWheelHex(colors.panel) ?? '#111214',
      text: normalizeMuteWheelHex(colors.text) ?? '#f8fafc',
      segments: sanitizePalette(colors.segments, MUTE_PALETTE),
      demuteSegments: sanitizePalette(colors.demuteSegments, DEMUTE_PALETTE),
    },
    panelOpacity: fractionIn(style.panelOpacity, LIMITS.panelOpacity, 100),
    font: oneOf(MUTE_WHEEL_FONTS, style.font, 'Inter'),
    scale: fractionIn(style.scale, LIMITS.scale, 100),
    corners: oneOf(['soft', 'sharp'], style.corners, 'soft'),
    text: {
      muteTitle: text(words.muteTitle, LIMITS.text, 'Mute wheel'),
      demuteTitle: text(words.demuteTitle, LIMITS.text, 'Demute wheel'),
      mutedLabel: text(words.mutedLabel, LIMITS.text, 'Muted'),
      unmutedLabel: text(words.unmutedLabel, LIMITS.text, 'Unmuted'),
      nothingLabel: text(words.nothingLabel, LIMITS.text, 'Safe'),
    },
    showViewer: style.showViewer !== false,
  };
}

export type MuteWheelStyle = ReturnType<typeof sanitizeMuteWheelStyle>;
