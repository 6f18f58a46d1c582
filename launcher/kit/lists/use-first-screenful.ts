import { useDeferredValue } from 'react';

/**
 * On mount, only the items that can be in sight; the rest follow in a background render, so that a long list shows as
 * soon as a short one. `rowHeight` is the least height of a row, in pixels.
 */
export function useFirstScreenful<T>(items: readonly T[], rowHeight: number): readonly T[] {
  const isComplete = useDeferredValue(true, false);
  return isComplete ? items : items.slice(0, Math.ceil(window.innerHeight / rowHeight));
}
