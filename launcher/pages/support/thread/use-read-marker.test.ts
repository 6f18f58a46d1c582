// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { markStale } from '#launcher/data/query.ts';
import { ticketKeys } from '#launcher/data/query-keys.ts';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import { ok } from '#shared/result.ts';
import { useReadMarker } from './use-read-marker.ts';

test('replies are marked read only while the window has the focus, and keep their marker', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  // Runs the timers inside act, so the state updates they cause are applied before the next check.
  const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
  const hasFocus = vi.spyOn(document, 'hasFocus').mockReturnValue(false);
  let unread = 2;
  const markTicketRead = vi.fn(async () => {
    unread = 0;
    return ok({ success: true as const });
  });
  // Reads the variable at each call, so a poll after the marking reports 0.
  const getTicketUnread = async () => ok({ total: unread, unread: { gulls: unread } });
  const { result } = renderPageHook(() => useReadMarker('gulls', 2), {
    api: { markTicketRead, getTicketUnread },
  });
  await pass(5000);
  expect(markTicketRead).not.toHaveBeenCalled();

  hasFocus.mockReturnValue(true);
  // The changed spy alone notifies nobody; the event makes the hook look at the focus again.
  act(() => void dispatchEvent(new Event('focus')));
  await pass(100);
  expect([unread, result.current]).toEqual([0, 2]);

  // So soon after the last mark, the next one waits instead of being lost.
  unread = 1;
  // The new poll arrives about 100 ms after the mark, within the gap of 1500 ms. The marker drops
  // from 2 to 1 at once, while the second marking waits for the rest of the gap.
  markStale(ticketKeys.unread);
  await pass(100);
  expect([unread, result.current]).toEqual([1, 1]);
  await pass(5000);
  expect([unread, result.current, markTicketRead.mock.calls.length]).toEqual([0, 1, 2]);
});
