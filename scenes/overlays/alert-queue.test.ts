// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { followerAlertsToQueue, useFollowerAlertQueue } from './alert-queue.ts';

beforeEach(() => {
  vi.useFakeTimers();
});
// Unmounting comes first, so that the hook clears its timers while the fake clock that made them
// is still in place.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

/**
 * Like a feed that remembers five alerts: at seq 9, `recent` holds 5 to 9.
 */
const stateAt = (seq: number, stream = 'a') => ({
  stream,
  seq,
  recent: Array.from({ length: seq }, (_, index) => ({
    seq: index + 1,
    viewer: { name: 'Mia', avatar: null },
  })).slice(-5),
  visible: true,
});

// The mark stands at 7 in stream "a". Seq 9 of that stream yields what lies above 7. Stream "b" at
// 4 counts from 3, so its older alerts are passed over. A late seq 2 yields nothing and leaves the
// mark at 7, or alerts already taken would come again.
test.each([
  ['new alerts of the same stream', 'a', stateAt(9), [8, 9], 9],
  ['only the newest of a new stream', 'a', stateAt(4, 'b'), [4], 4],
  ['nothing of a late state', 'a', stateAt(2), [], 7],
  ['all of a count that began again without a stream', '', stateAt(2, ''), [1, 2], 2],
])('after seven alerts it takes %s', (_, stream, state, taken, queued) => {
  const { alerts, mark } = followerAlertsToQueue({ stream, queued: 7 }, state);
  expect([alerts.map(({ seq }) => seq), mark.queued]).toEqual([taken, queued]);
});

/**
 * Left out, `skipExisting` reaches the hook as undefined and takes its default, true.
 */
function renderQueue(first: number, skipExisting?: boolean) {
  const shown: number[] = [];
  const hook = renderHook(
    (state) => useFollowerAlertQueue(state, 5, { skipExisting, onShow: ({ seq }) => shown.push(seq) }),
    { initialProps: stateAt(first) },
  );
  return { ...hook, shown };
}

/**
 * `act` applies the state updates that the timers cause before the next expectation reads them.
 */
const wait = (ms: number) => act(() => void vi.advanceTimersByTime(ms));

test('an alert stands for its time, leaves, and the next one follows', () => {
  const { result, rerender, shown } = renderQueue(2, false);
  wait(4999);
  // Another alert joins the queue 1 ms before the end. The current one stays the same object, so
  // its timers aren't restarted and the next millisecond still completes its 5000.
  rerender(stateAt(3));
  expect(result.current).toMatchObject({ current: { seq: 1 }, isLeaving: false });
  wait(1);
  expect(result.current).toMatchObject({ current: { seq: 1 }, isLeaving: true });
  wait(450);
  expect(result.current).toMatchObject({ current: { seq: 2 }, isLeaving: false });
  expect(shown).toEqual([1, 2]);
});

test('it starts quiet, and of a burst the oldest waiting alerts are dropped', () => {
  const { result, rerender, shown } = renderQueue(7);
  expect(result.current.current).toBeUndefined();
  // Alert 8 is on screen at once and keeps its place. Behind it 9 to 33 arrive, 25 in all, of
  // which the last 20 stay: 14 to 33.
  for (let seq = 8; seq <= 33; seq++) rerender(stateAt(seq));
  // One full turn is 5000 ms of display and 450 ms of leaving.
  while (result.current.current) wait(5450);
  expect(shown).toEqual([8, ...Array.from({ length: 20 }, (_, index) => index + 14)]);
});
