/*
 * Checks the split of 11 voices by rows: 5 rows with a wide current voice have 9 places, so 8
 * voices and the counter.
 */
import { expect, test } from 'vitest';
import { fitMixTiles } from './fit-mix-tiles.ts';

test.each([
  [6, true, 11, true],
  [5, true, 8, true],
  [3, true, 4, true],
  [2, true, 2, true],
  [1, true, 1, false],
  [6, false, 11, false],
  [5, false, 9, false],
])('%i rows, with the current voice %s, show %i of 11', (rows, hasCurrent, shown, isWide) => {
  expect(fitMixTiles(11, hasCurrent, rows)).toEqual({ shown, isWide });
});
