/*
 * Tells components whether the browser reports a network. The events only prompt a new look; the
 * value itself comes from navigator.onLine.
 */
import { useSyncExternalStore } from 'react';

function watchNetwork(listener: () => void): () => void {
  window.addEventListener('online', listener);
  window.addEventListener('offline', listener);
  return () => {
    window.removeEventListener('online', listener);
    window.removeEventListener('offline', listener);
  };
}

/** Whether this PC has a network. */
export const useOnline = (): boolean => useSyncExternalStore(watchNetwork, () => navigator.onLine);
