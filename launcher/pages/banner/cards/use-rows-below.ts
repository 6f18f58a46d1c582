import { useLayoutEffect, useState } from 'react';
import { SORT_ID } from '#launcher/kit/lists/sortable-drag.ts';

function countRowsBelow(list: HTMLElement): number {
  if (list.scrollHeight - list.clientHeight <= 1) return 0;
  const limit = list.getBoundingClientRect().bottom - 2;
  const rows = [...list.querySelectorAll(`[${SORT_ID}]`)];
  return rows.filter((row) => row.getBoundingClientRect().bottom > limit).length;
}

/** How many rows the list's lower edge cuts off, wholly or in part. */
export function useRowsBelow(list: HTMLElement | null): number {
  const [count, setCount] = useState(0);
  // After every render, since any of them may add a row or a divider.
  useLayoutEffect(() => setCount(list ? countRowsBelow(list) : 0));
  useLayoutEffect(() => {
    if (!list) return;
    const measure = () => setCount(countRowsBelow(list));
    const observer = new ResizeObserver(measure);
    observer.observe(list, { box: 'border-box' });
    list.addEventListener('scroll', measure, { passive: true });
    return () => {
      observer.disconnect();
      list.removeEventListener('scroll', measure);
    };
  }, [list]);
  return count;
}
