import type { StreamViews } from './view.ts';

const luckyPage = async () => (await import('./lucky.tsx')).LuckyPage;

/**
 * A row for each page, by its name in the link. Each is imported dynamically, so that a source loads only its own code:
 * `['banner', async () => (await import('./banner.tsx')).BannerPage]`.
 */
export const STREAM_VIEWS: StreamViews = new Map([
  ['wheel', luckyPage],
  ['cards', luckyPage],
]);
