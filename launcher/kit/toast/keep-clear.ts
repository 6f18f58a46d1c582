import { focusedElement } from '../layers/focus.ts';
import { newestDialog, onLayersChanged } from '../layers/stack.ts';
import type { Span } from './places.ts';
import { findPlace } from './places.ts';

const CONTROL = 'button, a, input, select, textarea, [role=button], [contenteditable]';
/** The window's bar is never covered. */
const BAR_PX = 64;
/** Higher up, a toast would be missed. */
const REACH_PX = 240;
/** A page's content comes after its heading. */
const LOADING_MS = 600;

/** What the element takes of the toasts' column. */
function spanIn(column: DOMRect, element: Element): Span[] {
  const { left, right, top, bottom } = element.getBoundingClientRect();
  if (right <= column.left || left >= column.right) return [];
  return [{ from: Math.floor(column.bottom - bottom), to: Math.ceil(column.bottom - top) }];
}

function controlsIn(column: DOMRect, layer: Element, host: Element): Span[] {
  const spans = [...layer.querySelectorAll(CONTROL)].flatMap((control) => {
    const element = control.closest('label') ?? control;
    const [span] = host.contains(element) ? [] : spanIn(column, element);
    if (!span || span.to <= 0 || span.from >= REACH_PX) return [];
    const { left, right, top, bottom } = element.getBoundingClientRect();
    // It may be scrolled away, or only lie under other toasts.
    const isInSight = document.elementsFromPoint((left + right) / 2, (top + bottom) / 2).includes(element);
    return isInSight ? [span] : [];
  });
  return [...spans, { from: REACH_PX, to: Number.POSITIVE_INFINITY }];
}

/**
 * Toasts come unasked, so each takes a place where it leaves free what is needed next: the control that was pressed or
 * focused last, a dialog's buttons and what is being written, and where there is room every other control as well. On
 * the same page it moves only if one of these comes in its way.
 */
export function keepClearOfControls(host: HTMLElement): () => void {
  // The toasts' code may come only with the first toast, after the press.
  let used = focusedElement()?.closest(CONTROL) ?? null;
  let written: Element | null = null;
  let footer: Element | undefined;
  let view: Element | null = null;
  let loading: ReturnType<typeof setTimeout> | undefined;

  function placeAnew(): void {
    for (const toast of host.querySelectorAll<HTMLElement>('[data-removed=false]')) toast.style.bottom = '';
    place();
  }
  function place(): void {
    const dialog = newestDialog();
    const newest = [...(dialog?.querySelectorAll('footer') ?? [])].at(-1);
    if (newest !== footer) {
      sizes.disconnect();
      if (newest) sizes.observe(newest);
      footer = newest;
    }
    const list = host.querySelector('ol');
    if (!list?.childElementCount) return;
    // Each page has a heading of its own. What was in the way on the last one is gone.
    const shownView = dialog ?? document.querySelector('h1');
    if (shownView !== view) {
      view = shownView;
      clearTimeout(loading);
      loading = setTimeout(placeAnew, LOADING_MS);
      return placeAnew();
    }

    const column = list.getBoundingClientRect();
    const layer = dialog ?? document.body;
    // What is gone or beneath a dialog can't be pressed again.
    const needed = [used, footer, written].flatMap((element) =>
      element && layer.contains(element) ? spanIn(column, element) : [],
    );
    const others = controlsIn(column, layer, host);
    const toasts = [...list.querySelectorAll<HTMLElement>(':scope > [data-removed=false]')].reverse();
    for (const { dataset, style } of toasts) if (dataset.visible === 'false') style.bottom = '';
    const shown = toasts.filter(({ dataset }) => dataset.visible === 'true');
    // Those that have a place come first, so that they keep it.
    for (const { style, offsetHeight } of shown.toSorted((a, b) => +!a.style.bottom - +!b.style.bottom)) {
      const present = Number.parseInt(style.bottom, 10) || 0;
      const from = findPlace(offsetHeight, column.bottom - BAR_PX, [...needed, others], present);
      style.bottom = `${from}px`;
      needed.push({ from, to: from + offsetHeight });
    }
  }

  const controlOf = ({ target }: Event) =>
    target instanceof Element && !host.contains(target) ? target.closest(CONTROL) : null;
  function onUse(event: Event): void {
    used = controlOf(event) ?? used;
    place();
  }
  function onInput(event: Event): void {
    written = controlOf(event) ?? written;
    // A field grows with its text, but only after this event.
    if (written) sizes.observe(written);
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
  window.addEventListener('click', onUse, true);
  // A new page takes the focus, too.
  window.addEventListener('focusin', onUse, true);
  window.addEventListener('input', onInput, true);
  const endLayers = onLayersChanged(place);
  return () => {
    clearTimeout(loading);
    endLayers();
    window.removeEventListener('animationend', place, true);
    window.removeEventListener('click', onUse, true);
    window.removeEventListener('focusin', onUse, true);
    window.removeEventListener('input', onInput, true);
    changes.disconnect();
    sizes.disconnect();
  };
}
