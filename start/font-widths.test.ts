/*
 * Measures letters in the installed font packages and compares the result with a generated table
 * for each kind of page. A measured width is one character, whose code is NO_WIDTH plus the
 * rounded number of steps, so a font's string runs parallel to the alphabet it was measured with.
 * Changing the alphabet, its order or the step size therefore makes the tables stale.
 */
import { existsSync, readFileSync } from 'node:fs';
import { create } from 'fontkit';
import { expect, test } from 'vitest';
import { CAPITALS, LETTERS, NO_WIDTH, WIDTH_STEPS_PER_EM } from '#shared/text-width.ts';
import { fontSlug } from '#shared/web-fonts.ts';

/** Fonts that no package has: the width of an average small letter. */
const IMPACT = { em: 0.5 };
const ARIAL_BLACK = { em: 0.68 };

/** A table for each kind of page, which loads no other. The weights are those in which labels are drawn. */
const TABLES: Record<string, Record<string, number | { em: number }>> = {
  pickers: { 'Lilita One': 400, Bangers: 400, 'Fredoka One': 400 },
  banner: {
    'Luckiest Guy': 400,
    Bangers: 400,
    'Titan One': 400,
    'Lilita One': 400,
    'Fredoka One': 400,
    Chewy: 400,
    'Rubik Mono One': 400,
    Impact: IMPACT,
    'Arial Black': ARIAL_BLACK,
  },
  'mute-wheel': {
    Inter: 800,
    Manrope: 800,
    'DM Sans': 800,
    'Space Grotesk': 700,
    Outfit: 800,
    Sora: 800,
    Poppins: 800,
    Montserrat: 800,
    'Bebas Neue': 400,
    Fredoka: 700,
    'Luckiest Guy': 400,
    'Arial Black': ARIAL_BLACK,
  },
  overlays: {
    Inter: 700,
    Poppins: 700,
    Montserrat: 700,
    Oswald: 700,
    'Bebas Neue': 400,
    Anton: 400,
    Bungee: 400,
    Righteous: 400,
    Orbitron: 700,
    'Press Start 2P': 400,
    Bangers: 400,
    'Permanent Marker': 400,
    Pacifico: 400,
    Lobster: 400,
    Impact: IMPACT,
    'Luckiest Guy': 400,
  },
};

function widthsOf(family: string, weight: number, letters: string): string {
  const slug = fontSlug(family);
  // The latin file comes first and so wins for a letter that both have. A missing file is skipped
  // without an error; with neither present, every letter gets NO_WIDTH.
  const fonts = ['latin', 'latin-ext'].flatMap((subset) => {
    const file = `node_modules/@fontsource/${slug}/files/${slug}-${subset}-${weight}-normal.woff2`;
    if (!existsSync(file)) return [];
    const font = create(readFileSync(file));
    if (!('unitsPerEm' in font)) throw new Error(`${file} holds several fonts`);
    return font;
  });
  return Array.from(letters, (letter) => {
    const point = letter.codePointAt(0) ?? 0;
    const font = fonts.find((part) => part.hasGlyphForCodePoint(point));
    // An advance of 500 in a font of 1000 units is 0.5 em, stored as half of WIDTH_STEPS_PER_EM
    // above NO_WIDTH. A letter that no subset has counts as 0.
    const em = font ? font.glyphForCodePoint(point).advanceWidth / font.unitsPerEm : 0;
    return String.fromCharCode(NO_WIDTH + Math.round(em * WIDTH_STEPS_PER_EM));
  }).join('');
}

/**
 * A quote or backslash among the characters would break the generated source, so each gets a
 * backslash before it.
 */
const literal = (text: string) => `'${text.replace(/[\\']/g, '\\$&')}'`;

test.each(Object.entries(TABLES))(
  'the widths of %s are those of the installed fonts; "vitest run start/font-widths.test.ts -u" writes them',
  async (table, fonts) => {
    const letters = table === 'banner' ? CAPITALS : LETTERS;
    // A weight leads to a measured string, an average to a plain number, hence the two types in
    // the written table.
    const rows = Object.entries(fonts).map(
      ([family, font]) =>
        `  ${literal(family)}: ${typeof font === 'number' ? literal(widthsOf(family, font, letters)) : font.em},\n`,
    );
    const file = `// Written by start/font-widths.test.ts.

// biome-ignore format: a line for each font
export const FONT_WIDTHS: Partial<Record<string, string | number>> = {
${rows.join('')}};
`;
    await expect(file).toMatchFileSnapshot(`../shared/font-widths/${table}.ts`);
  },
);
