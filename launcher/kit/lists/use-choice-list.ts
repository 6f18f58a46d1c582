import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useInfiniteList, useLoadMoreOnScroll } from './paging.ts';
import { useRovingFocus } from './use-roving-focus.ts';

const PAGE_SIZE = 60;
const ITEM = '[data-item]';
/** Room left between a revealed item and the list's edge, in pixels. */
const EDGE = 8;

export type Reveal = 'center' | 'nearest';

/** Scrolls only the list, where `scrollIntoView` would move the page around it too. */
function revealItem(root: HTMLElement, item: HTMLElement, reveal: Reveal): void {
  const atTop = item.offsetTop;
  const atBottom = atTop + item.offsetHeight - root.clientHeight;
  const isInSight = root.scrollTop < atTop + item.offsetHeight && root.scrollTop > atTop - root.clientHeight;
  // What was just pressed stays under the pointer.
  if (isInSight && item.matches(':focus')) return;
  root.scrollTop =
    reveal === 'center'
      ? (atTop + atBottom) / 2
      : Math.min(atTop - EDGE, Math.max(atBottom + EDGE, root.scrollTop));
}

interface Options<T> {
  idOf: (item: T) => string;
  chosenId: string | null;
  resetKey: string;
  reveal?: Reveal;
}

/**
 * A long list to choose from: rendered page by page, the chosen item in view, one Tab stop with arrow keys.
 * `listProps` go on the scrolling element, which is `position: relative`; each button has its id as `data-item`.
 */
export function useChoiceList<T>(items: readonly T[], options: Options<T>) {
  const { idOf, chosenId, resetKey, reveal = 'nearest' } = options;
  const [root, setRoot] = useState<HTMLElement | null>(null);
  const mustInclude = items.findIndex((item) => idOf(item) === chosenId);
  const { visible, hasMore, loadMore } = useInfiniteList(items, {
    pageSize: PAGE_SIZE,
    resetKey,
    mustInclude,
  });
  useLoadMoreOnScroll(root, { itemSelector: ITEM, hasMore, shown: visible.length, loadMore });

  const lastKey = useRef(resetKey);
  useLayoutEffect(() => {
    if (root && lastKey.current !== resetKey) root.scrollTop = 0;
    lastKey.current = resetKey;
  }, [root, resetKey]);

  const revealedId = useRef<string | null>(null);
  const isListed = mustInclude >= 0;
  useEffect(() => {
    if (!root || !isListed || revealedId.current === chosenId) return;
    // A dialog around the list may not be laid out yet.
    const frame = requestAnimationFrame(() => {
      const item = [...root.querySelectorAll<HTMLElement>(ITEM)].find(
        ({ dataset }) => dataset.item === chosenId,
      );
      if (item) revealItem(root, item, reveal);
      revealedId.current = chosenId;
    });
    return () => cancelAnimationFrame(frame);
  }, [root, chosenId, isListed, reveal]);

  return { visible, hasMore, listProps: { ref: setRoot, ...useRovingFocus(root, ITEM) } };
}
