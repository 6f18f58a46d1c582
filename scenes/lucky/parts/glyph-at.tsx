/*
 * Places a glyph from its 100-unit box inside another SVG: size 50 at x 100 scales by 0.5 and
 * shifts by 75, spanning 75 to 125.
 */
import type { SVGProps } from 'react';
import type { LuckyGlyph } from '../glyphs.ts';
import { LUCKY_GLYPH_PATHS } from '../glyphs.ts';

interface GlyphAtProps extends SVGProps<SVGPathElement> {
  glyph: LuckyGlyph;
  size: number;
  x: number;
  y: number;
}

/** The glyph within a drawing, centred on a point. */
export const GlyphAt = ({ glyph, size, x, y, ...paint }: GlyphAtProps) => (
  <path
    d={LUCKY_GLYPH_PATHS[glyph]}
    transform={`translate(${x - size / 2} ${y - size / 2}) scale(${size / 100})`}
    {...paint}
  />
);
