/*
 * Keeps one enabled item at `tabIndex` 0 and the others at -1, and moves the focus between them by
 * key. The key handler only moves the focus; the focus event that follows moves the Tab stop.
 */
import type { KeyboardEvent } from 'react';
import { useLayoutEffect } from 'react';

const CHOSEN = '[aria-pressed=true], [aria-checked=true]';

/**
 * The computed value lists one width per column, so "80px 80px 80px" gives 3. Without a grid it is
 * "none", which counts as one column.
 */
const columnsOf = (root: HTMLElement): number => getComputedStyle(root).gridTemplateColumns.split(' ').length;

function indexByKey(key: string, at: number, count: number, columns: number): number | undefined {
  const last = count - 1;
  switch (key) {
    case 'ArrowLeft':
      return Math.max(0, at - 1);
    case 'ArrowRight':
      return Math.min(last, at + 1);
    case 'ArrowUp':
      return at < columns ? at : at - columns;
    case 'ArrowDown':
      // With 7 items in 3 columns, down from 4 lands on 6, the end of the shorter last row; from 6
      // it stays.
      return Math.floor(at / columns) < Math.floor(last / columns) ? Math.min(last, at + columns) : at;
    case 'Home':
      return 0;
    case 'End':
      return last;
    default:
      return undefined;
  }
}

/**
 * Makes the buttons of a list or grid one Tab stop, with the arrow keys between them. The stop is set on the elements,
 * so that moving it renders nothing.
 */
export function useRovingFocus(root: HTMLElement | null, itemSelector: string) {
  const enabledItems = () => [
    ...(root?.querySelectorAll<HTMLElement>(`${itemSelector}:not(:disabled)`) ?? []),
  ];

  function placeTabStop(): void {
    const items = enabledItems();
    // The focused item comes before the chosen one, so that a render doesn't move the stop away
    // from it.
    const stop =
      items.find((item) => item === document.activeElement) ??
      items.find((item) => item.matches(CHOSEN)) ??
      items[0];
    for (const item of items) {
      const tabIndex = item === stop ? 0 : -1;
      if (item.tabIndex !== tabIndex) item.tabIndex = tabIndex;
    }
  }
  // No dependency list: any render may have added, removed or disabled items.
  useLayoutEffect(placeTabStop);

  function onKeyDown(event: KeyboardEvent<HTMLElement>): void {
    if (event.altKey || event.ctrlKey || event.metaKey) return;
    const items = enabledItems();
    const at = items.findIndex((item) => item.matches(':focus'));
    const next = indexByKey(event.key, at, items.length, columnsOf(event.currentTarget));
    // Keys without a meaning here keep their native effect.
    if (at < 0 || next === undefined) return;
    event.preventDefault();
    items[next]?.focus({ preventScroll: true });
    items[next]?.scrollIntoView({ block: 'nearest' });
  }

  return { onKeyDown, onFocus: placeTabStop };
}
