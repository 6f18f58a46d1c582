// @vitest-environment happy-dom
import { act, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { cachedBanner, useBannerOverlayOfflineGame } from '#launcher/data/banner-overlay.ts';
import { useRotateBannerOverlaySecret } from '#launcher/data/banner-writes.ts';
import { useLiveStatus } from '#launcher/data/live.ts';
import { deferred } from '#launcher/testing/deferred.ts';
import { done, liveStatus, partial } from '#launcher/testing/fixtures.ts';
import type { ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import type { BannerOverlay } from '#shared/banner/banner-overlay.ts';
import { buildClassicBannerOverlayState } from '#shared/banner/banner-state.ts';
import type { Api } from '#shared/channels/table.ts';
import { fail, ok } from '#shared/result.ts';
import { useBannerOverlayControls } from './use-banner-controls.ts';

/** The page of Mire, while Isles is the chosen game. */
async function open(stubs: ApiStubs = {}) {
  // Plays the server's record. The stubs write to this object, so a test can read from it what was
  // really saved, or change it behind the hook's back.
  const overlay: BannerOverlay = { id: 'banner', activeGameId: 'isles', styleConfig: null };
  // Applies a change to the record and answers with a copy, so that a later write to the record
  // doesn't alter the fields of an answer already given.
  const answer = (change = {}) => ({ bannerOverlay: { ...Object.assign(overlay, change) } });
  const copyText = vi.fn(async () => done);
  const showActionError = vi.fn();
  // Made once, outside the rendered callback, so the hook gets the same objects on each render.
  const options: Parameters<typeof useBannerOverlayControls>[0] = {
    game: partial({ id: 'mire' }),
    mappings: [{ id: 'new', gameId: 'mire', trigger: 'follower', enabled: true }],
    commands: [],
    allGifts: [],
    showActionError,
    onOpenBannerOverlay: vi.fn(),
  };
  const state = buildClassicBannerOverlayState({ gameId: 'mire', mappings: [], commands: [], gifts: [] });
  // A mock with a reference of its own, so that tests can delay or fail single reads after
  // opening.
  const getBannerOverlay = vi.fn<Api['getBannerOverlay']>(async () =>
    ok({ ...answer(), obsUrl: 'old-link' }),
  );
  const { result } = renderPageHook(
    () => {
      useBannerOverlayOfflineGame('isles', true);
      return {
        ...useBannerOverlayControls(options),
        rotate: useRotateBannerOverlaySecret().mutateAsync,
        live: useLiveStatus().data,
      };
    },
    {
      api: {
        getBannerOverlay,
        getBannerOverlayGameState: async () => ok({ state }),
        // Starting from "isles", the record shows whether a copy changed the active game.
        setBannerOverlayActiveGame: async ({ gameId }) => ok(answer({ activeGameId: gameId })),
        // Replaces the stored style as a whole. Whatever the hook leaves out of its write is lost,
        // which lets the tests see if it kept the rest.
        updateBannerOverlayStyle: async ({ style }) => ok(answer({ styleConfig: style })),
        // Reads go on answering "old-link" after this, which tells a late read apart from the new
        // link.
        rotateBannerOverlaySecret: async () => ok({ ...answer(), url: 'new-link' }),
        getLiveStatus: async () => ok(liveStatus({ state: 'disconnected' })),
        copyText,
        ...stubs,
      },
    },
  );
  // A copy depends on the live status as well as the banner, so both must be in before a test
  // acts.
  await waitFor(() => expect(result.current.bannerOverlayId && result.current.live).toBeTruthy());
  // Presses copy and waits for the given outcome, so the checks after it see a finished attempt.
  async function copy(outcome: string) {
    act(result.current.handleCopyBannerOverlayUrl);
    await waitFor(() => expect(result.current.bannerOverlayCopyStatus).toBe(outcome));
  }
  return { result, overlay, copy, copyText, showActionError, getBannerOverlay };
}

test.each([
  ['disconnected', 'mire'],
  ['connected', 'isles'],
] as const)('a copy while %s leaves the banner on %s', async (state, gameId) => {
  const { overlay, copy, copyText } = await open({ getLiveStatus: async () => ok(liveStatus({ state })) });
  await copy('copied');
  expect(copyText).toHaveBeenCalledWith('old-link');
  // The record and the cached answer have to agree. Disconnected, both move from "isles" to
  // "mire"; connected, both stay.
  expect([overlay.activeGameId, cachedBanner()?.bannerOverlay.activeGameId]).toEqual([gameId, gameId]);
});

test('nothing is copied when the game could not be set', async () => {
  const { copy, copyText, showActionError } = await open({
    setBannerOverlayActiveGame: async () => fail('FORBIDDEN', 'Not now.'),
  });
  await copy('error');
  expect(showActionError).toHaveBeenCalledWith('Not now.');
  // Shows the order of the two steps: the game is set first, and a refusal ends the attempt before
  // the clipboard is touched.
  expect(copyText).not.toHaveBeenCalled();
});

test('a pressed layout keeps a look from another computer, and is also saved while nothing can be read', async () => {
  const { result, overlay, getBannerOverlay } = await open();
  const saved = (look: object) => waitFor(() => expect(overlay.styleConfig?.v2).toMatchObject(look));
  // Written to the record after the hook's first read. As a save replaces the whole style, "fire"
  // can survive the next one only if the hook reads again before it writes.
  overlay.styleConfig = partial({ v2: { backgroundPreset: 'fire' } });
  act(() => result.current.v2.setLayout('vertical'));
  await saved({ layout: 'vertical', backgroundPreset: 'fire' });

  // The first save has to be over, or the failing reads below could hit it instead of the second.
  await waitFor(() => expect(result.current.stylePending).toBe(false));
  // From here every read fails, so the kept "fire" must come from what the hook already knew.
  getBannerOverlay.mockResolvedValue(fail('NETWORK_ERROR', 'down'));
  act(() => result.current.v2.setLayout('carousel'));
  await saved({ layout: 'carousel', backgroundPreset: 'fire' });
});

test('a layout is saved without a stored look, and the read after it never brings a replaced link back', async () => {
  const { result, overlay, getBannerOverlay } = await open();
  expect(result.current.v2.previewItems).toMatchObject([{ id: 'new' }]);
  const oldRead = deferred<void>();
  const read = (obsUrl: string) => ok({ bannerOverlay: overlay, obsUrl });
  // The next read answers at once, the one after it waits for `oldRead`, and later ones never
  // settle, so none of those can bring in a link and blur the result.
  getBannerOverlay.mockResolvedValueOnce(read('old-link'));
  getBannerOverlay.mockImplementationOnce(() => oldRead.promise.then(() => read('old-link')));
  getBannerOverlay.mockImplementation(() => new Promise(() => {}));
  act(() => result.current.v2.setLayout('vertical'));
  // The read from opening is the first of the three, so by now the held one is under way.
  await waitFor(() => expect(getBannerOverlay).toHaveBeenCalledTimes(3));
  // The pressed layout lands in `v2`, while the outer `layout` is "carousel".
  expect(overlay.styleConfig).toMatchObject({ layout: 'carousel', v2: { layout: 'vertical' } });

  // The link is replaced while the held read is still open. That read then arrives with "old-link"
  // and must lose to the newer one.
  await act(() => result.current.rotate('banner'));
  await act(async () => oldRead.resolve());
  expect(cachedBanner()?.obsUrl).toBe('new-link');
});
