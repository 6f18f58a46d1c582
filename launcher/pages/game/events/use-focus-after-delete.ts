import { useCallback, useEffect, useRef } from 'react';
import { focusedElement, focusOn } from '#launcher/kit/layers/focus.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';

/** When a deleted row has taken the focus with it, the focus goes on from a place that stays. */
export function useFocusAfterDelete(
  mappings: readonly TriggerMapping[],
  place: () => HTMLElement | null,
): (mappingId: string) => void {
  const deletedId = useRef<string | null>(null);
  useEffect(() => {
    if (!deletedId.current || mappings.some(({ id }) => id === deletedId.current)) return;
    deletedId.current = null;
    if (!focusedElement()) focusOn(place());
  });
  return useCallback((mappingId) => {
    deletedId.current = mappingId;
  }, []);
}
