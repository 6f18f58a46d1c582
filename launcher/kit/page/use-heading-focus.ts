import type { RefObject } from 'react';
import { useEffect, useRef } from 'react';
import { focusedElement, focusOn } from '../layers/focus.ts';

/**
 * A new page begins at its top, and the focus goes to its heading. Until a lazy page has one, `box` holds it, so it needs
 * `tabIndex={-1}`.
 */
export function useHeadingFocus(box: RefObject<HTMLElement | null>, pageKey: string): void {
  const shownKey = useRef(pageKey);
  useEffect(() => {
    const page = box.current;
    if (!page || shownKey.current === pageKey) return;
    shownKey.current = pageKey;
    page.closest('main')?.scrollTo(0, 0);
    const focused = focusedElement();
    // The new page, or a dialog above it, has placed the focus itself.
    if (focused && (page.contains(focused) || focused.closest('dialog[open]'))) return;

    function focusHeading(): void {
      const heading = page?.querySelector('h1');
      if (focusedElement() === page && !heading) return;
      changes.disconnect();
      if (!heading || focusedElement() !== page) return;
      heading.tabIndex = -1;
      focusOn(heading);
    }
    const changes = new MutationObserver(focusHeading);
    changes.observe(page, { childList: true, subtree: true });
    focusOn(page);
    focusHeading();
    return () => changes.disconnect();
  }, [box, pageKey]);
}
