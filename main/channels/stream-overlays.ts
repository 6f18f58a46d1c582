/*
 * Answers the stream overlay channels, mostly by calling the service. Changes to overlays and
 * their games pass through `write`, which refreshes `overlays` when the change may have been
 * stored; `save` also takes the overlay out of the answer. Reading the list and the URL calls skip
 * that step. The live state and the offline game don't involve the service: they are read from and
 * set on `overlays`.
 */
import type { streamOverlayRows } from '#shared/channels/stream-overlays.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import { LIVE_PLATFORMS } from '#shared/live/platforms.ts';
import type { ApiResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import { oneOf } from '#shared/stream-overlays/clean.ts';
import type { StreamOverlay, StreamOverlayList } from '#shared/stream-overlays/records.ts';
import { mayBeStored } from '../service/may-be-stored.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { confirmed, member, withMembers } from '../service/with-members.ts';
import type { StreamOverlays } from '../stream-overlays/stream-overlays.ts';

const OVERLAYS = '/api/stream-overlays';
/**
 * Encoding keeps an id within one path segment: `a/b` becomes `a%2Fb`.
 */
const overlayPath = (id: string) => `${OVERLAYS}/${encodeURIComponent(id)}`;
const gamePath = (id: string, gameId: string) => `${overlayPath(id)}/games/${encodeURIComponent(gameId)}`;

/**
 * `withMembers` leaves the object whole, so the interface gets `{ obsUrl }` and not the bare
 * address.
 */
const link = async (call: Promise<ApiResult<{ obsUrl: string }>>) => withMembers(['obsUrl'], await call);

export function streamOverlayChannels(
  service: ServiceClient,
  overlays: StreamOverlays,
): HandlersOf<typeof streamOverlayRows> {
  // Takes a call that is already under way. `mayBeStored` decides instead of `answer.ok`, because
  // a change can be stored even though its answer was lost.
  async function write<T>(call: Promise<ApiResult<T>>): Promise<ApiResult<T>> {
    const answer = await call;
    if (mayBeStored(answer)) overlays.refresh();
    return answer;
  }
  // The order matters: the refresh is decided on the service's own answer, before `member` picks
  // the overlay out of it.
  const save = async (call: Promise<ApiResult<{ overlay: StreamOverlay }>>) =>
    member('overlay', await write(call));

  return {
    STREAM_OVERLAYS_LIST: async () =>
      withMembers(['overlays'], await service.get<StreamOverlayList>(OVERLAYS)),
    STREAM_OVERLAYS_CREATE: (body) => save(service.post(OVERLAYS, body)),
    STREAM_OVERLAYS_UPDATE: ({ id, patch }) => save(service.patch(overlayPath(id), patch)),
    // A deleted overlay leaves nothing to return, so the answer is only confirmed. Deleting a
    // game, below, returns the overlay it belonged to.
    STREAM_OVERLAYS_DELETE: async ({ id }) => confirmed(await write(service.del(overlayPath(id)))),
    STREAM_OVERLAYS_DUPLICATE: ({ id }) => save(service.post(`${overlayPath(id)}/duplicate`, {})),
    // Both ids go into the path, and only the configuration into the body.
    STREAM_OVERLAYS_SAVE_GAME: ({ id, gameId, config }) =>
      save(service.put(gamePath(id, gameId), { config })),
    STREAM_OVERLAYS_DELETE_GAME: ({ id, gameId }) => save(service.del(gamePath(id, gameId))),
    STREAM_OVERLAYS_GET_URL: ({ id }) => link(service.get(`${overlayPath(id)}/obs-url`)),
    STREAM_OVERLAYS_REGENERATE_URL: ({ id }) => link(service.post(`${overlayPath(id)}/regenerate-url`, {})),
    STREAM_OVERLAYS_GET_LIVE: () => ok(overlays.snapshot()),
    STREAM_OVERLAYS_SET_OFFLINE_GAME({ gameId, platform }) {
      // A left-out game becomes null, and `'tiktok'` is the fallback for the platform.
      overlays.offline.setGame(gameId ?? null, oneOf(LIVE_PLATFORMS, platform, 'tiktok'));
      return ok({ ok: true as const });
    },
  };
}
