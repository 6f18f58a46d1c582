/*
 * Connects the sortable list to the stored order. A move yields the full list of visible ids in
 * their new order, which goes to the service as it is.
 */
import { useMemo } from 'react';
import { useReorderTriggerMappings } from '#launcher/data/mapping-changes.ts';
import { useSortable } from '#launcher/kit/lists/use-sortable.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';

interface Options {
  visibleMappings: readonly TriggerMapping[];
  gameId: string;
  platform: LivePlatform;
  describe: (mapping: TriggerMapping) => string;
}

/** Moves gift events by pointer and by key, and stores the new order. */
export function useMappingDrag({ visibleMappings, gameId, platform, describe }: Options) {
  const reorder = useReorderTriggerMappings();
  // The ids stay the same array until the mappings change.
  return useSortable({
    ids: useMemo(() => visibleMappings.map(({ id }) => id), [visibleMappings]),
    onMove: ({ ids }) => reorder.mutate({ gameId, platform, orderedIds: ids }),
    // An id that is no longer in the list gets an empty name instead of an error.
    nameOf(id) {
      const mapping = visibleMappings.find((candidate) => candidate.id === id);
      return mapping ? describe(mapping) : '';
    },
  });
}
