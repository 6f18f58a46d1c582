/*
 * Turns a spin into hands of segment indexes and, for tiles and fan, the path a highlight takes
 * over them. The winner's place is looked up after shuffling and the path is built to end there.
 * Each shuffle or walk draws with its own salt, so changing one leaves the others as they were.
 */
import { sequence } from '#shared/lucky/plan/math.ts';
import type { MuteWheelSpin } from '#shared/mute-wheel/frame.ts';
import { seededShuffle } from '#shared/random.ts';
import { hopPath, seeded } from './draws.ts';

export const PICK_GATHERS = 4;
export const TILE_HOPS = 18;
const MAX_HAND = 7;

const indexes = (length: number) => sequence(length, (index) => index);
const losers = ({ segments, winner }: MuteWheelSpin) =>
  indexes(segments.length).filter((index) => index !== winner);

/** `faces` has the segment of each place, `layers` the stacking order of each gather. */
export function pickDeal(spin: MuteWheelSpin) {
  const count = Math.min(5, Math.max(3, spin.segments.length));
  const mid = Math.floor(count / 2);
  const others = seededShuffle(losers(spin), seeded(spin, 10));
  // Losers repeat when there are too few: 2 segments make 3 cards, with the same loser on both
  // sides. A lone segment has no losers, so the index is NaN and the winner fills every place.
  const sides = sequence(count - 1, (index) => others[index % others.length] ?? spin.winner);
  return {
    mid,
    faces: [...sides.slice(0, mid), spin.winner, ...sides.slice(mid)],
    layers: sequence(PICK_GATHERS, (gather) => seededShuffle(indexes(count), seeded(spin, 20 + gather))),
  };
}

export function tilesDeal(spin: MuteWheelSpin) {
  const order = seededShuffle(indexes(spin.segments.length), seeded(spin, 5));
  const winPos = order.indexOf(spin.winner);
  return { order, winPos, path: hopPath(seeded(spin, 6), order.length, winPos, TILE_HOPS) };
}

/** To and fro for at least three hands' length, ending on `end`. */
function sweep(count: number, end: number): number[] {
  // Four cards give a period of 6 and the places 0 1 2 3 2 1. To end on 2, steps goes from 12 to
  // 14. A count of 1 would make the period 0 and the loop endless; fanDeal passes three or more.
  const period = 2 * (count - 1);
  const cardAt = (step: number) => Math.min(step % period, period - (step % period));
  let steps = 3 * count;
  while (cardAt(steps) !== end) steps++;
  return sequence(steps + 1, cardAt);
}

export function fanDeal(spin: MuteWheelSpin) {
  let hand = indexes(spin.segments.length);
  if (hand.length > MAX_HAND)
    hand = [spin.winner, ...seededShuffle(losers(spin), seeded(spin, 7)).slice(0, MAX_HAND - 1)];
  // Doubling keeps the segments evenly represented: one or two of them become four cards. The
  // winner is then there more than once, and indexOf settles on its first copy.
  while (hand.length < 3) hand = [...hand, ...hand];
  const order = seededShuffle(hand, seeded(spin, 8));
  const winPos = order.indexOf(spin.winner);
  return { order, winPos, path: sweep(order.length, winPos) };
}
