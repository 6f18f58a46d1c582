import type { Random } from '../random.ts';
import { mulberry32, seededShuffle } from '../random.ts';
import { luckyPickWeight } from './pick.ts';

type Card = { id: string; weight: number };

export interface LuckyDeck<T> {
  /** In the order in which they are dealt. */
  items: T[];
  winnerSlot: number;
}

/** The first item of each id, in order. */
export function distinctById<T extends { id: string }>(items: readonly T[]): T[] {
  const byId = new Map<string, T>();
  for (const item of items) if (!byId.has(item.id)) byId.set(item.id, item);
  return [...byId.values()];
}

/** Weighted sampling without replacement: the highest of the keys `u ** (1 / weight)` win. */
const sample = <T extends Card>(cards: T[], count: number, random: Random): T[] =>
  cards
    .map((card) => ({ card, key: random() ** (1 / luckyPickWeight(card.weight)) }))
    .sort((one, other) => other.key - one.key)
    .slice(0, count)
    .map(({ card }) => card);

/** The winner and a sample of the others, shuffled. Null when the winner can't be picked. */
export function buildDeck<T extends Card>(input: {
  eligible: readonly T[];
  winnerId: string;
  maxCards: number;
  seed: number;
}): LuckyDeck<T> | null {
  const pool = distinctById(input.eligible.filter(({ weight }) => luckyPickWeight(weight) > 0));
  const winner = pool.find(({ id }) => id === input.winnerId);
  if (!winner) return null;
  const count = Math.max(1, Math.floor(input.maxCards));
  const random = mulberry32(input.seed);
  const others = pool.filter((card) => card !== winner);
  const chosen = pool.length <= count ? pool : [winner, ...sample(others, count - 1, random)];
  const items = seededShuffle(chosen, random);
  return { items, winnerSlot: items.indexOf(winner) };
}
