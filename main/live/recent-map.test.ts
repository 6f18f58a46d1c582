/*
 * Moves a RecentMap's clock back and checks when both entries expire.
 */
import { expect, test } from 'vitest';
import { RecentMap } from './recent-map.ts';

test('a clock that is set back neither forgets anything early nor keeps it for long', () => {
  const map = new RecentMap<string>(100, 10);
  map.set('before', 'a', 5000);
  map.set('after', 'b', 1000);
  map.prune(1050);
  // 'after' is 101 old but stays: pruning stops at 'before', re-aged to 1050.
  map.prune(1101);
  expect([map.has('before'), map.has('after')]).toEqual([true, true]);
  map.prune(1151);
  expect([map.has('before'), map.has('after')]).toEqual([false, false]);
});
