// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { partial } from '#launcher/testing/fixtures.ts';
import type { Api } from '#launcher/testing/render-page.tsx';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import type { BannerOverlay } from '#shared/banner/banner-overlay.ts';
import { ok } from '#shared/result.ts';
import { useBannerOverlayOfflineGame } from './banner-overlay.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

// The stored banner shows "reef" while the launcher opens with "isles", so a hook that merely
// compared the two would send something at once.
test('only a choice between streams moves the banner, not what stands when the application opens', async () => {
  const answer = (activeGameId: string) =>
    ok({ bannerOverlay: partial<BannerOverlay>({ id: 'banner', activeGameId }), obsUrl: null });
  const setBannerOverlayActiveGame = vi.fn<Api['setBannerOverlayActiveGame']>(async ({ gameId }) =>
    answer(gameId),
  );
  const { rerender } = renderPageHook(
    ({ gameId, isOffline }) => useBannerOverlayOfflineGame(gameId, isOffline),
    {
      api: { getBannerOverlay: async () => answer('reef'), setBannerOverlayActiveGame },
      initialProps: { gameId: 'isles', isOffline: false },
    },
  );
  // Returns every game sent since the start, not just this turn's: an unchanged list means that
  // nothing was sent.
  async function turn(gameId: string, isOffline = true): Promise<string[]> {
    rerender({ gameId, isOffline });
    await act(() => vi.advanceTimersByTimeAsync(10));
    return setBannerOverlayActiveGame.mock.calls.map(([sent]) => sent.gameId);
  }
  // Going offline with the game from the first render is no choice, although the banner shows
  // another.
  expect(await turn('isles')).toEqual([]);
  // The banner may have been moved since it was read, so a choice is sent whatever it showed then.
  expect(await turn('reef')).toEqual(['reef']);
  // While online, the game is only noted as known. Going offline with the same one therefore sends
  // nothing, and "reef" stays the last entry.
  await turn('isles', false);
  expect(await turn('isles')).toEqual(['reef']);
  // "mire" differs from the "isles" noted while online, so it counts as a choice.
  expect(await turn('mire')).toEqual(['reef', 'mire']);
});
