/*
 * Checks how much of a label is left on slices of various widths when the odds chip must fit too;
 * the chip is expected in all these cases.
 */
import { expect, test } from 'vitest';
import { sliceLettering } from './wheel-art.ts';

test.each([
  ['Low gravity', 24, 'Low gravity'],
  ['Rain of sheep', 30, 'Rain of sheep'],
  ['Strike with lightning', 360, 'Strike with lightning'],
  ['Strike with lightning', 18, 'Strike with light…'],
  ['Fog', 15, 'Fog'],
  ['Tornado', 15, 'Tornado'],
])('with its odds, "%s" on a slice of %i degrees reads "%s"', (text, sweepDeg, shown) => {
  expect(sliceLettering(text, '11%', sweepDeg, 'Lilita One')).toMatchObject({
    label: { text: shown },
    odds: { text: '11%' },
  });
});
