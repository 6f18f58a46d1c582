import type { Gift } from '#shared/games/catalogue.ts';

const FAMILIAR = new Set([
  'rose',
  'gg',
  'finger heart',
  'perfume',
  'doughnut',
  'hand heart',
  'hand hearts',
  'money gun',
  'galaxy',
]);
const rank = ({ name }: Gift) => (FAMILIAR.has(name.toLowerCase()) ? 0 : 1);

/** What can be sent, one gift for each name: the familiar ones first, then the cheapest. */
export function orderGifts(catalogue: readonly Gift[]): Gift[] {
  const sorted = catalogue
    .filter(({ isActive, availability }) => isActive !== false && availability !== 'unavailable')
    .sort((a, b) => rank(a) - rank(b) || a.coinValue - b.coinValue || a.name.localeCompare(b.name));
  const seen = new Set<string>();
  return sorted.filter(({ name }) => !seen.has(name) && seen.add(name));
}
