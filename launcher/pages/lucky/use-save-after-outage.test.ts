// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { partial } from '#launcher/testing/fixtures.ts';
import type { Api } from '#launcher/testing/render-page.tsx';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import { fail, ok } from '#shared/result.ts';
import { useSaveAfterOutage } from './use-save-after-outage.ts';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test('a failed save is repeated once the service answers, and only once while it keeps failing', async () => {
  let isOffline = false;
  const getAppStatus: Api['getAppStatus'] = async () =>
    isOffline ? fail('NETWORK_ERROR', 'Offline') : ok(partial({}));
  const flush = vi.fn(async () => false);
  const { rerender } = renderPageHook(useSaveAfterOutage, {
    initialProps: { status: 'saved', flush },
    api: { getAppStatus },
  });
  async function savesInAMinute(status: 'saved' | 'error') {
    flush.mockClear();
    rerender({ status, flush });
    await act(() => vi.advanceTimersByTimeAsync(61_000));
    return flush.mock.calls.length;
  }
  expect(await savesInAMinute('saved')).toBe(0);
  isOffline = true;
  expect(await savesInAMinute('error')).toBe(0);
  isOffline = false;
  expect(await savesInAMinute('error')).toBe(1);
  expect(await savesInAMinute('error')).toBe(0);
  await savesInAMinute('saved');
  expect(await savesInAMinute('error')).toBe(1);
});
