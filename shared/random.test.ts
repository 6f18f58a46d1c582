import { expect, test } from 'vitest';
import { mulberry32, seededShuffle } from './random.ts';

test('seeds are read as unsigned 32-bit numbers, and 0 as 1', () => {
  for (const seed of [0, 1, 2 ** 32 + 1]) expect(mulberry32(seed)()).toBe(0.6270739405881613);
  expect(mulberry32(-1)()).toBe(mulberry32(0xffffffff)());
});

test('a shuffle swaps from the end, leaves its list alone and takes no spare draw', () => {
  const list = ['a', 'b', 'c', 'd'];
  const draws = [0, 0.99, 0.4, 0.5];
  const random = () => draws.shift() ?? Number.NaN;
  expect(seededShuffle(list, random)).toEqual(['b', 'd', 'c', 'a']);
  expect(seededShuffle(['a'], random)).toEqual(['a']);
  expect(list).toEqual(['a', 'b', 'c', 'd']);
  expect(draws).toEqual([0.5]);
});
