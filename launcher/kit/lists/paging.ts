import { useCallback, useEffect, useEffectEvent, useMemo, useState } from 'react';

interface PagingOptions {
  pageSize: number;
  /** Changes with the list's filter or order, and takes it back to the first page. */
  resetKey: string;
  /** The index of an item that has to be shown; negative for none. */
  mustInclude?: number;
}

/** How many items of a long list to render. */
export function useInfiniteCount(total: number, { pageSize, resetKey, mustInclude = -1 }: PagingOptions) {
  const [stored, setStored] = useState({ resetKey, count: pageSize });
  const required = Math.ceil((mustInclude + 1) / pageSize) * pageSize;
  // Derived while rendering: an effect would let the old, long list flash at each new search.
  const count = Math.max(required, stored.resetKey === resetKey ? stored.count : pageSize);
  if (count !== stored.count || resetKey !== stored.resetKey) setStored({ resetKey, count });

  const loadMore = useCallback(
    () => setStored((latest) => ({ ...latest, count: latest.count + pageSize })),
    [pageSize],
  );
  return { shown: Math.min(total, count), hasMore: count < total, loadMore };
}

export function useInfiniteList<T>(items: readonly T[], options: PagingOptions) {
  const { shown, hasMore, loadMore } = useInfiniteCount(items.length, options);
  const visible = useMemo(() => (hasMore ? items.slice(0, shown) : items), [items, shown, hasMore]);
  return { visible, hasMore, loadMore };
}

interface LoadMoreOptions {
  itemSelector: string;
  hasMore: boolean;
  shown: number;
  loadMore: () => void;
  /** In pixels. */
  margin?: number;
}

/** Asks for the next page when the last item in the scrolling `root` comes near. */
export function useLoadMoreOnScroll(root: HTMLElement | null, options: LoadMoreOptions): void {
  const { itemSelector, hasMore, shown, margin = 240 } = options;
  const loadMore = useEffectEvent(options.loadMore);
  useEffect(() => {
    // A new observer for each count reports at once, so a tall list fills itself.
    if (!root || !hasMore || shown === 0) return;
    const nearEnd = new IntersectionObserver(
      (entries) => entries.some(({ isIntersecting }) => isIntersecting) && loadMore(),
      { root, rootMargin: `0px 0px ${margin}px` },
    );
    let watched: Element | undefined;
    const watchLast = () => {
      const last = [...root.querySelectorAll(itemSelector)].at(-1);
      if (last === watched) return;
      watched = last;
      nearEnd.disconnect();
      if (last) nearEnd.observe(last);
    };
    const changes = new MutationObserver(watchLast);
    changes.observe(root, { childList: true, subtree: true });
    watchLast();
    return () => {
      changes.disconnect();
      nearEnd.disconnect();
    };
  }, [root, itemSelector, hasMore, shown, margin]);
}
