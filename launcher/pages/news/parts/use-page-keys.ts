import { useEffect } from 'react';
import { hasOpenLayer } from '#launcher/kit/layers/stack.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';

const comesFrom = ({ target }: KeyboardEvent, selector: string) =>
  target instanceof Element && target.closest(selector) !== null;

export const isTyping = (event: KeyboardEvent): boolean =>
  comesFrom(event, 'input:not([type=checkbox]), textarea, [contenteditable]');

/** The keys of the whole window, unless a dialog or a menu has them. */
export function usePageKeys(onKey: (event: KeyboardEvent) => void): void {
  const handleKey = useStableCallback((event: KeyboardEvent) => {
    // The layer that this very key has closed is off the stack already.
    const isTaken = event.defaultPrevented || hasOpenLayer() || comesFrom(event, 'dialog, [role=menu]');
    if (!isTaken) onKey(event);
  });
  useEffect(() => {
    window.addEventListener('keydown', handleKey);
    return () => window.removeEventListener('keydown', handleKey);
  }, [handleKey]);
}
