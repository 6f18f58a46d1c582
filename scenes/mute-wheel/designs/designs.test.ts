/*
 * Checks that every design's precomputed outcome agrees with the spin's winner, without rendering
 * anything. The same 312 spins, 78 pairs of size and winner with four seeds each, run through the
 * geometry, strip and card functions. A last table pins how many slices, bubbles or cards a given
 * number of segments becomes.
 */
import { expect, test } from 'vitest';
import { mod, sequence } from '#shared/lucky/plan/math.ts';
import { sampleSpin } from '../testing/sample-spin.ts';
import { fanDeal, pickDeal, tilesDeal } from './deals.ts';
import { buildMuteTrack, WIN_AT } from './draws.ts';
import { orbitGeometry, ptGeometry, wheelGeometry } from './geometry.ts';

/** Every winner of every wheel size, with seeds from both ends of their range. */
const SPINS = sequence(12, (index) => index + 1).flatMap((count) =>
  sequence(count, (winner) =>
    [0, 7, 123_456_789, 2 ** 31 - 1].map((seed) => sampleSpin(count, { winner, seed })),
  ).flat(),
);

/**
 * Gives the positions that equal their predecessor: [2, 2, 1] yields [1]. Position 0 is compared
 * with undefined and so never counts.
 */
const repeatsAt = (list: number[]) => list.flatMap((item, index) => (item === list[index - 1] ? index : []));

test.each([wheelGeometry, ptGeometry])('%o stops with the pointer well inside the winner', (geometry) => {
  for (const spin of SPINS) {
    const { final, slice, visualWinner } = geometry(spin);
    // Undoes the turn to find what is at the top, in slices. With slices of 45 degrees, winner 2
    // and an offset of 9, final is 2056.5 and this gives 2.3, which is 0.2 from the middle at 2.5.
    const underPointer = mod(-final, 360) / slice;
    expect(Math.abs(underPointer - visualWinner - 0.5)).toBeLessThanOrEqual(0.3);
    expect(visualWinner % spin.segments.length).toBe(spin.winner);
  }
});

test('strips, orbit and cards all end on the winner', () => {
  for (const spin of SPINS) {
    const { count, start, steps } = orbitGeometry(spin);
    const [pick, tiles, fan] = [pickDeal(spin), tilesDeal(spin), fanDeal(spin)];
    // An empty path falls back to index -1, which yields undefined and fails the comparison
    // instead of passing unnoticed.
    const ends = [
      buildMuteTrack(spin)[WIN_AT],
      ((start + steps) % count) % spin.segments.length,
      pick.faces[pick.mid],
      tiles.order[tiles.path.at(-1) ?? -1],
      fan.order[fan.path.at(-1) ?? -1],
    ];
    expect(new Set(ends)).toEqual(new Set([spin.winner]));
  }
});

test('neither a strip nor the glow stays on a segment, and only the middle card wins', () => {
  // A single segment has nothing to alternate with, so repeats are unavoidable there.
  for (const spin of SPINS.filter(({ segments }) => segments.length > 1)) {
    // The winner is put into its cell whatever the cell before holds, so a repeat is allowed at
    // that one position.
    expect(repeatsAt(buildMuteTrack(spin)).filter((cell) => cell !== WIN_AT)).toEqual([]);
    expect(repeatsAt(tilesDeal(spin).path)).toEqual([]);
    expect(pickDeal(spin).faces.filter((face) => face === spin.winner)).toHaveLength(1);
  }
});

test.each([
  { segments: 2, classic: 4, prime: 6, bubbles: 4, picked: 3, hand: 4 },
  { segments: 4, classic: 4, prime: 12, bubbles: 8, picked: 4, hand: 4 },
  { segments: 5, classic: 5, prime: 10, bubbles: 5, picked: 5, hand: 5 },
  { segments: 9, classic: 9, prime: 9, bubbles: 9, picked: 5, hand: 7 },
])('what $segments segments are drawn as', (wanted) => {
  const spin = sampleSpin(wanted.segments);
  expect({
    segments: wanted.segments,
    classic: wheelGeometry(spin).count,
    prime: ptGeometry(spin).count,
    bubbles: orbitGeometry(spin).count,
    picked: pickDeal(spin).faces.length,
    hand: fanDeal(spin).order.length,
  }).toEqual(wanted);
});
