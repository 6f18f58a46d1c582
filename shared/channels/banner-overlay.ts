import { z } from 'zod';
import type { BannerGameAnswer, BannerMappingOverride, BannerOverlay } from '../banner/banner-overlay.ts';
import type { Plain } from '../plain.ts';
import type { IpcResult } from '../result.ts';
import { answers, request, unchecked } from './row.ts';

const id = z.string();
const game = z.object({ bannerOverlayId: id, gameId: id });
const card = game.extend({ mappingId: id });
const fields = z.record(z.string(), z.custom<Plain>());

const overlay = answers<IpcResult<{ bannerOverlay: BannerOverlay }>>();
const state = answers<IpcResult<BannerGameAnswer>>();

export const bannerOverlayRows = {
  GET_BANNER_OVERLAY: request(
    'banner-overlay:get',
    'getBannerOverlay',
    [],
    answers<IpcResult<{ bannerOverlay: BannerOverlay; obsUrl: string | null }>>(),
  ),
  GET_BANNER_OVERLAY_OBS_URL: request(
    'banner-overlay:get-obs-url',
    'getBannerOverlayObsUrl',
    [id],
    answers<IpcResult<{ url: string }>>(),
  ),
  ROTATE_BANNER_OVERLAY_SECRET: request(
    'banner-overlay:rotate-secret',
    'rotateBannerOverlaySecret',
    [id],
    answers<IpcResult<{ bannerOverlay: BannerOverlay; url: string }>>(),
  ),
  GET_BANNER_OVERLAY_GAME_STATE: request(
    'banner-overlay:get-game-state',
    'getBannerOverlayGameState',
    [game],
    state,
  ),
  UPDATE_BANNER_OVERLAY_STYLE: request(
    'banner-overlay:update-style',
    'updateBannerOverlayStyle',
    [z.object({ bannerOverlayId: id, style: fields })],
    overlay,
  ),
  UPDATE_BANNER_OVERLAY_GAME_SETTINGS: request(
    'banner-overlay:update-game-settings',
    'updateBannerOverlayGameSettings',
    [game.extend({ enabled: z.boolean(), mappingOrder: z.array(id), mappingOverrides: fields })],
    state,
  ),
  UPDATE_BANNER_OVERLAY_MAPPING_OVERRIDE: request(
    'banner-overlay:update-mapping-override',
    'updateBannerOverlayMappingOverride',
    [
      card.extend({
        textOverride: z.string().nullish(),
        showOnBanner: unchecked<BannerMappingOverride['showOnBanner']>().optional(),
        showText: unchecked<BannerMappingOverride['showText']>().optional(),
      }),
    ],
    state,
  ),
  SET_BANNER_OVERLAY_ACTIVE_GAME: request(
    'banner-overlay:set-active-game',
    'setBannerOverlayActiveGame',
    [game],
    overlay,
  ),
  UPLOAD_BANNER_OVERLAY_CARD_ART: request(
    'banner-overlay:upload-card-art',
    'uploadBannerOverlayCardArt',
    [card.extend({ bytes: unchecked<Uint8Array>(), fileName: z.string().nullish() })],
    state,
  ),
  REVERT_BANNER_OVERLAY_CARD_ART: request(
    'banner-overlay:revert-card-art',
    'revertBannerOverlayCardArt',
    [card],
    state,
  ),
};
