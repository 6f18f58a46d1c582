/*
 * Checks the ranking on six values with ties at 9 and at 7.
 */
import { expect, test } from 'vitest';
import { topStatsEntries } from './session-stats.ts';

test('the three most generous viewers are named; of equals, whoever was there first', () => {
  // Finn equals Dan, but three places are already taken, so he is passed over.
  const values = { ann: 5, ben: 9, cleo: 1, dan: 7, eve: 9, finn: 7 };
  const entries = Object.entries(values).map(
    ([nickname, value]) => [nickname, { nickname, value, avatar: null }] as const,
  );
  expect(topStatsEntries(new Map(entries)).map(({ nickname }) => nickname)).toEqual(['ben', 'eve', 'dan']);
});
