import { useSyncExternalStore } from 'react';

function subscribe(onResize: () => void): () => void {
  window.addEventListener('resize', onResize);
  return () => window.removeEventListener('resize', onResize);
}

export const useViewportWidth = (): number => useSyncExternalStore(subscribe, () => window.innerWidth);
