/*
 * Declares the requests that manage stream overlays, their games and their links, and the push
 * that carries the live snapshot. The argument schemas are built from a few shared pieces, so that
 * ids and free-form members follow the same rules in each row. The live state can be asked for
 * once or received through the push, and both ways carry the same snapshot type.
 */
import { z } from 'zod';
import type { Plain } from '../plain.ts';
import type { IpcResult } from '../result.ts';
import type { StreamOverlaysLiveSnapshot } from '../stream-overlays/live-snapshot.ts';
import type { StreamOverlay, StreamOverlayList } from '../stream-overlays/records.ts';
import { withFields } from './records.ts';
import { answers, push, request } from './row.ts';

/**
 * One text for the different failures of an id: an empty one, one of 201 characters and ".." all
 * report the same message.
 */
const INVALID = 'Invalid overlay request.';
/** An id becomes a segment of the service's path, where "." and ".." would lead to another route. */
const id = z
  .string(INVALID)
  .min(1, INVALID)
  .max(200, INVALID)
  .refine((value) => value !== '.' && value !== '..', INVALID);
/**
 * The values are unknown to the schema, and the cast narrows them to Plain for the compiler alone.
 * At run time an object with string keys passes whatever its values hold, while null or an array
 * fails.
 */
const fields = z.record(z.string(), z.unknown(), INVALID) as unknown as z.ZodType<
  Record<string, Plain>,
  Record<string, Plain>
>;
const overlay = answers<IpcResult<StreamOverlay>>();
const link = answers<IpcResult<{ obsUrl: string }>>();

/**
 * An object rather than a bare string, so the caller sends { id: 'a' } and not 'a'.
 */
const ofOverlay = z.object({ id }, INVALID);
/**
 * The game's id obeys the same rule as the overlay's, so a gameId of ".." fails as well.
 */
const ofGame = z.object({ id, gameId: id }, INVALID);

/**
 * For the offline game, null and an absent gameId both pass, but an empty string fails, because
 * nullish() leaves the minimum length of 1 in force.
 */
export const streamOverlayRows = {
  STREAM_OVERLAYS_LIST: request(
    'stream-overlays:list',
    'getStreamOverlays',
    [],
    answers<IpcResult<StreamOverlayList>>(),
  ),
  STREAM_OVERLAYS_CREATE: request(
    'stream-overlays:create',
    'createStreamOverlay',
    [withFields({ type: z.string(INVALID) }, INVALID)],
    overlay,
  ),
  STREAM_OVERLAYS_UPDATE: request(
    'stream-overlays:update',
    'updateStreamOverlay',
    [z.object({ id, patch: fields }, INVALID)],
    overlay,
  ),
  STREAM_OVERLAYS_DELETE: request(
    'stream-overlays:delete',
    'deleteStreamOverlay',
    [ofOverlay],
    answers<IpcResult<{ success: true }>>(),
  ),
  STREAM_OVERLAYS_DUPLICATE: request(
    'stream-overlays:duplicate',
    'duplicateStreamOverlay',
    [ofOverlay],
    overlay,
  ),
  STREAM_OVERLAYS_SAVE_GAME: request(
    'stream-overlays:save-game',
    'saveStreamOverlayGame',
    [z.object({ id, gameId: id, config: fields }, INVALID)],
    overlay,
  ),
  STREAM_OVERLAYS_DELETE_GAME: request(
    'stream-overlays:delete-game',
    'deleteStreamOverlayGame',
    [ofGame],
    overlay,
  ),
  STREAM_OVERLAYS_GET_URL: request('stream-overlays:get-url', 'getStreamOverlayUrl', [ofOverlay], link),
  STREAM_OVERLAYS_REGENERATE_URL: request(
    'stream-overlays:regenerate-url',
    'regenerateStreamOverlayUrl',
    [ofOverlay],
    link,
  ),
  STREAM_OVERLAYS_GET_LIVE: request(
    'stream-overlays:get-live',
    'getStreamOverlaysLive',
    [],
    answers<IpcResult<StreamOverlaysLiveSnapshot>>(),
  ),
  /** The game that is chosen while nothing is live. */
  STREAM_OVERLAYS_SET_OFFLINE_GAME: request(
    'stream-overlays:set-offline-game',
    'setStreamOverlaysOfflineGame',
    [z.object({ gameId: id.nullish(), platform: z.string().nullish() }, INVALID)],
    answers<IpcResult<{ ok: true }>>(),
  ),
  STREAM_OVERLAYS_LIVE: push(
    'stream-overlays:live',
    'onStreamOverlaysLive',
    'main-or-all',
    answers<StreamOverlaysLiveSnapshot>(),
  ),
};
