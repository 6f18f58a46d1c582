import type { RefObject } from 'react';
import { useEffect, useEffectEvent } from 'react';
import { focusedElement } from './focus.ts';
import { isNewestLayer, openLayer } from './stack.ts';

/**
 * A press outside the element, or Escape, closes what is open in it. However it closes, `returnFocus` is called when
 * the focus was inside or would be lost.
 */
export function useDismiss(
  isOpen: boolean,
  element: RefObject<HTMLElement | null>,
  close: () => void,
  returnFocus?: () => void,
): void {
  const leave = useEffectEvent(close);
  const goBack = useEffectEvent(() => returnFocus?.());
  useEffect(() => {
    const box = element.current;
    if (!isOpen || !box) return;
    const closeLayer = openLayer(box);
    const pressed = ({ target }: MouseEvent) =>
      target instanceof Node && !box.contains(target) && isNewestLayer(box) && leave();
    const keyPressed = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || event.isComposing || !isNewestLayer(box)) return;
      event.preventDefault();
      event.stopImmediatePropagation();
      leave();
    };
    window.addEventListener('mousedown', pressed, true);
    window.addEventListener('keydown', keyPressed, true);
    return () => {
      closeLayer();
      window.removeEventListener('mousedown', pressed, true);
      window.removeEventListener('keydown', keyPressed, true);
      const focused = focusedElement();
      if (!focused || box.contains(focused)) goBack();
    };
  }, [isOpen, element]);
}
