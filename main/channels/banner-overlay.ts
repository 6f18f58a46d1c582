/*
 * Turns the page's banner overlay requests into calls to the service. The ids go into the path
 * through a few shared helpers, the remaining fields into the body, and withMembers names what
 * each answer should hold. Card art alone is sent through the uploads module.
 */
import type { bannerOverlayRows } from '#shared/channels/banner-overlay.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { ServiceClient } from '../service/service-client.ts';
import type { Uploads } from '../service/uploads/uploads.ts';
import { withMembers } from '../service/with-members.ts';

interface Operations {
  service: Pick<ServiceClient, 'get' | 'post' | 'put' | 'patch' | 'del'>;
  uploads: Pick<Uploads, 'sendCardArt'>;
}

type Game = { bannerOverlayId: string; gameId: string };
type Card = Game & { mappingId: string };

/**
 * Encodes each segment by itself, so an id that contains a slash or a space can't change the shape
 * of the path.
 */
const at = (...segments: string[]) => `/api/banner-overlays/${segments.map(encodeURIComponent).join('/')}`;
/**
 * For overlay 'b' and game 'g 1', the further segments 'mappings' and 'm' give
 * '/api/banner-overlays/b/games/g%201/mappings/m'.
 */
const gameAt = ({ bannerOverlayId, gameId }: Game, ...more: string[]) =>
  at(bannerOverlayId, 'games', gameId, ...more);
/**
 * Used for both uploading and reverting, so that the two reach the same picture.
 */
const artAt = (card: Card) => gameAt(card, 'art', card.mappingId);

export const bannerOverlayChannels = ({
  service,
  uploads,
}: Operations): HandlersOf<typeof bannerOverlayRows> => ({
  GET_BANNER_OVERLAY: async () => withMembers(['bannerOverlay'], await service.get(at('current'))),
  GET_BANNER_OVERLAY_OBS_URL: async (id) => withMembers(['url'], await service.get(at(id, 'obs-url'))),
  ROTATE_BANNER_OVERLAY_SECRET: async (id) =>
    withMembers(['bannerOverlay', 'url'], await service.post(at(id, 'secret', 'rotate'))),
  GET_BANNER_OVERLAY_GAME_STATE: async (game) => withMembers(['state'], await service.get(gameAt(game))),
  UPDATE_BANNER_OVERLAY_STYLE: async ({ bannerOverlayId, style }) =>
    withMembers(['bannerOverlay'], await service.put(at(bannerOverlayId, 'style'), { style })),
  // The rest, game, holds the ids for the path; the body names its fields one by one and leaves
  // the ids out.
  UPDATE_BANNER_OVERLAY_GAME_SETTINGS: async ({ enabled, mappingOrder, mappingOverrides, ...game }) =>
    withMembers(['state'], await service.put(gameAt(game), { enabled, mappingOrder, mappingOverrides })),
  async UPDATE_BANNER_OVERLAY_MAPPING_OVERRIDE({ textOverride, showOnBanner, showText, ...card }) {
    // Sends only what was given. Null passes as a text override, while undefined and switches that
    // aren't booleans are left out: spreading false adds nothing.
    const change = {
      ...(textOverride !== undefined && { textOverride }),
      ...(typeof showOnBanner === 'boolean' && { showOnBanner }),
      ...(typeof showText === 'boolean' && { showText }),
    };
    return withMembers(['state'], await service.patch(gameAt(card, 'mappings', card.mappingId), change));
  },
  SET_BANNER_OVERLAY_ACTIVE_GAME: async ({ bannerOverlayId, gameId }) =>
    withMembers(['bannerOverlay'], await service.post(at(bannerOverlayId, 'active-game'), { gameId })),
  // An empty file name gets the default too, not just a missing one.
  UPLOAD_BANNER_OVERLAY_CARD_ART: async ({ bytes, fileName, ...card }) =>
    withMembers(['state'], await uploads.sendCardArt(artAt(card), bytes, fileName || 'card-art.png')),
  REVERT_BANNER_OVERLAY_CARD_ART: async (card) => withMembers(['state'], await service.del(artAt(card))),
});
