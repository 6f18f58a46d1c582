import { queryOptions, useQuery } from '@tanstack/react-query';
import { api } from './api.ts';
import { stableQuery } from './query.ts';
import { bannerOverlayKeys } from './query-keys.ts';

export const bannerOverlayOpts = {
  current: stableQuery(bannerOverlayKeys.current, () => api.getBannerOverlay()),
  gameState: (bannerOverlayId: string, gameId: string) =>
    queryOptions({
      ...stableQuery(bannerOverlayKeys.gameState(bannerOverlayId, gameId), () =>
        api.getBannerOverlayGameState({ bannerOverlayId, gameId }),
      ),
      staleTime: 20_000,
    }),
  /** The address for the broadcasting program. */
  obsUrl: (overlayId: string) =>
    stableQuery(bannerOverlayKeys.obsUrl(overlayId), () => api.getBannerOverlayObsUrl(overlayId)),
};

export const useBannerOverlayQuery = () => useQuery(bannerOverlayOpts.current);
export const useBannerOverlayGameStateQuery = (overlayId: string | null | undefined, gameId: string) =>
  useQuery({ ...bannerOverlayOpts.gameState(overlayId ?? '', gameId), enabled: Boolean(overlayId) });
