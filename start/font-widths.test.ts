import { readFileSync } from 'node:fs';
import { create } from 'fontkit';
import { expect, test } from 'vitest';
import { fontSlug } from '#shared/web-fonts.ts';

/** In which labels are drawn, each in the weight in which they are. */
const FONTS: Record<string, number> = {
  Anton: 400,
  Bangers: 400,
  'Bebas Neue': 400,
  Bungee: 400,
  Chewy: 400,
  'DM Sans': 800,
  Fredoka: 700,
  'Fredoka One': 400,
  Inter: 800,
  'Lilita One': 400,
  Lobster: 400,
  'Luckiest Guy': 400,
  Manrope: 800,
  Montserrat: 800,
  Orbitron: 700,
  Oswald: 700,
  Outfit: 800,
  Pacifico: 400,
  'Permanent Marker': 400,
  Poppins: 800,
  'Press Start 2P': 400,
  Righteous: 400,
  'Rubik Mono One': 400,
  Sora: 800,
  'Space Grotesk': 700,
  'Titan One': 400,
};

const ASCII = Array.from({ length: 95 }, (_, index) => String.fromCharCode(32 + index));
const OTHERS = '…−–’ßœ¿¡';
/** The widest letter still has a character of its own. */
const STEPS_PER_EM = 75;

function widthsOf(family: string, weight: number): string {
  const slug = fontSlug(family);
  const file = `node_modules/@fontsource/${slug}/files/${slug}-latin-${weight}-normal.woff2`;
  const font = create(readFileSync(file));
  if (!('unitsPerEm' in font)) throw new Error(`${file} holds several fonts`);
  return Array.from([...ASCII, ...OTHERS], (letter) => {
    const point = letter.codePointAt(0) ?? 0;
    const em = font.hasGlyphForCodePoint(point)
      ? font.glyphForCodePoint(point).advanceWidth / font.unitsPerEm
      : 0;
    return String.fromCharCode(32 + Math.round(em * STEPS_PER_EM));
  }).join('');
}

const literal = (text: string) => `'${text.replace(/[\\']/g, '\\$&')}'`;

test('the widths are those of the installed fonts; "vitest run start/font-widths.test.ts -u" writes them anew', async () => {
  const rows = Object.entries(FONTS).map(
    ([family, weight]) => `  ${literal(family)}: ${literal(widthsOf(family, weight))},\n`,
  );
  const file = `// Written by start/font-widths.test.ts.

export const WIDTH_STEPS_PER_EM = ${STEPS_PER_EM};
/** They follow those from the blank to "~". */
export const OTHER_LETTERS = ${literal(OTHERS)};

/** A character for each letter, which is so many steps wide as that comes after the blank. */
// biome-ignore format: a line for each font
export const FONT_WIDTHS: Partial<Record<string, string>> = {
${rows.join('')}};
`;
  await expect(file).toMatchFileSnapshot('../shared/font-widths.ts');
});
