import { useCallback, useLayoutEffect, useSyncExternalStore } from 'react';

/** "quiet-launcher": the signed-in shell is on screen. "ql-chrome": a screen before it. */
export type RootClass = 'quiet-launcher' | 'ql-chrome';

function watchRoot(listener: () => void): () => void {
  const observer = new MutationObserver(listener);
  observer.observe(document.documentElement, { attributeFilter: ['class'] });
  return () => observer.disconnect();
}

export function useRootClass(className: RootClass): boolean {
  const read = useCallback(() => document.documentElement.classList.contains(className), [className]);
  return useSyncExternalStore(watchRoot, read);
}

/** Popups take the quiet look on every screen that opens any. */
export function useQuietPopups(): boolean {
  const inShell = useRootClass('quiet-launcher');
  const beforeShell = useRootClass('ql-chrome');
  return inShell || beforeShell;
}

/** Reference counts: views overlap during a switch, and the last one to unmount removes the class. */
const holders = { 'quiet-launcher': 0, 'ql-chrome': 0 };

/** Sets a class on the root element while the calling view is mounted. */
export function useMarkRoot(className: RootClass): void {
  useLayoutEffect(() => {
    const hold = (change: number) => {
      holders[className] += change;
      document.documentElement.classList.toggle(className, holders[className] > 0);
    };
    hold(1);
    return () => hold(-1);
  }, [className]);
}
