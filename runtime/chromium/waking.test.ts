/*
 * Lets the clock's reading run ahead of its timers, as a sleeping machine does, and counts the
 * wakings.
 */
import { expect, test } from 'vitest';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { watchWaking } from './waking.ts';

test('the machine has slept when far more time went by than the timer saw', async () => {
  const timers = virtualClock();
  let slept = 0;
  let wakings = 0;
  watchWaking({ ...timers, now: () => timers.now() + slept }, () => {
    wakings += 1;
  });
  await timers.advance(60_000);
  expect(wakings).toBe(0);
  slept += 3_600_000;
  // Only the first look sees the extra hour; the following ones start from the new time.
  await timers.advance(60_000);
  expect(wakings).toBe(1);
});
