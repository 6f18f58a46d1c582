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

export interface ModalOptions {
  /** The streamer wants to leave. Without it they can't, for instance while something is being saved. */
  onDismiss?: () => void;
  /** Read once, when the dialog opens. */
  firstFocus: (dialog: HTMLDialogElement) => HTMLElement | null | undefined;
}

/** A dialog is open as long as it is mounted: only its owner closes it. */
export function useModalDialog({ onDismiss, firstFocus }: ModalOptions): RefObject<HTMLDialogElement | null> {
  const ref = useRef<HTMLDialogElement>(null);
  const dismiss = useEffectEvent(() => onDismiss?.());
  const findFirstFocus = useEffectEvent(firstFocus);

  useLayoutEffect(() => {
    const dialog = ref.current;
    if (!dialog) return;
    const opener = focusedElement();

    // Both events also come from elements inside, a file field for instance.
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
      dismiss();
    };

    dialog.addEventListener('cancel', cancelled);
    dialog.addEventListener('close', closed);
    window.addEventListener('keydown', pressed);
    if (!dialog.open) openDialog(dialog);
    // Only now: what floats above the dialog has to come after it.
    let closeLayer = openLayer(dialog);
    focusOn(findFirstFocus(dialog));

    return () => {
      dialog.removeEventListener('cancel', cancelled);
      dialog.removeEventListener('close', closed);
      window.removeEventListener('keydown', pressed);
      closeLayer();
      const focused = focusedElement();
      const movedOn = focused && !dialog.contains(focused) ? focused : null;
      if (dialog.open) closeDialog(dialog);
      // The native closing gives the focus back as well, even when the owner has moved it elsewhere.
      const next = movedOn ?? opener;
      if (next?.isConnected) focusOn(next);
    };
  }, []);

  return ref;
}
