import { useEffect } from 'react';
import { hasOpenLayer } from '#launcher/kit/layers/stack.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';

const isInLayer = ({ target }: KeyboardEvent) =>
  target instanceof Element && target.closest('dialog, [role=menu]') !== null;

/** The keys of the whole window, unless a dialog or a menu has them. */
export function usePageKeys(onKey: (event: KeyboardEvent) => void): void {
  const handleKey = useStableCallback((event: KeyboardEvent) => {
    // The layer that this very key has closed is off the stack already.
    const isTaken = event.defaultPrevented || hasOpenLayer() || isInLayer(event);
    if (!isTaken) onKey(event);
  });
  useEffect(() => {
    window.addEventListener('keydown', handleKey);
    return () => window.removeEventListener('keydown', handleKey);
  }, [handleKey]);
}
