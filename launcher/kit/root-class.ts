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

/** Popups take the quiet look nearly everywhere. */
export function useQuietPopups(): boolean {
  const inShell = useRootClass('quiet-launcher');
  const beforeShell = useRootClass('ql-chrome');
  return inShell || beforeShell;
}

/** How many views want each mark: they change places, and the last one takes the mark away. */
const holders = { 'quiet-launcher': 0, 'ql-chrome': 0 };

/** Marks the page's root for as long as the calling view is mounted. */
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
