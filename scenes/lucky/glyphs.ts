export type LuckyGlyph = 'star' | 'bolt' | 'spark';

/** Path data of a star in a box of 100 by 100, with one point straight up. */
export function starPath(points: number, outer: number, inner: number): string {
  const corners = Array.from({ length: points * 2 }, (_, index) => {
    const radius = index % 2 === 0 ? outer : inner;
    const angle = (Math.PI * index) / points - Math.PI / 2;
    return [Math.cos(angle), Math.sin(angle)].map((share) => (50 + radius * share).toFixed(2)).join(' ');
  });
  return `M ${corners.join(' L ')} Z`;
}

/** The themes' emblems, in a box of 100 by 100. */
export const LUCKY_GLYPH_PATHS: Record<LuckyGlyph, string> = {
  star: starPath(8, 48, 21),
  bolt: 'M 60 2 L 16 56 L 44 56 L 34 98 L 84 38 L 55 38 L 68 2 Z',
  spark: 'M 50 0 C 54 34 66 46 100 50 C 66 54 54 66 50 100 C 46 66 34 54 0 50 C 34 46 46 34 50 0 Z',
};
