import type { CSSProperties } from 'react';
import { cx } from '#shared/cx.ts';
import { FONT_WIDTHS } from '#shared/font-widths/overlays.ts';
import { streamOverlayFont } from '#shared/stream-overlays/fonts.ts';
import type { OverlayLook } from '#shared/stream-overlays/look.ts';
import { OVERLAY_SIZE_PX, overlayColors } from '#shared/stream-overlays/look.ts';
import { SPARE, textEm } from '#shared/text-width.ts';
import { hexAlpha, lighten } from '../common/hex-color.ts';

export interface DisplayOptions {
  /** For numbers; the system's when absent. */
  locale?: string;
  /** Scales the whole overlay; the style's size when absent. */
  fontSizePx?: number;
  /** A frozen frame, for thumbnails. */
  still?: boolean;
}

/** How strong each block's glows are, and how light its accent text. */
const TINTS = {
  kvro: { c1a: 0.5, c2a: 0.6, c2l: 0.35 },
  kvrlg: { c1a: 0.55, c2a: 0.7, c2l: 0.4 },
};

/** Each letter of this font is as wide as it is high. Only its glyphs shrink: the boxes' em stays. */
const FONT_SIZE_ADJUST = new Map([['press-start', '0.44']]);
/** To this share of their size. */
const SHRUNK = new Map([['press-start', 0.587]]);

let shrinkings = 0;

/**
 * In place of `font-size-adjust`, which Chromium has since 127: the fonts' own rules. Letters that were drawn before are
 * drawn anew only in other settings, so the page gets some that no font knows.
 */
export function shrinkGlyphs(): void {
  for (const [key, share] of SHRUNK)
    for (const face of document.fonts)
      if (face.family.includes(streamOverlayFont(key).label))
        Object.assign(face, { sizeAdjust: `${100 * share}%` });
  document.body.style.fontVariationSettings = `"NONE" ${++shrinkings}`;
}

/** The width of a line of text in em of its box. Its figures are all as wide as a zero. */
export function lineEm(text: string, { font }: OverlayLook, spacing: number): number {
  const lettering = { font: FONT_WIDTHS[streamOverlayFont(font).label], spacing };
  return SPARE * textEm(text.replace(/\d/g, '0'), lettering) * (SHRUNK.get(font) ?? 1);
}

/** How far a capital's accent reaches above its line in these fonts. */
const ACCENT_ROOM = new Map([
  ['anton', '0.3em'],
  ['pacifico', '0.3em'],
]);

/** The classes and variables through which a style reaches the style sheet. */
export function lookOf(
  block: keyof typeof TINTS,
  look: OverlayLook,
  { fontSizePx = OVERLAY_SIZE_PX[look.size], still }: DisplayOptions,
): { className: string; style: CSSProperties } {
  const [c1, c2] = overlayColors(look);
  const font = streamOverlayFont(look.font);
  const tints = TINTS[block];
  return {
    className: cx(block, font.display && 'is-display', still && 'is-still'),
    style: {
      [`--${block}-c1`]: c1,
      [`--${block}-c2`]: c2,
      [`--${block}-c1a`]: hexAlpha(c1, tints.c1a),
      [`--${block}-c2a`]: hexAlpha(c2, tints.c2a),
      [`--${block}-c2l`]: lighten(c2, tints.c2l),
      [`--${block}-tc`]: look.textColor,
      [`--${block}-font`]: font.css,
      [`--${block}-accent`]: ACCENT_ROOM.get(look.font),
      fontSize: fontSizePx,
      fontSizeAdjust: FONT_SIZE_ADJUST.get(look.font),
    },
  };
}
