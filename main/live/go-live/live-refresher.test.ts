import { expect, test } from 'vitest';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { settled, virtualClock } from '#shared/testing/virtual-clock.ts';
import type { LiveScope } from './live-refresher.ts';
import { createLiveRefresher } from './live-refresher.ts';

function refresher() {
  const clock = virtualClock(0);
  const asked: { scope: LiveScope; answer: (result: ApiResult<string>) => Promise<void> }[] = [];
  const applied: string[] = [];
  const live: { scope: LiveScope | null } = { scope: { sessionId: 'session-1', gameId: 'a' } };
  const list = createLiveRefresher<string>({
    scope: () => live.scope,
    load: (scope) =>
      new Promise((resolve) => {
        const answer = (result: ApiResult<string>) => {
          resolve(result);
          return settled();
        };
        asked.push({ scope, answer });
      }),
    apply: (data) => applied.push(data),
    clock,
  });
  return { ...list, clock, asked, applied, live };
}

test('an older answer never replaces a newer one', async () => {
  const { refresh, asked, applied } = refresher();
  refresh();
  refresh();
  await asked[1]?.answer(ok('new'));
  await asked[0]?.answer(ok('old'));
  expect(applied).toEqual(['new']);
});

test('after a game switch the new game is asked for; after the end nothing is', async () => {
  const { refresh, asked, applied, live } = refresher();
  refresh();
  live.scope = { sessionId: 'session-1', gameId: 'b' };
  await asked[0]?.answer(ok('rules of a'));
  expect(asked[1]?.scope.gameId).toBe('b');
  live.scope = null;
  await asked[1]?.answer(ok('rules of b'));
  expect(applied).toEqual([]);
});

test('a failed read is repeated until it succeeds, a refusal is final', async () => {
  const { refresh, asked, applied, clock } = refresher();
  refresh();
  for (const wait of [250, 750, 15_000, 15_000]) {
    await asked.at(-1)?.answer(fail('NETWORK_ERROR', ''));
    const before = asked.length;
    await clock.advance(wait - 1);
    expect(asked).toHaveLength(before);
    await clock.advance(1);
    expect(asked).toHaveLength(before + 1);
  }
  await asked.at(-1)?.answer(ok('at last'));
  expect(applied).toEqual(['at last']);
  refresh();
  await asked.at(-1)?.answer(fail('FORBIDDEN', ''));
  await clock.advance(60_000);
  expect(asked).toHaveLength(6);
});

test('an edit that answers with the whole list counts unless another one was made meanwhile', async () => {
  const { refresh, mark, take, asked, applied } = refresher();
  refresh();
  take(mark(), 'reordered');
  await asked[0]?.answer(ok('read before'));
  expect(applied).toEqual(['reordered']);
  const before = mark();
  refresh();
  take(before, 'reordered without the edit');
  expect(applied).toEqual(['reordered']);
  expect(asked).toHaveLength(3);
});
