/*
 * Turns a profile's entries into one finished play: the winner, the message for the overlay and
 * the plan of its animation. The winner is settled first, and the deck and the timeline are then
 * built around it, so the animation can't change the result. One normalised seed feeds the deck,
 * the planner and the message.
 */
import type { LuckyItemInput, LuckyMessageInput } from './build-message.ts';
import { buildPlayMessage } from './build-message.ts';
import { buildDeck, distinctById } from './deck.ts';
import { isLuckyCardDesign, LUCKY_DECK_MAX_CARDS, luckyDesignForCount } from './designs.ts';
import type { RandomInt } from './pick.ts';
import { luckyPickWeight, pickWeighted, toLuckySeed, totalPickWeight } from './pick.ts';
import { luckyPlayTimeline, planTimeline } from './plan/plan-timeline.ts';
import type { LuckyPlan } from './plan/types.ts';
import type { LuckyFireOn } from './play-config.ts';
import type { LuckyPlayMessage } from './play-message.ts';
import { sanitizeLuckyStyle } from './style.ts';

export interface LuckyComposeInput<E extends LuckyItemInput>
  extends Omit<LuckyMessageInput, 'items' | 'totalWeight' | 'winnerId' | 'pace' | 'timeline'> {
  entries: readonly E[];
  /**
   * Used just when `winnerId` is undefined; a forced play makes no draw here.
   */
  randomInt: RandomInt;
  /** Forces the winner. */
  winnerId?: string;
  pace?: number;
  fireOn?: LuckyFireOn;
}

export interface LuckyComposedPlay<E> {
  message: LuckyPlayMessage;
  plan: LuckyPlan;
  winner: E;
}

/** Picks the winner, deals the cards and plans the animation. Null when nothing can win. */
export function composeLuckyPlay<E extends LuckyItemInput>(
  input: LuckyComposeInput<E>,
): LuckyComposedPlay<E> | null {
  const { kind, pace, fireOn } = input;
  // Duplicates go before the weights are checked. If the first copy of an id has weight 0, that id
  // can't win, even when a later copy has weight 10.
  const pickable = distinctById(input.entries).filter(({ weight }) => luckyPickWeight(weight) > 0);
  // A forced id that is not pickable ends in null and does not fall back to a random draw.
  const winner =
    input.winnerId === undefined
      ? pickWeighted(pickable, input.randomInt)
      : pickable.find(({ id }) => id === input.winnerId);
  if (!winner) return null;

  const winnerId = winner.id;
  const style = sanitizeLuckyStyle(kind, input.style);
  // The count is of pickable entries, so 14 entries of which 3 have weight 0 still play as an
  // orbit.
  const design = luckyDesignForCount(style.design, pickable.length);
  const seed = toLuckySeed(input.seed);
  const items = isLuckyCardDesign(design)
    ? buildDeck({ eligible: pickable, winnerId, maxCards: LUCKY_DECK_MAX_CARDS[design], seed })?.items
    : pickable;
  const plan =
    items && planTimeline({ kind, design, items, winnerId, seed, pace, holdMs: style.holdMs, fireOn });
  if (!plan) return null;

  // The spread comes first so that the settled values below replace the raw ones. `totalWeight`
  // covers all pickable entries, not just the dealt cards, which keeps the odds true for a hand of
  // seven.
  const message = buildPlayMessage({
    ...input,
    style: { ...style, design },
    items,
    totalWeight: totalPickWeight(pickable),
    winnerId,
    seed,
    pace: plan.pace,
    timeline: luckyPlayTimeline(plan),
  });
  return { message, plan, winner };
}
