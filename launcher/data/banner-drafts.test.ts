// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { partial } from '#launcher/testing/fixtures.ts';
import { stubApi } from '#launcher/testing/render-page.tsx';
import type { BannerOverlay } from '#shared/banner/banner-overlay.ts';
import { bannerStyleV2Of } from '#shared/banner/banner-style.ts';
import { ok } from '#shared/result.ts';
import { draftBannerStyle } from './banner-drafts.ts';
import { bannerOverlayOpts } from './banner-overlay.ts';
import type { StylePatch } from './banner-writes.ts';
import { queryClient } from './query-client.ts';
import { heldWrites, pass } from './saving/testing/held-writes.ts';

// The saves are debounced by 550 ms, which the tests step through instead of waiting.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('a look that is changed again while it is being saved is saved again', async () => {
  const overlay = partial<BannerOverlay>({ id: 'banner', styleConfig: null });
  const service = heldWrites<string>();
  stubApi({
    getBannerOverlay: async () => ok({ bannerOverlay: overlay, obsUrl: null }),
    async updateBannerOverlayStyle({ style }) {
      // The write stays under way until the test accepts it, which leaves time for another edit.
      await service.send(bannerStyleV2Of(style).primaryColor);
      return ok({ bannerOverlay: { ...overlay, styleConfig: style } });
    },
  });
  const paint = (primaryColor: string) =>
    draftBannerStyle({ bannerOverlayId: 'banner', patch: { primaryColor } });
  paint('#ff0000');
  // Longer than the debounce, so red is already being sent when blue is painted.
  await pass(1000);
  paint('#0000ff');
  // Once red is saved, only members that still equal what was sent leave the draft. The colour is
  // blue by now, so it stays and the second save finds it.
  await service.accept('#ff0000');
  await pass(1000);
  expect(service.sent).toEqual(['#ff0000', '#0000ff']);
  await service.accept('#0000ff');
});

test('a look that is edited as the window closes is saved in order, without waiting for a read', async () => {
  const overlay = partial<BannerOverlay>({ id: 'banner', styleConfig: { v2: { fontFamily: 'Bangers' } } });
  const saved: unknown[] = [];
  stubApi({
    // This read never answers, so a save gets through only by falling back on the cached look.
    getBannerOverlay: () => new Promise(() => {}),
    async updateBannerOverlayStyle({ style }) {
      saved.push(style.v2);
      return ok({ bannerOverlay: { ...overlay, styleConfig: style } });
    },
  });
  // The cached look holds the font, which no edit mentions but every save has to carry along.
  queryClient.setQueryData(bannerOverlayOpts.current.queryKey, { bannerOverlay: overlay, obsUrl: null });
  const edit = (patch: StylePatch) => draftBannerStyle({ bannerOverlayId: 'banner', patch });
  const close = async () => {
    // Closing must send what is pending at once: no debounce time passes here.
    dispatchEvent(new Event('beforeunload'));
    await pass(0);
  };
  // Closed before its debounce has run out.
  edit({ layout: 'vertical' });
  await close();
  edit({ layout: 'carousel' });
  // Here the debounce has run out before the window closes, so the save has already begun when
  // `beforeunload` comes.
  await pass(1000);
  await close();
  edit({ layout: 'vertical' });
  // The third save has begun before the fourth edit is made, so closing has to bring out both, the
  // older first.
  await pass(1000);
  edit({ layout: 'carousel' });
  await close();
  expect(saved).toMatchObject([
    { layout: 'vertical', fontFamily: 'Bangers' },
    { layout: 'carousel', fontFamily: 'Bangers' },
    { layout: 'vertical', fontFamily: 'Bangers' },
    { layout: 'carousel', fontFamily: 'Bangers' },
  ]);
});
