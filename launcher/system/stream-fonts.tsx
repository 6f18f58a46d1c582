import { useFontLinks } from '#scenes/common/use-font-links.ts';
import { webFontHref, webFontSpec } from '#shared/web-fonts.ts';

const FAMILIES = [
  'Bangers',
  'Chewy',
  'Fredoka One',
  'Lilita One',
  'Luckiest Guy',
  'Rubik Mono One',
  'Titan One',
];

/** Makes the fonts of what viewers see known to every preview. The first frame doesn't wait for them. */
export function StreamFonts() {
  useFontLinks([webFontHref(FAMILIES.map((family) => webFontSpec(family)).join('|'), 'swap')]);
  return null;
}
