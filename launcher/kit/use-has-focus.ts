import { useSyncExternalStore } from 'react';

function onFocusChange(listener: () => void): () => void {
  const ended = new AbortController();
  for (const type of ['focus', 'blur']) addEventListener(type, listener, { signal: ended.signal });
  return () => ended.abort();
}

/** Whether the window has the focus, and not the game beside it. */
export const useHasFocus = (): boolean => useSyncExternalStore(onFocusChange, () => document.hasFocus());
