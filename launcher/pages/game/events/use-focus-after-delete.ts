/*
 * Remembers the id that the returned function is given, and acts once `mappings` no longer has it.
 */
import { useCallback, useEffect, useRef } from 'react';
import { focusedElement, focusOn } from '#launcher/kit/layers/focus.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';

/** Moves the focus to `place` when the row that had it is deleted. */
export function useFocusAfterDelete(
  mappings: readonly TriggerMapping[],
  place: () => HTMLElement | null,
): (mappingId: string) => void {
  const deletedId = useRef<string | null>(null);
  // Without a dependency list this runs after every render, as setting the ref causes none.
  useEffect(() => {
    if (!deletedId.current || mappings.some(({ id }) => id === deletedId.current)) return;
    deletedId.current = null;
    // An element that has got the focus meanwhile keeps it.
    if (!focusedElement()) focusOn(place());
  });
  return useCallback((mappingId) => {
    deletedId.current = mappingId;
  }, []);
}
