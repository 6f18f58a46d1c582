import { useBannerOverlayQuery } from '#launcher/data/banner-overlay.ts';
import { useRotateBannerOverlaySecret } from '#launcher/data/banner-writes.ts';
import { useLiveStatus } from '#launcher/data/live.ts';
import { bannerLinkFor } from '#launcher/features/banner/banner-link.ts';
import { useCopyLink } from '#launcher/features/stream-link/use-copy-link.ts';

export const BULLETS = '•'.repeat(16);

/** Host and folders; the last segment, the query and the fragment never show. */
export function maskBannerUrl(url: string | null | undefined): string {
  if (!url || !URL.canParse(url)) return BULLETS;
  const { host, pathname } = new URL(url);
  return [host, ...pathname.split('/').filter(Boolean).slice(0, -1), BULLETS].join('/');
}

/** The private link, without the link itself: no view can show it. */
export function useBannerLink(gameId: string) {
  const { bannerOverlay, obsUrl } = useBannerOverlayQuery().data ?? {};
  const isOffline = (useLiveStatus().data?.state ?? 'disconnected') === 'disconnected';
  const rotate = useRotateBannerOverlaySecret();
  const { status, copy, guide, openGuide, closeGuide } = useCopyLink({
    area: 'banner',
    getLink: () => bannerLinkFor(gameId),
  });
  return {
    maskedUrl: maskBannerUrl(obsUrl),
    available: Boolean(obsUrl),
    activeGameId: bannerOverlay?.activeGameId ?? null,
    /** In mid-stream the banner stays with the game that is played. */
    copySwitchesGame: isOffline,
    copyStatus: status,
    copy,
    /** Resolves to whether there is a new link. */
    regenerate: async (): Promise<boolean> =>
      bannerOverlay !== undefined &&
      rotate.mutateAsync(bannerOverlay.id).then(
        () => true,
        () => false,
      ),
    regenerating: rotate.isPending,
    isSheetOpen: guide !== null,
    openSheet: () => openGuide(),
    closeSheet: closeGuide,
  };
}

export type BannerLink = ReturnType<typeof useBannerLink>;
