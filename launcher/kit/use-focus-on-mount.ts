import { useEffect, useRef } from 'react';
import { focusOn } from './layers/focus.ts';

/** Focuses the element on mount, or as soon as this is enabled. */
export function useFocusOnMount<E extends HTMLElement>(enabled = true) {
  const ref = useRef<E>(null);
  useEffect(() => {
    if (enabled) focusOn(ref.current);
  }, [enabled]);
  return ref;
}
