import { queryOptions, useQuery } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import { api } from './api.ts';
import { stableQuery } from './query.ts';
import { queryClient } from './query-client.ts';
import { bannerOverlayKeys } from './query-keys.ts';

const bannerOverlayOpts = {
  current: stableQuery(bannerOverlayKeys.current, () => api.getBannerOverlay()),
  gameState: (bannerOverlayId: string, gameId: string) =>
    queryOptions({
      ...stableQuery(bannerOverlayKeys.gameState(bannerOverlayId, gameId), () =>
        api.getBannerOverlayGameState({ bannerOverlayId, gameId }),
      ),
      staleTime: 20_000,
    }),
  /** The URL for the streaming software. */
  obsUrl: (overlayId: string) =>
    stableQuery(bannerOverlayKeys.obsUrl(overlayId), () => api.getBannerOverlayObsUrl(overlayId)),
};

const useBannerOverlayQuery = () => useQuery(bannerOverlayOpts.current);
export const useBannerOverlayGameStateQuery = (overlayId: string | null | undefined, gameId: string) =>
  useQuery({ ...bannerOverlayOpts.gameState(overlayId ?? '', gameId), enabled: Boolean(overlayId) });

/** While offline, points the banner at the game that the next stream will start with. */
export function useBannerOverlayOfflineGame(gameId: string | null, isOffline: boolean): void {
  const { id: overlayId, activeGameId } = useBannerOverlayQuery().data?.bannerOverlay ?? {};
  const wantedId = useRef<string | null>(null);
  useEffect(() => {
    if (!isOffline || !gameId || !overlayId || activeGameId === gameId || wantedId.current === gameId) return;
    wantedId.current = gameId;
    void api.setBannerOverlayActiveGame({ bannerOverlayId: overlayId, gameId }).then((answer) => {
      // Another game was chosen meanwhile.
      if (wantedId.current !== gameId) return;
      wantedId.current = null;
      if (!answer.ok) return;
      queryClient.setQueryData(
        bannerOverlayOpts.current.queryKey,
        // The cache may belong to another account by now.
        (present) =>
          present?.bannerOverlay.id === overlayId
            ? {
                ...present,
                bannerOverlay: {
                  ...present.bannerOverlay,
                  activeGameId: answer.data.bannerOverlay.activeGameId,
                },
              }
            : present,
      );
    });
  }, [gameId, isOffline, overlayId, activeGameId]);
}
