import { focusedElement } from '../layers/focus.ts';
import { newestDialog, onLayersChanged } from '../layers/stack.ts';
import type { Span } from './places.ts';
import { findPlace } from './places.ts';

const CONTROL = 'button, a, input, select, textarea, [role=button], [contenteditable]';
/** The window's bar is never covered. */
const BAR_PX = 64;

/**
 * Toasts come unasked, so each takes a place where it leaves free what is needed next: the control that was pressed
 * last, a dialog's buttons and what is being written. It moves only if one of these comes in its way.
 */
export function keepClearOfControls(host: HTMLElement): () => void {
  // The toasts' code may come only with the first toast, after the press.
  let pressed = focusedElement()?.closest(CONTROL) ?? null;
  let written: Element | null = null;
  let footer: Element | undefined;

  function place(): void {
    const dialog = newestDialog();
    const newest = [...(dialog?.querySelectorAll('footer') ?? [])].at(-1);
    if (newest !== footer) {
      sizes.disconnect();
      if (newest) sizes.observe(newest);
      footer = newest;
    }
    const list = host.querySelector('ol');
    if (!list) return;

    const column = list.getBoundingClientRect();
    const needed = [pressed, footer, written].flatMap((element): Span[] => {
      // What is gone or beneath a dialog can't be pressed again.
      if (!element || !(dialog ?? document.body).contains(element)) return [];
      const { left, right, top, bottom } = element.getBoundingClientRect();
      if (right <= column.left || left >= column.right) return [];
      return [{ from: Math.floor(column.bottom - bottom), to: Math.ceil(column.bottom - top) }];
    });
    const toasts = [...list.querySelectorAll<HTMLElement>(':scope > [data-removed=false]')].reverse();
    for (const { dataset, style } of toasts) if (dataset.visible === 'false') style.bottom = '';
    const shown = toasts.filter(({ dataset }) => dataset.visible === 'true');
    // Those that have a place come first, so that they keep it.
    for (const { style, offsetHeight } of shown.toSorted((a, b) => +!a.style.bottom - +!b.style.bottom)) {
      const present = Number.parseInt(style.bottom, 10) || 0;
      const from = findPlace(offsetHeight, column.bottom - BAR_PX, needed, present);
      style.bottom = `${from}px`;
      needed.push({ from, to: from + offsetHeight });
    }
  }

  const controlOf = ({ target }: Event) =>
    target instanceof Element && !host.contains(target) ? target.closest(CONTROL) : null;
  function onClick(event: Event): void {
    pressed = controlOf(event) ?? pressed;
    place();
  }
  function onInput(event: Event): void {
    written = controlOf(event) ?? written;
    place();
  }
  // The failure that a toast tells may also appear beside a dialog's buttons, and move them up.
  const sizes = new ResizeObserver(place);
  const changes = new MutationObserver(place);
  changes.observe(host, {
    subtree: true,
    childList: true,
    characterData: true,
    attributeFilter: ['data-visible'],
  });
  // A dialog's buttons have arrived only when it has.
  window.addEventListener('animationend', place, true);
  window.addEventListener('click', onClick, true);
  window.addEventListener('input', onInput, true);
  const endLayers = onLayersChanged(place);
  return () => {
    endLayers();
    window.removeEventListener('animationend', place, true);
    window.removeEventListener('click', onClick, true);
    window.removeEventListener('input', onInput, true);
    changes.disconnect();
    sizes.disconnect();
  };
}
