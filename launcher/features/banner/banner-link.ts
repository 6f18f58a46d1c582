import { cachedBanner, setBannerActiveGame } from '#launcher/data/banner-overlay.ts';
import { liveOpts } from '#launcher/data/live.ts';
import { queryClient } from '#launcher/data/query-client.ts';
import { t } from '#launcher/kit/text.ts';

/** The banner's link, for `useCopyLink`. Between streams the banner shows this game from then on. */
export async function bannerLinkFor(gameId: string): Promise<string> {
  const banner = cachedBanner();
  const state = queryClient.getQueryData(liveOpts.status.queryKey)?.state ?? 'disconnected';
  // In mid-stream, viewers would see the cards of a game that isn't being played.
  if (banner?.obsUrl && state === 'disconnected') {
    await setBannerActiveGame({ bannerOverlayId: banner.bannerOverlay.id, gameId });
  }
  // Read again: the link may have been replaced meanwhile.
  const link = cachedBanner()?.obsUrl;
  if (!link) throw new Error(t('Banner overlay URL is not available'));
  return link;
}
