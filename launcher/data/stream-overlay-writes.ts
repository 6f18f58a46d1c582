/*
 * Sends the changes to stream overlays and fits each answer into the one cached list of them.
 * `recordWrite` is told which key to edit, which lane to queue in and how the answer changes the
 * list: replace, append or take out. Deletions also pass through `removeWithDrafts`, with the
 * draft keys built here. Requests for an overlay's link don't touch the list and queue in lanes of
 * their own.
 */
import type { Plain } from '#shared/plain.ts';
import type { LikeGoalGameConfig } from '#shared/stream-overlays/goal.ts';
import type { StreamOverlay, StreamOverlayList } from '#shared/stream-overlays/records.ts';
import type { StreamOverlayType } from '#shared/stream-overlays/types.ts';
import { api } from './api.ts';
import type { Answer } from './ipc-error.ts';
import { unwrapIpc } from './ipc-error.ts';
import { removeWithDrafts } from './saving/autosave.ts';
import { inLane, sentOnce } from './saving/lanes.ts';
import { recordWrite, useRecordWrite } from './saving/record-write.ts';
import { streamOverlayList } from './stream-overlays.ts';

type OfOverlay = { id: string };
type OfGame = OfOverlay & { gameId: string };

const OWN_ERRORS = { showsOwnErrors: true };

/**
 * The keys nest: overlay "a" has `['stream-overlay', 'a']` and its game "g" has
 * `['stream-overlay', 'a', 'g']`, so an overlay's key is the beginning of those of its games.
 */
export const OVERLAY_DRAFTS = ['stream-overlay'];
export const overlayDraftKey = (id: string) => [...OVERLAY_DRAFTS, id];
export const gameDraftKey = ({ id, gameId }: OfGame) => [...overlayDraftKey(id), gameId];

/** Every answer is the whole overlay, so the writes of one overlay must not cross. */
const laneOf = ({ id }: OfOverlay) => `stream-overlay:${id}`;

/** Never appends: a late answer must not bring a deleted overlay back. */
const replaced = (list: StreamOverlayList, overlay: StreamOverlay): StreamOverlayList => ({
  ...list,
  overlays: list.overlays.map((cached) => (cached.id === overlay.id ? overlay : cached)),
});

const without = (list: StreamOverlayList, { id }: OfOverlay): StreamOverlayList => ({
  ...list,
  overlays: list.overlays.filter((cached) => cached.id !== id),
});

/**
 * Takes out an entry with the same id first, so an overlay that a refetch has already brought
 * isn't listed twice.
 */
const appended = (list: StreamOverlayList, overlay: StreamOverlay): StreamOverlayList => ({
  ...list,
  overlays: [...without(list, overlay).overlays, overlay],
});

const overlayWrite = <Input extends OfOverlay>(
  send: (input: Input) => Promise<Answer<StreamOverlay>>,
  answered = replaced,
) =>
  recordWrite({
    // All overlays share one cached list, so the input doesn't matter here; the parameter is there
    // for its type.
    key: (_: Input) => streamOverlayList.queryKey,
    lane: (input) => laneOf(input),
    send,
    answered,
  });

export const patchStreamOverlay = overlayWrite((input: OfOverlay & { patch: Record<string, Plain> }) =>
  api.updateStreamOverlay(input),
);

export const saveStreamOverlayGame = overlayWrite((input: OfGame & { config: LikeGoalGameConfig }) =>
  api.saveStreamOverlayGame(input),
);

/**
 * Only the game goes. The answer is the overlay that remains, so it is replaced in the list, not
 * taken out.
 */
const deleteGame = overlayWrite((input: OfGame) => api.deleteStreamOverlayGame(input));
/**
 * Queued in the lane of the overlay being copied, so changes sent earlier come before the copy.
 * The answer has to be appended, because `replaced` ignores an id that isn't in the list.
 */
const duplicate = overlayWrite((input: OfOverlay) => api.duplicateStreamOverlay(input), appended);

/**
 * Has no lane, as there is no id to name one by until the service answers.
 */
const create = recordWrite({
  key: (_: { type: StreamOverlayType; name: string; label?: string }) => streamOverlayList.queryKey,
  send: (input) => api.createStreamOverlay(input),
  answered: appended,
});

const remove = recordWrite({
  key: (_: OfOverlay) => streamOverlayList.queryKey,
  lane: laneOf,
  send: (input) => api.deleteStreamOverlay(input),
  // The answer itself isn't needed: the input says which overlay to take out, and an id that is
  // already gone changes nothing.
  answered: (list, _, input) => without(list, input),
});

export const useCreateStreamOverlay = () => useRecordWrite(create, OWN_ERRORS);
export const useDuplicateStreamOverlay = () => useRecordWrite(duplicate, OWN_ERRORS);
export const useAddStreamOverlayGame = () => useRecordWrite(saveStreamOverlayGame, OWN_ERRORS);

/**
 * Wrapped once at module level, so the components that delete overlays share a single `sentOnce`.
 */
const removeOverlay = sentOnce((id: string) => removeWithDrafts(overlayDraftKey(id), () => remove({ id })));
export const useDeleteStreamOverlay = () => useRecordWrite(removeOverlay, OWN_ERRORS);

export const useDeleteStreamOverlayGame = () =>
  useRecordWrite(
    (input: OfGame) => removeWithDrafts(gameDraftKey(input), () => deleteGame(input)),
    OWN_ERRORS,
  );

/** In order, so that a copy right after "Get a new link" can't fetch the dead one. */
const linkRequest = (ask: (input: OfOverlay) => Promise<Answer<{ obsUrl: string }>>) => (id: string) =>
  inLane(`stream-overlay-link:${id}`, async () => unwrapIpc(await ask({ id })).obsUrl);

/**
 * Both requests build the same lane name from an id, which is what keeps them in order. It differs
 * from `laneOf`, so fetching a link doesn't wait for edits of the overlay.
 */
const getUrl = linkRequest((input) => api.getStreamOverlayUrl(input));
const regenerateUrl = sentOnce(linkRequest((input) => api.regenerateStreamOverlayUrl(input)));
/**
 * Hands out `mutateAsync` so that the caller can await the address itself; a failure rejects and
 * is the caller's to show.
 */
export const useGetStreamOverlayUrl = () => useRecordWrite(getUrl, OWN_ERRORS).mutateAsync;
export const useRegenerateStreamOverlayUrl = () => useRecordWrite(regenerateUrl, OWN_ERRORS).mutateAsync;
