import { queryOptions, useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import type { BannerGameSettings, BannerMappingOverride } from '#shared/banner/banner-overlay.ts';
import type { BannerStyle } from '#shared/banner/banner-style.ts';
import { api } from './api.ts';
import { stableQuery } from './query.ts';
import { queryClient } from './query-client.ts';
import { bannerOverlayKeys } from './query-keys.ts';
import { recordWrite, useRecordWrite } from './saving/record-write.ts';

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

type OfGame = { bannerOverlayId: string; gameId: string };
type StyleChange = { bannerOverlayId: string; style: BannerStyle };
type CardChange = OfGame & { mappingId: string } & Pick<
    BannerMappingOverride,
    'textOverride' | 'showOnBanner' | 'showText'
  >;
type WriteOptions = { showsOwnErrors: boolean };

const currentKey = () => bannerOverlayOpts.current.queryKey;
const gameKey = ({ bannerOverlayId, gameId }: OfGame) =>
  bannerOverlayOpts.gameState(bannerOverlayId, gameId).queryKey;

const updateStyle = recordWrite({
  key: currentKey,
  send: (change: StyleChange) => api.updateBannerOverlayStyle(change),
  optimistic: (record, { style }) => ({
    ...record,
    bannerOverlay: { ...record.bannerOverlay, styleConfig: style },
  }),
  answered: (record, { bannerOverlay }) => ({ ...record, bannerOverlay }),
  stale: () => [bannerOverlayKeys.all],
});
export const useUpdateBannerOverlayStyle = (options?: WriteOptions) => useRecordWrite(updateStyle, options);

const rotateSecret = recordWrite({
  key: currentKey,
  send: (overlayId: string) => api.rotateBannerOverlaySecret(overlayId),
  answered: (_, { bannerOverlay, url }) => ({ bannerOverlay, obsUrl: url }),
});
export const useRotateBannerOverlaySecret = (options?: WriteOptions) =>
  useRecordWrite(async (overlayId: string) => {
    const answer = await rotateSecret(overlayId);
    queryClient.setQueryData(bannerOverlayOpts.obsUrl(overlayId).queryKey, { url: answer.url });
    return answer;
  }, options);

const updateGameSettings = recordWrite({
  key: (settings: OfGame & BannerGameSettings) => gameKey(settings),
  send: (settings) => api.updateBannerOverlayGameSettings(settings),
  answered: (_, answer) => answer,
});
export const useUpdateBannerOverlayGameSettings = (options?: WriteOptions) =>
  useRecordWrite(updateGameSettings, options);

const updateMappingOverride = recordWrite({
  key: (change: CardChange) => gameKey(change),
  send: (change) => api.updateBannerOverlayMappingOverride(change),
  answered: (_, answer) => answer,
  stale: () => [bannerOverlayKeys.all],
});
export const useUpdateBannerMappingOverride = (options?: WriteOptions) =>
  useRecordWrite(updateMappingOverride, options);

export const setBannerActiveGame = recordWrite({
  key: currentKey,
  send: (game: OfGame) => api.setBannerOverlayActiveGame(game),
  optimistic: (record, { gameId }) => ({
    ...record,
    bannerOverlay: { ...record.bannerOverlay, activeGameId: gameId },
  }),
});

/**
 * While offline, points the banner at the game that the next stream will start with. It doesn't react to the stored
 * active game, which a copy of the link may have changed on purpose.
 */
export function useBannerOverlayOfflineGame(gameId: string | null, isOffline: boolean): void {
  const overlayId = useBannerOverlayQuery().data?.bannerOverlay.id;
  useEffect(() => {
    if (!isOffline || !gameId || !overlayId || cachedBanner()?.bannerOverlay.activeGameId === gameId) return;
    // Going live sets the game again, so a failure isn't worth a toast.
    setBannerActiveGame({ bannerOverlayId: overlayId, gameId }).catch(() => {});
  }, [gameId, isOffline, overlayId]);
}
