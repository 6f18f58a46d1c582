import type { Random } from '../random.ts';

/** Returns a whole number from 0 to below `max`. */
export type RandomInt = (max: number) => number;

export const randomIntFrom =
  (random: Random): RandomInt =>
  (max) =>
    Math.floor(random() * max);

export const toLuckySeed = (value: unknown): number => (typeof value === 'number' ? value >>> 0 : 0);

/** 0 means never picked. There is no upper limit: merged entries add their weights up. */
export const luckyPickWeight = (weight: unknown): number =>
  typeof weight === 'number' && Number.isFinite(weight) && weight > 0 ? Math.round(weight) : 0;

export const totalPickWeight = (items: readonly { weight: number }[]): number =>
  items.reduce((sum, item) => sum + luckyPickWeight(item.weight), 0);

/** Takes one draw, or none when every weight is 0. */
export function pickWeighted<T extends { weight: number }>(
  items: readonly T[],
  randomInt: RandomInt,
): T | null {
  const total = totalPickWeight(items);
  if (total <= 0) return null;
  let left = randomInt(total);
  for (const item of items) {
    left -= luckyPickWeight(item.weight);
    if (left < 0) return item;
  }
  return null;
}
