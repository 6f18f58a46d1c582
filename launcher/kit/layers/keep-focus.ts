import { focusedElement, focusOn, tabStops } from './focus.ts';

/** Where the focused element stood: each of its ancestors, with the child that followed on the way up. */
type Trail = { box: HTMLElement; next: Element | null }[];

function trailOf(element: Element): Trail {
  const trail: Trail = [];
  for (let child = element; child.parentElement; child = child.parentElement) {
    trail.push({ box: child.parentElement, next: child.nextElementSibling });
  }
  return trail;
}

/** The nearest tab stop in what is left: the one that followed, else a new screen's page, else the last one before. */
function neighbourOn(trail: Trail): HTMLElement | undefined {
  for (const { box, next } of trail) {
    const stops = box.isConnected ? tabStops(box) : [];
    if (!stops.length) continue;
    const follows = (stop: HTMLElement) =>
      next?.isConnected &&
      (next === stop || next.compareDocumentPosition(stop) & Node.DOCUMENT_POSITION_FOLLOWING);
    return stops.find(follows) ?? box.querySelector<HTMLElement>('main[tabindex]') ?? stops.at(-1);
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
