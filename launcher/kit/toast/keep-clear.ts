import { focusedElement } from '../layers/focus.ts';
import { newestDialog, onLayersChanged } from '../layers/stack.ts';
import type { Area, Obstacle } from './places.ts';
import { CONTROL_WEIGHT, findPlace, isFree } from './places.ts';

const CONTROL = 'button, a, input, select, textarea, [role=button], [contenteditable]';
/** The window's bar is never covered. */
const BAR_PX = 64;
/** Higher up, a toast would be missed. */
const REACH_PX = 240;
/** A page's content comes after its heading. */
const LOADING_MS = 600;
/** What is needed next may move by itself, such as a button above which an error appears. */
const LOOK_MS = 300;
/** Between two toasts. A control only mustn't be touched. */
const GAP_PX = 10;
/** For a pixel. The least of each outweighs all of the next. */
const WEIGHT = { needed: 1e8, toast: 1e5, next: 1e2, height: 2 };

const around = ({ right, bottom, width, height }: Area, gap: number, weight: number): Obstacle => ({
  right: right - gap,
  bottom: bottom - gap,
  width: width + 2 * gap,
  height: height + 2 * gap,
  weight,
});

/** The controls in sight where toasts can be. */
function controlsBelow(floor: DOMRect, layer: Element, host: Element): Element[] {
  return [...layer.querySelectorAll(CONTROL)].flatMap((control) => {
    const element = control.closest('label') ?? control;
    const { left, right, top, bottom } = element.getBoundingClientRect();
    if (host.contains(element) || floor.bottom - bottom > REACH_PX) return [];
    // It may be scrolled away, or only lie under other toasts.
    const isInSight = document.elementsFromPoint((left + right) / 2, (top + bottom) / 2).includes(element);
    return isInSight ? [element] : [];
  });
}

/**
 * Toasts come unasked, so each takes a place where it leaves free what is needed next: the control that was pressed or
 * focused last, a dialog's buttons and what is being written, and as much of all other controls as it can. On the same
 * page it moves only if one of the former, or a toast, comes in its way.
 */
export function keepClearOfControls(host: HTMLElement): () => void {
  // The toasts' code may come only with the first toast, after the press.
  let used = focusedElement()?.closest(CONTROL) ?? null;
  let written: Element | null = null;
  let footer: Element | undefined;
  let view: Element | null = null;
  let loading: ReturnType<typeof setTimeout> | undefined;
  let nextLook: ReturnType<typeof setTimeout> | undefined;
  const placedWidths = new WeakMap<Element, number>();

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
    // Each page has a heading of its own. What was in the way on the last one is gone.
    const shownView = dialog ?? document.querySelector('h1');
    if (shownView !== view) {
      view = shownView;
      clearTimeout(loading);
      loading = setTimeout(placeAnew, LOADING_MS);
      return placeAnew();
    }
    const list = host.querySelector('ol');
    clearTimeout(nextLook);
    if (!list?.childElementCount) return;
    nextLook = setTimeout(place, LOOK_MS);

    const corner = list.getBoundingClientRect();
    const areaOf = (element: Element): Area => {
      const { right, bottom, width, height } = element.getBoundingClientRect();
      return { right: corner.right - right, bottom: corner.bottom - bottom, width, height };
    };
    const layer = dialog ?? document.body;
    // What is gone or beneath a dialog can't be pressed again.
    const needed = [used, footer, written].flatMap((element) =>
      element && layer.contains(element) ? [around(areaOf(element), 1, WEIGHT.needed)] : [],
    );
    const room = { width: corner.right - GAP_PX, height: corner.bottom - BAR_PX };
    const toasts = [...list.querySelectorAll<HTMLElement>(':scope > [data-removed=false]')].reverse();
    for (const { dataset, style } of toasts) if (dataset.visible === 'false') style.bottom = '';
    const shown = toasts.filter(({ dataset }) => dataset.visible === 'true');
    const taken: Obstacle[] = [];
    function placeFor(toast: Area): Area {
      const last = (used?.closest('label') ?? used)?.getBoundingClientRect();
      const controls = controlsBelow(corner, layer, host).map((control) => {
        const { left, width, height } = control.getBoundingClientRect();
        // In a list, the same button of another row is often pressed next.
        const isNext = control !== used && left === last?.left && width === last.width;
        return around(areaOf(control), 1, isNext ? WEIGHT.next : CONTROL_WEIGHT / (width * height));
      });
      const tooHigh = { right: 0, bottom: REACH_PX, ...room, weight: WEIGHT.height };
      return findPlace(toast, room, [...taken, ...needed, ...controls, tooHigh]);
    }
    // Those that have a place come first, so that they keep it, unless a new text needs more room.
    const hasPlace = (toast: HTMLElement) =>
      toast.style.bottom && placedWidths.get(toast) === toast.offsetWidth;
    for (const toast of shown.toSorted((a, b) => +!hasPlace(a) - +!hasPlace(b))) {
      const { style } = toast;
      let place = { ...areaOf(toast), right: parseFloat(style.right), bottom: parseFloat(style.bottom) };
      if (!style.bottom || !isFree(place, [...needed, ...taken])) place = placeFor(place);
      style.right = `${place.right}px`;
      style.bottom = `${place.bottom}px`;
      placedWidths.set(toast, toast.offsetWidth);
      taken.push(around(place, GAP_PX, WEIGHT.toast));
    }
  }

  const controlOf = ({ target }: Event) =>
    target instanceof Element && !host.contains(target) ? target.closest(CONTROL) : null;
  function onUse(event: Event): void {
    const control = controlOf(event);
    used = control ?? used;
    // Another tab is as good as another page.
    if (control?.matches('[role=tab]')) view = null;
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
    clearTimeout(nextLook);
    endLayers();
    window.removeEventListener('animationend', place, true);
    window.removeEventListener('click', onUse, true);
    window.removeEventListener('focusin', onUse, true);
    window.removeEventListener('input', onInput, true);
    changes.disconnect();
    sizes.disconnect();
  };
}
