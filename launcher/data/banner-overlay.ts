import { queryOptions, useQuery } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import { api } from './api.ts';
import { stableQuery } from './query.ts';
import { queryClient } from './query-client.ts';
import { bannerOverlayKeys } from './query-keys.ts';
import { recordWrite } from './saving/record-write.ts';

export const bannerOverlayOpts = {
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

export const useBannerOverlayQuery = () => useQuery(bannerOverlayOpts.current);
export const useBannerOverlayGameStateQuery = (overlayId: string | null | undefined, gameId: string) =>
  useQuery({ ...bannerOverlayOpts.gameState(overlayId ?? '', gameId), enabled: Boolean(overlayId) });

export const cachedBanner = () => queryClient.getQueryData(bannerOverlayOpts.current.queryKey);

export type BannerGame = { bannerOverlayId: string; gameId: string };

/** For `recordWrite`. All writes of the banner share one lane, whichever page they come from. */
export const overlayRecord = { key: () => bannerOverlayOpts.current.queryKey, lane: () => 'banner' };

export const setBannerActiveGame = recordWrite({
  ...overlayRecord,
  send: (game: BannerGame) => api.setBannerOverlayActiveGame(game),
  optimistic: (record, { gameId }) => ({
    ...record,
    bannerOverlay: { ...record.bannerOverlay, activeGameId: gameId },
  }),
});

/**
 * While offline, points the banner at each game that is chosen. The one that stands when the application opens is no
 * choice: another computer with the same account may be live with a different game.
 */
export function useBannerOverlayOfflineGame(gameId: string | null, isOffline: boolean): void {
  const overlayId = useBannerOverlayQuery().data?.bannerOverlay.id;
  const known = useRef(gameId);
  useEffect(() => {
    // A session sets its own game.
    if (!isOffline) known.current = gameId;
    if (!gameId || !overlayId || known.current === gameId) return;
    known.current = gameId;
    // Going live sets the game again, so a failure isn't worth a toast.
    setBannerActiveGame({ bannerOverlayId: overlayId, gameId }).catch(() => {});
  }, [gameId, isOffline, overlayId]);
}
