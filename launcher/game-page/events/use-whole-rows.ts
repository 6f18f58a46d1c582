import type { RefObject } from 'react';
import { useLayoutEffect } from 'react';

/** The height of the rows that cut as a whole; 0 when not even the first does. */
function wholeRowsHeight(list: HTMLElement, available: number): number {
  let height = 0;
  for (const row of list.children as HTMLCollectionOf<HTMLElement>) {
    const bottom = row.offsetTop + row.offsetHeight;
    if (bottom > available + 0.5) break;
    height = bottom;
  }
  return Math.floor(height);
}

/** Cuts a list to whole rows, and marks its wrapper with `data-more` while rows follow below. */
export function useWholeRows(
  wrapper: RefObject<HTMLElement | null>,
  list: RefObject<HTMLElement | null>,
): void {
  useLayoutEffect(() => {
    const box = wrapper.current;
    const rows = list.current;
    if (!box || !rows) return;

    const mark = () =>
      box.toggleAttribute('data-more', rows.scrollTop + rows.clientHeight < rows.scrollHeight - 1);
    function cut() {
      if (!box || !rows) return;
      const { scrollTop } = rows;
      rows.style.height = '';
      rows.style.flex = '';
      const available = box.clientHeight;
      const height = rows.scrollHeight > available + 1 ? wholeRowsHeight(rows, available) : 0;
      if (height > 0) {
        rows.style.height = `${height}px`;
        rows.style.flex = 'none';
      }
      // The list was higher for a moment, which may have moved it.
      rows.scrollTop = scrollTop;
      mark();
    }

    let frame = 0;
    const cutSoon = () => {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(cut);
    };
    const sizes = new ResizeObserver(cutSoon);
    const changes = new MutationObserver(cutSoon);
    cut();
    sizes.observe(box);
    changes.observe(rows, { childList: true });
    rows.addEventListener('scroll', mark, { passive: true });
    return () => {
      cancelAnimationFrame(frame);
      sizes.disconnect();
      changes.disconnect();
      rows.removeEventListener('scroll', mark);
    };
  }, [wrapper, list]);
}
