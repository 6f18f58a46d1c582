const FOCUSABLE = ':is(button, a[href], input, select, textarea, [tabindex]):not(:disabled)';

/** Moves the focus without scrolling anything. */
export const focusOn = (element: HTMLElement | null | undefined): void =>
  element?.focus({ preventScroll: true });

/** The focused element; null when the focus is on the body. */
export function focusedElement(): HTMLElement | null {
  const { activeElement, body } = document;
  return activeElement instanceof HTMLElement && activeElement !== body ? activeElement : null;
}

/** Whether keys pressed there write something. */
export const isTextField = (target: EventTarget | null): boolean =>
  target instanceof Element &&
  target.closest('input:not([type=checkbox]), textarea, [contenteditable]') !== null;

const isReachable = (element: HTMLElement): boolean => {
  if (element.tabIndex < 0 || !(element.checkVisibility?.() ?? true)) return false;
  // The arrow keys move inside a group of radio buttons: Tab finds only the chosen one.
  if (!(element instanceof HTMLInputElement) || element.type !== 'radio' || element.checked) return true;
  const group = element.closest('fieldset, form, [role=radiogroup]') ?? document;
  return !group.querySelector(`input[type=radio][name="${CSS.escape(element.name)}"]:checked`);
};

/** The tabbable elements inside `box`, in order. */
export const tabStops = (box: HTMLElement): HTMLElement[] =>
  [...box.querySelectorAll<HTMLElement>(FOCUSABLE)].filter(isReachable);

/** Focus trap: Tab wraps from the last element to the first. */
export function cycleTab(event: KeyboardEvent, box: HTMLElement): void {
  const stops = tabStops(box);
  const [first, last] = [stops[0], stops.at(-1)];
  const focused = focusedElement();
  const isInside = focused !== null && box.contains(focused) && focused !== box;
  const isAtEdge = focused === (event.shiftKey ? first : last);
  if (!first || (isInside && !isAtEdge)) return;
  event.preventDefault();
  focusOn(event.shiftKey ? last : first);
}

/** The item that an arrow key, Home or End moves to; none for other keys. */
export function itemByKey(key: string, items: HTMLElement[]): HTMLElement | undefined {
  const at = items.indexOf(document.activeElement as HTMLElement);
  if (key === 'ArrowDown') return items[(at + 1) % items.length];
  if (key === 'ArrowUp') return items.at(at > 0 ? at - 1 : -1);
  if (key === 'Home') return items[0];
  return key === 'End' ? items.at(-1) : undefined;
}
