const BIG_FROM = 199;
const BIGGEST_FROM = 29_999;

/** How much larger a gift of so many coins is drawn. */
export function bigGiftScale(coins: number, bigMax = 2): number {
  if (coins < BIG_FROM) return 1;
  const way = Math.min(1, Math.log(coins / BIG_FROM) / Math.log(BIGGEST_FROM / BIG_FROM));
  const from = 1 + (bigMax - 1) * 0.2;
  return from + (bigMax - from) * way;
}

/** The air that one gift adds to a balloon, in Roses: a gift of one coin adds 1. */
export const balloonAirOf = (coins: number): number => (1 + Math.sqrt(Math.max(0, coins))) / 2;
