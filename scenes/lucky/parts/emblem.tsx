/*
 * Draws a theme's glyph as an icon that takes the surrounding text colour, and the medallion that
 * shows it or a letter.
 */
import './faces.css';
import { initialOf } from '#shared/text.ts';
import type { LuckyGlyph } from '../glyphs.ts';
import { LUCKY_GLYPH_PATHS } from '../glyphs.ts';

const MONOGRAM_MIN_PX = 68;

interface Sized {
  glyph: LuckyGlyph;
  size: number;
}

export const LuckyGlyphIcon = ({ glyph, size, className }: Sized & { className?: string }) => (
  <svg width={size} height={size} viewBox="0 0 100 100" className={className} aria-hidden="true">
    <path d={LUCKY_GLYPH_PATHS[glyph]} fill="currentColor" />
  </svg>
);

/**
 * False unless the first character after any blanks is a letter, so "50 coins" gets the glyph.
 */
const luckyMonogram = (label: string) => /^\s*\p{L}/u.test(label) && initialOf(label);

/** Stands in for an entry's picture: the label's first letter, or the theme's glyph. */
export function LuckyMedallion({ label, glyph, size }: Sized & { label: string }) {
  // A medallion of 60 px is under the minimum and shows the glyph at 28 px, whatever its label.
  const monogram = size >= MONOGRAM_MIN_PX && luckyMonogram(label);
  return (
    <span className="lucky-medal" style={{ width: size, height: size, fontSize: Math.round(size / 2) }}>
      <span className="lucky-medal__disc">
        {monogram || <LuckyGlyphIcon glyph={glyph} size={Math.round(size * 0.46)} />}
      </span>
    </span>
  );
}
