// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { formatDuration, useElapsed } from './running-clock.ts';

afterEach(() => vi.useRealTimers());

// Negative time reads as zero, and fractions of a second are dropped: 309,999 ms is 309 s, so
// 5:09. Hours appear from 3,600 s on, and the minutes are then padded.
test.each([
  [-5000, '0:00'],
  [309_999, '5:09'],
  [3_599_999, '59:59'],
  [3_909_000, '1:05:09'],
])('%i ms read %s', (ms, text) => expect(formatDuration(ms)).toBe(text));

test('clocks that appeared at different moments change together', () => {
  // The start lies 200 ms back, so the first clock ticks at 10,800, 11,800 and so on. The second
  // appears at 10,900 and must wait 900 ms, not a full second, to fall in step. At 14,900 both
  // last ticked at 14,800, which is 5 s.
  vi.useFakeTimers({ now: 10_000 });
  const first = renderHook(() => useElapsed(9_800));
  act(() => vi.advanceTimersByTime(900));
  const second = renderHook(() => useElapsed(9_800));
  act(() => vi.advanceTimersByTime(4_000));
  expect([first.result.current, second.result.current]).toEqual(['0:05', '0:05']);
});
