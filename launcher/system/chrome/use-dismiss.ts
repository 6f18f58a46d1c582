/*
 * Listens on the window while something is open and calls close on a press outside the element or
 * on Escape. Only Escape also returns the focus, since a press has already chosen a new target.
 * The listeners exist just while isOpen is true.
 */
import type { RefObject } from 'react';
import { useEffect, useEffectEvent } from 'react';

/** A press outside the element, or Escape, closes what is open. */
export function useDismiss(
  isOpen: boolean,
  element: RefObject<HTMLElement | null>,
  close: () => void,
  returnFocus?: () => void,
): void {
  // An effect event sees the latest close and returnFocus, so new callbacks on each render don't
  // re-register the listeners.
  const leave = useEffectEvent((back: boolean) => {
    close();
    if (back) returnFocus?.();
  });
  useEffect(() => {
    if (!isOpen) return;
    const pressed = ({ target }: MouseEvent) =>
      target instanceof Node && !element.current?.contains(target) && leave(false);
    const keyPressed = (event: KeyboardEvent) => {
      // While an input method is composing, Escape belongs to it and must not close anything.
      if (event.key !== 'Escape' || event.isComposing) return;
      event.preventDefault();
      // Keeps the same key press from reaching later listeners, so one Escape doesn't close
      // several layers.
      event.stopImmediatePropagation();
      leave(true);
    };
    // The capture phase sees the event before handlers deeper in the page can stop it. Removal
    // needs the same flag, or the listener would stay.
    window.addEventListener('mousedown', pressed, true);
    window.addEventListener('keydown', keyPressed, true);
    return () => {
      window.removeEventListener('mousedown', pressed, true);
      window.removeEventListener('keydown', keyPressed, true);
    };
  }, [isOpen, element]);
}
