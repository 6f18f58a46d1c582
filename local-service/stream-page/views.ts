import type { StreamView, StreamViews } from './view.ts';

const luckyPage = async () => (await import('./lucky.tsx')).LuckyPage;

/**
 * A row for each page, by its name in the link. Each is imported dynamically, so that a source loads only its own code.
 */
export const STREAM_VIEWS: StreamViews = new Map<string, () => Promise<StreamView>>([
  ['overlay', async () => (await import('./overlay.tsx')).OverlayPage],
  ['classic', async () => (await import('./classic.tsx')).ClassicPage],
  ['banner', async () => (await import('./banner.tsx')).BannerPage],
  ['wheel', luckyPage],
  ['cards', luckyPage],
  ['mute-wheel', async () => (await import('./mute-wheel.tsx')).MuteWheelPage],
]);
