import type { bannerOverlayRows } from '#shared/channels/banner-overlay.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { ServiceClient } from '../service/service-client.ts';
import type { Uploads } from '../service/uploads/uploads.ts';

interface Operations {
  service: Pick<ServiceClient, 'get' | 'post' | 'put' | 'patch' | 'del'>;
  uploads: Pick<Uploads, 'sendCardArt'>;
}

type Game = { bannerOverlayId: string; gameId: string };
type Card = Game & { mappingId: string };

const at = (...segments: string[]) => `/api/banner-overlays/${segments.map(encodeURIComponent).join('/')}`;
const gameAt = ({ bannerOverlayId, gameId }: Game, ...more: string[]) =>
  at(bannerOverlayId, 'games', gameId, ...more);
const artAt = (card: Card) => gameAt(card, 'art', card.mappingId);

export const bannerOverlayChannels = ({
  service,
  uploads,
}: Operations): HandlersOf<typeof bannerOverlayRows> => ({
  GET_BANNER_OVERLAY: () => service.get(at('current')),
  GET_BANNER_OVERLAY_OBS_URL: (id) => service.get(at(id, 'obs-url')),
  ROTATE_BANNER_OVERLAY_SECRET: (id) => service.post(at(id, 'secret', 'rotate')),
  GET_BANNER_OVERLAY_GAME_STATE: (game) => service.get(gameAt(game)),
  UPDATE_BANNER_OVERLAY_STYLE: ({ bannerOverlayId, style }) =>
    service.put(at(bannerOverlayId, 'style'), { style }),
  UPDATE_BANNER_OVERLAY_GAME_SETTINGS: ({ enabled, mappingOrder, mappingOverrides, ...game }) =>
    service.put(gameAt(game), { enabled, mappingOrder, mappingOverrides }),
  UPDATE_BANNER_OVERLAY_MAPPING_OVERRIDE({ textOverride, showOnBanner, showText, ...card }) {
    return service.patch(gameAt(card, 'mappings', card.mappingId), {
      ...(textOverride !== undefined && { textOverride }),
      ...(typeof showOnBanner === 'boolean' && { showOnBanner }),
      ...(typeof showText === 'boolean' && { showText }),
    });
  },
  SET_BANNER_OVERLAY_ACTIVE_GAME: ({ bannerOverlayId, gameId }) =>
    service.post(at(bannerOverlayId, 'active-game'), { gameId }),
  UPLOAD_BANNER_OVERLAY_CARD_ART: ({ bytes, fileName, ...card }) =>
    uploads.sendCardArt(artAt(card), bytes, fileName || 'card-art.png'),
  REVERT_BANNER_OVERLAY_CARD_ART: (card) => service.del(artAt(card)),
});
