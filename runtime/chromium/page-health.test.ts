/*
 * Runs watchHealth on a virtual clock against a fake session whose answers the test can hold back.
 * `answer` settles the latest question, and `said` keeps the reports in order.
 */
import { expect, test } from 'vitest';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { watchHealth } from './page-health.ts';

test('a page counts as hung after a while without an answer, until it answers or its process ends', async () => {
  const clock = virtualClock();
  const said: string[] = [];
  let answer = () => {};
  let isBusy = false;
  let isLoading = false;
  const session = {
    send: () =>
      new Promise<never>((resolve) => {
        answer = () => resolve(undefined as never);
        if (!isBusy) answer();
      }),
  };
  const page = {
    session,
    isLoading: () => isLoading,
    unresponsive: () => said.push('unresponsive'),
    responsive: () => said.push('responsive'),
  };
  const health = watchHealth(page, clock);

  await clock.advance(60_000);
  isBusy = true;
  isLoading = true;
  await clock.advance(60_000);
  isLoading = false;
  // While the page loaded, nothing was asked. The first question is thus at most 10 s old here,
  // within the 15 s of patience, however long the silence before.
  await clock.advance(10_000);
  expect(said).toEqual([]);
  await clock.advance(60_000);
  expect(said).toEqual(['unresponsive']);
  answer();
  await clock.advance(0);
  expect(said).toEqual(['unresponsive', 'responsive']);

  await clock.advance(60_000);
  expect(health.isHung()).toBe(true);
  health.reset();
  // This late answer belongs to the round before the reset, so it adds no second "responsive".
  answer();
  await clock.advance(0);
  expect(health.isHung()).toBe(false);
  expect(said).toEqual(['unresponsive', 'responsive', 'unresponsive']);
});
