import { focusedElement, focusOn, tabStops } from './focus.ts';

/** Where the focused element stood: each of its ancestors, with the children around it on the way up. */
type Trail = { box: HTMLElement; previous: Element | null; next: Element | null }[];

function trailOf(element: Element): Trail {
  const trail: Trail = [];
  for (let child = element; child.parentElement; child = child.parentElement) {
    const { parentElement: box, previousElementSibling: previous, nextElementSibling: next } = child;
    trail.push({ box, previous, next });
  }
  return trail;
}

/** The nearest tab stop: in a new screen its page, else what took the old place or followed it, else the last before. */
function neighbourOn(trail: Trail): HTMLElement | undefined {
  for (const { box, previous, next } of trail) {
    const stops = box.isConnected ? tabStops(box) : [];
    if (!stops.length) continue;
    const hasNext = next?.isConnected;
    const page = hasNext ? null : box.querySelector<HTMLElement>('main[tabindex]');
    // What `previous` contains stood before as well.
    const isAfterPrevious = (stop: HTMLElement) =>
      !previous || previous.compareDocumentPosition(stop) === Node.DOCUMENT_POSITION_FOLLOWING;
    const isFromNext = (stop: HTMLElement) =>
      hasNext && (next === stop || next.compareDocumentPosition(stop) & Node.DOCUMENT_POSITION_FOLLOWING);
    return page ?? stops.find(isAfterPrevious) ?? stops.find(isFromNext) ?? stops.at(-1);
  }
  return undefined;
}

/** When the focused element disappears and its view names no successor, a neighbour takes the focus. */
export function keepFocusOffBody(): () => void {
  let last: { element: Element; trail: Trail } | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function settle(): void {
    if (!last || last.element.isConnected || focusedElement()) return;
    const { trail } = last;
    forget();
    focusOn(neighbourOn(trail));
  }
  // A task later, so that a view's own effects come first.
  const settleSoon = () => {
    clearTimeout(timer);
    timer = setTimeout(settle);
  };
  const changes = new MutationObserver(() => last?.element.isConnected || settleSoon());

  // A form that is disabled while it is sent drops the focus too; it comes back with the control.
  const locks = new MutationObserver(() => {
    const element = last?.element;
    if (element instanceof HTMLElement && !element.matches(':disabled') && !focusedElement())
      focusOn(element);
  });

  function remember({ target }: FocusEvent): void {
    if (!(target instanceof Element)) return;
    last = { element: target, trail: trailOf(target) };
    changes.disconnect();
    locks.disconnect();
    for (const { box } of last.trail) changes.observe(box, { childList: true });
    for (const lock of [target, target.closest('fieldset')]) {
      if (lock) locks.observe(lock, { attributeFilter: ['disabled'] });
    }
  }
  function forget(): void {
    last = null;
    changes.disconnect();
    locks.disconnect();
  }

  document.addEventListener('focusin', remember);
  // A click on nothing takes the focus away on purpose; a click on a control is followed by its `focusin`.
  const onPointerDown = ({ target }: PointerEvent) =>
    (target instanceof Node && last?.element.contains(target)) || forget();
  document.addEventListener('pointerdown', onPointerDown, true);
  return () => {
    document.removeEventListener('focusin', remember);
    document.removeEventListener('pointerdown', onPointerDown, true);
    clearTimeout(timer);
    forget();
  };
}
