import { useLayoutEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { RowPage } from './row-pages.ts';
import { fallbackPages, wholeRowPages } from './row-pages.ts';

/** Pages of whole rows for `box`, measured on `copy`: an invisible grid in the box that holds a card for every item. */
export function useWholeRowPages(items: readonly unknown[]) {
  const box = useRef<HTMLDivElement>(null);
  const copy = useRef<HTMLUListElement>(null);
  const [measured, setMeasured] = useState<RowPage[]>([]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: other items are other cards in the copy.
  useLayoutEffect(() => {
    const [frame, grid] = [box.current, copy.current];
    if (!frame || !grid) return;
    const measure = () => {
      const cards = frame.clientHeight ? [...grid.children].map((card) => card.getBoundingClientRect()) : [];
      const pages = wholeRowPages(cards, frame.clientHeight);
      setMeasured((last) => (JSON.stringify(last) === JSON.stringify(pages) ? last : pages));
    };
    measure();
    // At once, so that no frame shows the split of the old size. The copy's size also follows a font that arrives.
    const observer = new ResizeObserver(() => flushSync(measure));
    observer.observe(frame);
    observer.observe(grid);
    return () => observer.disconnect();
  }, [items]);

  return { box, copy, pages: measured.length ? measured : fallbackPages(items.length) };
}
