/*
 * Plans a tile play: the tiles change places in a few passes, the winner is picked, then flipped.
 * The passes come from the seed and their number sets the length of the shuffle, from which the
 * later starts follow one by one. The winner's slot is its place among the shown items, which
 * holds because the shuffle ends in the starting order.
 */
import { mulberry32, seededShuffle } from '../../random.ts';
import { LUCKY_DECK_MAX_CARDS } from '../designs.ts';
import { cueAt, thinnedCues } from './cues.ts';
import { tileGridFor } from './grid.ts';
import { cardPlanHead, winnerPlace } from './head.ts';
import { sequence } from './math.ts';
import { LUCKY_EASING, LUCKY_TIMING, paced } from './timing.ts';
import type { LuckyPlannerInput, LuckyPlanOf } from './types.ts';

const SEED_STREAM = 0x165667b1;

/** The last pass brings every tile home. */
export function tileShufflePasses(count: number, passes: number, seed: number): number[][] {
  // A single tile has nothing to swap with, so the shuffle takes no time and the pick starts at
  // enterMs.
  if (count < 2) return [];
  const random = mulberry32(seed ^ SEED_STREAM);
  const home = sequence(count, (tile) => tile);
  // Each shuffle starts from the home order and not from the pass before. Three passes mean two
  // random orders, then home.
  return sequence(passes, (pass) => (pass < passes - 1 ? seededShuffle(home, random) : home));
}

export function planCardsTiles(input: LuckyPlannerInput): LuckyPlanOf<'tiles'> | null {
  const count = Math.min(input.items.length, LUCKY_DECK_MAX_CARDS.tiles);
  const winnerSlot = winnerPlace(input, count);
  if (winnerSlot < 0) return null;
  const { enterMs, tiles: timing } = LUCKY_TIMING;
  const { flipMs, revealMs } = timing;
  const passes = tileShufflePasses(count, timing.shufflePasses, input.seed);
  const shufflePassMs = paced(timing.shufflePassMs, input.pace, timing.minShufflePassMs);
  const pickStartMs = enterMs + passes.length * shufflePassMs;
  const pickMs = paced(timing.pickMs, input.pace, timing.minPickMs);
  const flipStartMs = pickStartMs + pickMs;
  // For 12 tiles at full pace: pick at 300 + 3 * 600 = 2100, flip at 2700, landing at 3300. The
  // head adds up the same lengths, so both must change together.
  const landMs = flipStartMs + flipMs;
  return {
    kind: 'cards',
    design: 'tiles',
    ...cardPlanHead(input, {
      motion: { shuffle: pickStartMs - enterMs, pick: pickMs, flip: flipMs },
      revealMs,
      readable: 'landed',
      cues: [
        ...thinnedCues(
          'riffle',
          sequence(passes.length, (pass) => enterMs + pass * shufflePassMs),
        ),
        cueAt('deal', pickStartMs, 0.5),
        cueAt('flip', flipStartMs, 1),
        cueAt('land', landMs, 1),
      ],
    }),
    tiles: {
      grid: tileGridFor(count),
      winnerSlot,
      passes,
      shuffleStartMs: enterMs,
      shufflePassMs,
      shuffleEasing: LUCKY_EASING.shuffle,
      pickStartMs,
      pickMs,
      flipStartMs,
      flipMs,
      revealStartMs: landMs,
      revealMs,
    },
  };
}
