/** How much wider these fonts' capitals are than the label fitting allows. */
const WIDE_FONTS = new Map([
  ['Titan One', 1.15],
  ['Fredoka One', 1.15],
  ['Arial Black', 1.35],
  ['Rubik Mono One', 1.4],
]);

/** A label's width, less what a wide font takes of it. */
export const labelRoom = (width: number, fontFamily: string): number =>
  width / (WIDE_FONTS.get(fontFamily) ?? 1);
