/*
 * Holds the look that overlay styles have in common: font, size, palette and colours. Stored
 * values pass through `sanitizeOverlayLook`, which puts a default in place of each unusable field,
 * so `overlayColors` can pick its pair by a plain lookup.
 */
import { listOrEmpty } from '../is-record.ts';
import { hexOr, oneOf } from './clean.ts';
import type { StreamOverlayFontKey } from './fonts.ts';
import { STREAM_OVERLAY_FONT_KEYS } from './fonts.ts';

export const OVERLAY_SIZES = ['s', 'm', 'l', 'xl'] as const;
export const OVERLAY_PALETTE_IDS = ['sunset', 'aqua', 'grape', 'lime', 'gold'] as const;

export type OverlaySize = (typeof OVERLAY_SIZES)[number];
export type OverlayPaletteId = (typeof OVERLAY_PALETTE_IDS)[number];
export type OverlayColors = readonly [string, string];

export const OVERLAY_SIZE_PX: Record<OverlaySize, number> = { s: 16, m: 22, l: 30, xl: 40 };

export const OVERLAY_PALETTES: Record<OverlayPaletteId, OverlayColors> = {
  sunset: ['#FF5C8A', '#F59A3C'],
  aqua: ['#25F4EE', '#2E8BFF'],
  grape: ['#A06BFF', '#FF5CC8'],
  lime: ['#6FD39A', '#D8F36A'],
  gold: ['#FFD25A', '#F08A24'],
};

export type OverlayLook = {
  font: StreamOverlayFontKey;
  size: OverlaySize;
  palette: OverlayPaletteId | 'custom';
  customColors: OverlayColors;
  textColor: string;
};

export const DEFAULT_OVERLAY_LOOK: OverlayLook = {
  font: 'inter',
  size: 'm',
  palette: 'sunset',
  customColors: OVERLAY_PALETTES.sunset,
  textColor: '#FFFFFF',
};

export function sanitizeOverlayLook(
  stored: Record<string, unknown>,
  defaults = DEFAULT_OVERLAY_LOOK,
): OverlayLook {
  // Each colour falls back by its own slot. With the stock defaults, `['#abcdef', '#fff']` becomes
  // `['#ABCDEF', '#F59A3C']`: the second is refused, and the second sunset colour steps in.
  const [first, second] = listOrEmpty(stored.customColors);
  return {
    font: oneOf(STREAM_OVERLAY_FONT_KEYS, stored.font, defaults.font),
    size: oneOf(OVERLAY_SIZES, stored.size, defaults.size),
    palette: oneOf([...OVERLAY_PALETTE_IDS, 'custom'], stored.palette, defaults.palette),
    customColors: [hexOr(first, defaults.customColors[0]), hexOr(second, defaults.customColors[1])],
    textColor: hexOr(stored.textColor, defaults.textColor),
  };
}

/**
 * A custom pair is kept even under a named palette, but it takes effect only while `palette` is
 * 'custom'.
 */
export const overlayColors = ({
  palette,
  customColors,
}: Pick<OverlayLook, 'palette' | 'customColors'>): OverlayColors =>
  palette === 'custom' ? customColors : OVERLAY_PALETTES[palette];
