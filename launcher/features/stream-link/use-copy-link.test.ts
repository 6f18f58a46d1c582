// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import { ok } from '#shared/result.ts';
import { copyGuideHidden } from './preferences.ts';
import { useCopyLink } from './use-copy-link.ts';

// The status falls back to idle on a timer, which the first test moves forward by hand.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const LINK = 'https://stream.example/o/secret';
const refuse = () => Promise.reject(new Error('Offline'));

/**
 * The flag lives in the module and outlasts a test, so it is set here before each render.
 */
function setUp(options: Omit<Parameters<typeof useCopyLink>[0], 'area'>, isHidden = false) {
  copyGuideHidden.mute.set(isHidden);
  const copyText = vi.fn(async () => ok({ success: true as const }));
  const { result } = renderPageHook(() => useCopyLink({ area: 'mute', ...options }), { api: { copyText } });
  return { link: result, copyText };
}

// Each row gives the options, whether the guide is switched off, and the status and guide
// expected. Only the last row passes `onFailure`, which makes `copyAndGuide` return before it
// opens the guide; without it, a missing link opens the guide with the error.
test.each([
  ['a copy', { getLink: () => LINK }, false, 'copied', { outcome: 'copied' }],
  ['a copy with the guide switched off', { getLink: () => LINK }, true, 'copied', null],
  ['no link', { getLink: () => null }, false, 'error', { outcome: 'error' }],
  ['a failure that the page reports', { getLink: refuse, onFailure: vi.fn() }, false, 'error', null],
])('%s', async (_, options, isHidden, status, guide) => {
  const { link } = setUp(options, isHidden);
  await act(link.current.copyAndGuide);
  expect(link.current).toMatchObject({ status, guide });
  await act(() => vi.advanceTimersByTimeAsync(1800));
  // The button's status has faded by now, but the guide keeps its outcome.
  expect(link.current).toMatchObject({ status: 'idle', guide });
  expect(localStorage.getItem('kvr:copyGuide:mute')).toBe(isHidden ? 'hidden' : null);
});

test('two presses create and copy the link once', async () => {
  const getLink = vi.fn(async () => LINK);
  const { link, copyText } = setUp({ getLink });
  // The first call sets `running.current` before it yields, so the second gets the same promise.
  await act(() => Promise.all([link.current.copy(), link.current.copy()]));
  expect(getLink).toHaveBeenCalledOnce();
  expect(copyText).toHaveBeenCalledExactlyOnceWith(LINK);
});
