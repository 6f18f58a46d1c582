import type { RefObject } from 'react';
import { useLayoutEffect } from 'react';
import './whole-rows.css';

/** Rows of this height may grow up to `max` to use the room that is left over; they read `--row-height`. */
interface Stretch {
  min: number;
  max: number;
}

/** How many rows fit as a whole, and how high they are together. */
function wholeRows(list: HTMLElement, available: number): { count: number; height: number } {
  let height = 0;
  let count = 0;
  for (const row of list.children as HTMLCollectionOf<HTMLElement>) {
    const bottom = row.offsetTop + row.offsetHeight;
    if (bottom > available + 0.5) break;
    height = bottom;
    count += 1;
  }
  return { count, height: Math.floor(height) };
}

/** Cuts a list to whole rows, and fades the last one while more follow: its wrapper has `data-more`. The list is positioned. */
export function useWholeRows(
  wrapper: RefObject<HTMLElement | null>,
  list: RefObject<HTMLElement | null>,
  stretch?: Stretch,
): void {
  const { min, max } = stretch ?? {};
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
      rows.style.removeProperty('--row-height');
      const available = box.clientHeight;
      const { count, height } = wholeRows(rows, available);
      if (count > 0 && rows.scrollHeight > available + 1) {
        const share = Math.floor((available - height) / count);
        if (min && max) rows.style.setProperty('--row-height', `${Math.min(max, min + share)}px`);
        rows.style.height = `${wholeRows(rows, available).height}px`;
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
    // Rows are equally high, so a full feed that swaps them needs no new cut, and none of its forced layouts.
    let count = rows.childElementCount;
    const changes = new MutationObserver(() => {
      if (count !== rows.childElementCount) cut();
      count = rows.childElementCount;
    });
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
  }, [wrapper, list, min, max]);
}
