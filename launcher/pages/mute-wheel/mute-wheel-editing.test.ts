import { expect, test } from 'vitest';
import { formatOdds, moveItem, segmentOdds } from './mute-wheel-editing.ts';

test.each([
  [[1, 2], '33.3% 66.7%'],
  [[0, 5], '0% 100%'],
  [[0, -2], '0% 0%'],
  [[0.4, 99.6], '<1% 99.6%'],
])('the weights %j have the odds %s', (weights, odds) => {
  expect(
    segmentOdds(weights.map((weight) => ({ weight })))
      .map(formatOdds)
      .join(' '),
  ).toBe(odds);
});

test.each([
  [0, -1, 'abc'],
  [2, 1, 'abc'],
  [0, 1, 'bac'],
  [2, -1, 'acb'],
])('item %i moved by %i gives %s', (index, delta, order) => {
  expect(moveItem([...'abc'], index, delta).join('')).toBe(order);
});
