// @vitest-environment happy-dom
import { focusManager, useQuery } from '@tanstack/react-query';
import { act } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import { fail, ok } from '#shared/result.ts';
import { keptFresh, stableQuery } from './query.ts';
import { queryClient } from './query-client.ts';

/**
 * Runs inside `act` so that React has rendered the results before the next check; the async form
 * also lets promises settle between timers.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  // The focus manager is shared by the whole module. Undefined gives it back to the document's
  // real visibility.
  focusManager.setFocused(undefined);
  vi.useRealTimers();
});

test('a record is read every 20 s, however often it is edited, and when a hidden window shows again', async () => {
  const ask = vi.fn(async () => ok('stored'));
  const options = stableQuery(['record'], ask);
  renderPageHook(() => useQuery({ ...options, ...keptFresh }));
  await pass(1000);
  ask.mockClear();
  for (let edit = 0; edit < 12; edit++) {
    queryClient.setQueryData(options.queryKey, `edit ${edit}`);
    await pass(5000);
  }
  // Twelve edits, 5 s apart, span 60 s. Each edit restarts the timer, but it aims at the same 20 s
  // mark, so three reads fall due.
  expect(ask).toHaveBeenCalledTimes(3);

  focusManager.setFocused(false);
  await pass(600_000);
  expect(ask).toHaveBeenCalledTimes(3);
  focusManager.setFocused(true);
  await pass(100);
  expect(ask).toHaveBeenCalledTimes(4);
});

test('the error of a record that could not be read stays on show', async () => {
  const ask = vi.fn(async () => fail('FORBIDDEN', ''));
  const { result } = renderPageHook(() => useQuery({ ...stableQuery(['record'], ask), ...keptFresh }));
  await pass(10_000);
  // Counted after 10 s instead of assumed to be one, since failed attempts may be repeated before
  // the error shows.
  const asked = ask.mock.calls.length;
  await pass(600_000);
  expect([result.current.status, ask.mock.calls.length]).toEqual(['error', asked]);
});
