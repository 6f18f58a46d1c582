import type { RefObject } from 'react';
import { useEffectEvent, useLayoutEffect, useRef } from 'react';
import { cycleTab, focusedElement, focusOn } from './focus.ts';
import { isNewestLayer, openLayer } from './stack.ts';

function openDialog(dialog: HTMLDialogElement): void {
  try {
    dialog.showModal();
  } catch {
    dialog.open = true;
  }
}

function closeDialog(dialog: HTMLDialogElement): void {
  if (typeof dialog.close === 'function') dialog.close();
  else dialog.open = false;
}

/** A press on the backdrop arrives at the dialog itself, as does one on its border or scroll bar. */
function isOnBackdrop({ target, clientX, clientY }: MouseEvent, dialog: HTMLDialogElement): boolean {
  if (target !== dialog) return false;
  const { left, right, top, bottom } = dialog.getBoundingClientRect();
  return clientX < left || clientX > right || clientY < top || clientY > bottom;
}

export interface ModalOptions {
  /** Called on a request to close. Omit it to block closing, for instance while saving. */
  onDismiss?: () => void;
  /** A press beside the dialog, while no menu or other dialog lies above it. */
  onBackdrop?: () => void;
  /** Read once, when the dialog opens. */
  firstFocus: (dialog: HTMLDialogElement) => HTMLElement | null | undefined;
}

/** A dialog is open for as long as it is mounted: only its parent closes it. */
export function useModalDialog(options: ModalOptions): RefObject<HTMLDialogElement | null> {
  const { onDismiss, onBackdrop, firstFocus } = options;
  const ref = useRef<HTMLDialogElement>(null);
  const dismiss = useEffectEvent(() => onDismiss?.());
  const pressBackdrop = useEffectEvent((event: MouseEvent) => {
    if (!onBackdrop) return;
    // The press would take the focus from whatever gets it next.
    event.preventDefault();
    onBackdrop();
  });
  const findFirstFocus = useEffectEvent(firstFocus);

  useLayoutEffect(() => {
    const dialog = ref.current;
    if (!dialog) return;
    const opener = focusedElement();

    // Both events also bubble from descendants, such as a file input.
    const cancelled = (event: Event) => {
      if (event.target !== dialog) return;
      event.preventDefault();
      dismiss();
    };
    const closed = (event: Event) => {
      if (event.target !== dialog || dialog.open || !dialog.isConnected) return;
      dismiss();
      queueMicrotask(() => {
        if (!dialog.isConnected || dialog.open) return;
        closeLayer();
        openDialog(dialog);
        closeLayer = openLayer(dialog);
      });
    };
    const pressed = (event: KeyboardEvent) => {
      if (event.defaultPrevented || event.isComposing || !isNewestLayer(dialog)) return;
      if (event.key === 'Tab') cycleTab(event, dialog);
      if (event.key !== 'Escape') return;
      event.preventDefault();
      // A held key would raise a warning and pass it in one go.
      if (!event.repeat) dismiss();
    };
    const mousePressed = (event: MouseEvent) => {
      // The second press of a double-click on the button that opened the dialog lands beside it.
      if (event.button !== 0 || event.detail > 1) return;
      if (isNewestLayer(dialog) && isOnBackdrop(event, dialog)) pressBackdrop(event);
    };

    // Captured, so that it comes before the same press closes a menu.
    window.addEventListener('mousedown', mousePressed, true);
    dialog.addEventListener('cancel', cancelled);
    dialog.addEventListener('close', closed);
    window.addEventListener('keydown', pressed);
    if (!dialog.open) openDialog(dialog);
    // After opening, so that what floats above the dialog enters the top layer later.
    let closeLayer = openLayer(dialog);
    focusOn(findFirstFocus(dialog));

    return () => {
      dialog.removeEventListener('cancel', cancelled);
      dialog.removeEventListener('close', closed);
      window.removeEventListener('keydown', pressed);
      window.removeEventListener('mousedown', mousePressed, true);
      const isCovered = !isNewestLayer(dialog);
      closeLayer();
      const focused = focusedElement();
      const movedOn = focused && !dialog.contains(focused) ? focused : null;
      if (dialog.open) closeDialog(dialog);
      // The native `close` restores the focus too, even when the parent has moved it elsewhere.
      const next = movedOn ?? opener;
      if (next?.isConnected) focusOn(next);
      // A dialog that opened by itself leaves it to the page. A task later, so that a view's own effects come first.
      else if (!next) setTimeout(() => focusedElement() ?? focusOn(document.querySelector('main')));
      // A question above it closes with it, and can't give the focus back to what is gone.
      if (isCovered) queueMicrotask(() => !focusedElement() && opener?.isConnected && focusOn(opener));
    };
  }, []);

  return ref;
}
