/*
 * Reads the classic overlays and saves the elements of one of them, putting the service's answer
 * into the cached list.
 */
import { useQuery } from '@tanstack/react-query';
import type { OverlayElement } from '#shared/rules/classic-overlays.ts';
import { api } from './api.ts';
import { stableQuery } from './query.ts';
import { overlayKeys } from './query-keys.ts';
import { recordWrite } from './saving/record-write.ts';

const overlayList = stableQuery(overlayKeys.list, () => api.getOverlays());

/** Read afresh at each opening: a save sends all of an overlay's elements back. */
export const useOverlays = () => useQuery({ ...overlayList, gcTime: 0 });

export const saveOverlayElements = recordWrite({
  key: (_: { id: string; elements: readonly OverlayElement[] }) => overlayList.queryKey,
  // Members are picked by name, so anything else that an element carries is not sent.
  send: ({ id, elements }) =>
    api.updateOverlay({
      id,
      elements: elements.map(({ type, x, y, scale, zIndex, durationMs, config }) => ({
        type,
        x,
        y,
        scale,
        zIndex,
        durationMs,
        config,
      })),
    }),
  // Swaps in the saved overlay by its id and keeps the list's order; an id that isn't in the list
  // changes nothing.
  answered: (overlays, saved) => overlays.map((overlay) => (overlay.id === saved.id ? saved : overlay)),
});
