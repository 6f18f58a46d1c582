/** What a press reaches: a label's click is followed by one on its field. */
function controlOf({ target }: Event): Element | null {
  const control =
    target instanceof Element ? target.closest('a, button, input, label, select, summary, textarea') : null;
  return control instanceof HTMLLabelElement ? control.control : control;
}

/** A control's name and what it has open tell what it does. */
function jobOf(control: Element | null): string {
  // A switch has the same job in both positions, though its label may say "Hide" and then "Show".
  if (!control || control.matches('input, textarea, [aria-pressed][aria-label]')) return '';
  const isOpen = control.ariaExpanded ?? control.matches('[open] > summary');
  return `${isOpen} ${control.ariaLabel ?? control.textContent}`;
}

/** "Next" or "10 more" is pressed again and again, though each press may rename it or render it anew. */
const isRepeated = (control: Element | null | undefined) => control?.matches('[data-repeated]');

function lookAt(event: Event) {
  const control = controlOf(event);
  return { control, job: jobOf(control) };
}

/**
 * Many people double-click everything. The second press is dropped where the first has put another control under the
 * pointer, or given the same one another job: "Back" in place of "Next", or a menu that would close at once.
 */
export function dropStrayPresses(): void {
  let first: ReturnType<typeof lookAt> | undefined;
  let latest: typeof first;
  // Not its click: a disabled button has none, nor has one that goes away with the press.
  function onPointerDown(event: PointerEvent): void {
    first = latest;
    latest = lookAt(event);
  }
  function isStray(event: MouseEvent): boolean {
    const { control, job } = lookAt(event);
    // An address would open twice.
    if (control?.matches('a[href]')) return event.detail > 1;
    if (event.detail !== 2) return false;
    if (isRepeated(control) && isRepeated(first?.control)) return false;
    return control !== first?.control || job !== first?.job;
  }
  // A slider doesn't wait for the click, and the focus stays in what has just opened.
  function onMouseDown(event: MouseEvent): void {
    if (isStray(event)) event.preventDefault();
  }
  function onClick(event: MouseEvent): void {
    if (!isStray(event)) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  }

  // Before React, which listens at its root and at each portal.
  window.addEventListener('pointerdown', onPointerDown, true);
  window.addEventListener('mousedown', onMouseDown, true);
  window.addEventListener('click', onClick, true);
}
