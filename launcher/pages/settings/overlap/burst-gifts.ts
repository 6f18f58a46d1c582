import type { Gift } from '#shared/games/catalogue.ts';
import { BIG_SLOT } from './simulate.ts';

export type BurstSlotGift = Pick<Gift, 'name' | 'iconUrl'>;

/** For each slot, the names to try in order. */
const PREFERRED = [
  ['Doughnut'],
  ['Finger Heart'],
  ['Money Gun'],
  ['Rose'],
  ['Galaxy'],
  ['GG'],
  ['Hand Hearts', 'Hand Heart'],
] as const;

/** A gift for each slot: a well-known one, else the cheapest that is left, and the dearest for the big slot. */
export function burstGifts(catalogue: readonly Gift[]): BurstSlotGift[] {
  const byName = new Map(catalogue.map((gift) => [gift.name.toLowerCase(), gift]));
  const found = PREFERRED.map((names) => names.map((name) => byName.get(name.toLowerCase())).find(Boolean));
  const left = catalogue.filter((gift) => !found.includes(gift)).sort((a, b) => a.coinValue - b.coinValue);
  return PREFERRED.map(
    ([name], slot) => found[slot] ?? (slot === BIG_SLOT ? left.pop() : left.shift()) ?? { name },
  );
}
