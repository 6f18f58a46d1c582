import { useState, useSyncExternalStore } from 'react';
import { hasOpenLayer, onLayersChanged } from './stack.ts';

/**
 * Follows a value on which a view depends, but not while a layer is open, which belongs to the view and would go with
 * it. Null means that the value isn't known yet.
 */
export function useBetweenLayers<Value>(value: Value | null): Value | null {
  // Read while drawing: a menu that opens a dialog closes a moment before it.
  const hasLayer = useSyncExternalStore(onLayersChanged, hasOpenLayer);
  const [held, hold] = useState(value);
  if (value !== null && value !== held && (held === null || !hasLayer)) hold(value);
  return held;
}
