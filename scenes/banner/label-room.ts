/** How wide these fonts' capitals are, beside what the label fitting allows. */
const FONT_WIDTHS = new Map([
  ['Bangers', 0.78],
  ['Chewy', 0.9],
  ['Titan One', 1.15],
  ['Fredoka One', 1.15],
  ['Arial Black', 1.35],
  ['Rubik Mono One', 1.42],
]);
/** The fitting allows so much more for other scripts, whose letters are no wider in the wide fonts. */
const ALLOWED_FOR_OTHERS = 1.24;

/** A label's width, as the fitting has to reckon with it in this font. */
export function labelRoom(width: number, label: string, fontFamily: string): number {
  const latin = FONT_WIDTHS.get(fontFamily) ?? 1;
  return width / (/\p{Script=Latin}/u.test(label) ? latin : Math.max(1, latin / ALLOWED_FOR_OTHERS));
}
