import { expect, test } from 'vitest';
import { elapsedShare, minutesLeft } from './maintenance-window.tsx';

const at = (minutes: number) => new Date(minutes * 60_000);

test.each([
  [60, 30, 50, 30],
  [60, 0.5, 2, 60],
  [60, 59.9, 98, 1],
  [60, 75, 98, 1],
  [0, 10, 0, 1],
])('of %d minutes, %d have passed: %d %, %d left', (length, passed, share, left) => {
  expect(elapsedShare({ startedAt: at(0), until: at(length), now: at(passed) })).toBe(share);
  expect(minutesLeft(at(length), at(passed))).toBe(left);
});
