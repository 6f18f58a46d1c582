const GAP = 6;
/** The button that counts the hidden chips. */
const COUNT_WIDTH = 46;

/** The indexes of the chips that fit in `room`, at least one. The `chosen` one is among them. */
export function fittingChips(widths: readonly number[], room: number, chosen: number): number[] {
  const all = widths.map((_, index) => index);
  for (let count = all.length; ; count--) {
    const shown = chosen < count ? all.slice(0, count) : [...all.slice(0, count - 1), chosen];
    const needed = shown.reduce((sum, index) => sum + (widths[index] ?? 0) + GAP, 0);
    if (count <= 1 || needed + (count < all.length ? COUNT_WIDTH : -GAP) <= room) return shown;
  }
}
