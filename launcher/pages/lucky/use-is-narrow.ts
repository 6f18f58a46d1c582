import { useState, useSyncExternalStore } from 'react';
import { hasOpenLayer, onLayersChanged } from '#launcher/kit/layers/stack.ts';

const NARROW_PX = 1280;

/**
 * Whether the events are behind a tab; null until the page's width is known. An open sheet belongs to its layout and
 * would close with it, so that one stays until the sheet is closed.
 */
export function useIsNarrow(width: number): boolean | null {
  const hasSheet = useSyncExternalStore(onLayersChanged, hasOpenLayer);
  const [isNarrow, setNarrow] = useState<boolean | null>(null);
  const wanted = width <= NARROW_PX;
  if (width > 0 && isNarrow !== wanted && (isNarrow === null || !hasSheet)) setNarrow(wanted);
  return isNarrow;
}
