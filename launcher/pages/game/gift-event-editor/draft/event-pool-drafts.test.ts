/*
 * Checks how pool weights turn into whole percentages, how the pick is held below the number of
 * events, and how a pool drives the rule's own command.
 */
import { expect, test } from 'vitest';
import type { DraftPool } from './event-pool-drafts.ts';
import { buildEventPool, eventPoolChances, poolPatch } from './event-pool-drafts.ts';

const pool = (weights: number[], pick = 1): DraftPool => ({
  pick,
  weighted: true,
  events: weights.map((weight, index) => ({ commandId: `c${index}`, params: { n: String(index) }, weight })),
});

// Weights 1 and 2 give 33.3 and 66.7; the floors add up to 99, so the larger remainder gets the
// missing point: 33 and 67.
test.each([
  [
    [1, 1, 1],
    [34, 33, 33],
  ],
  [
    [1, 2],
    [33, 67],
  ],
  [
    [10, 10, 20],
    [25, 25, 50],
  ],
  [
    [0, 150, Number.NaN],
    [1, 90, 9],
  ],
  [[], []],
])('the weights %o are chances of %o percent', (weights, chances) => {
  const events = pool(weights).events.map(({ commandId, weight }) => ({
    commandId,
    commandParams: null,
    weight,
  }));
  expect(eventPoolChances({ pick: 1, weighted: true, events })).toEqual(chances);
});

// The pick is bounded by the events kept: 30 are cut to 25, so at most 24 are drawn.
test.each([
  [30, 30, 25, 24],
  [4, 2.6, 4, 3],
  [3, Number.NaN, 3, 1],
])('of %i events with pick %d, %i are kept and %i drawn', (events, pick, kept, drawn) => {
  const built = buildEventPool(pool(Array(events).fill(10), pick), []);
  expect([built?.events.length, built?.pick]).toEqual([kept, drawn]);
});

test('one event is no random choice, and the first is the rule’s own', () => {
  expect(buildEventPool(pool([10]), [])).toBeNull();
  expect(poolPatch(pool([10, 10], 9))).toMatchObject({
    pool: { pick: 1 },
    commandId: 'c0',
    commandParams: { n: '0' },
  });
  expect(poolPatch(pool([]))).toMatchObject({ commandId: null, commandParams: {} });
  // Without a pool the patch has no command keys, so merging it leaves the draft's command alone.
  expect(poolPatch(null)).toEqual({ pool: null });
});
