import type { RefObject } from 'react';
import { useCallback, useEffect, useLayoutEffect, useState } from 'react';

/** Marks the direct children that are rows. */
export const FOLD_ITEM = { 'data-fold-item': true };

const FADE = 20;

export interface Fold {
  /** How many rows to render. */
  shown: number;
  hiddenCount: number;
  open: boolean;
  /** Whether the fold button is shown. */
  folds: boolean;
  toggle: () => void;
  /** Call after a row has changed its height. */
  remeasure: () => void;
  onScroll: () => void;
  className: string;
}

/** The rows that fit above the reserve: never all, or there would be nothing to unfold, and never none. */
function countFitting(list: HTMLElement, count: number, reserve: number): number {
  if (list.scrollHeight <= list.clientHeight + 1) return count;
  const limit = list.getBoundingClientRect().top + list.clientHeight - reserve;
  const rows = [...list.querySelectorAll(':scope > [data-fold-item]')];
  const cut = rows.findIndex((row) => row.getBoundingClientRect().bottom > limit);
  return Math.max(1, Math.min(count - 1, cut < 0 ? rows.length : cut));
}

/** Truncates a list to the rows that fit its box, until it is unfolded. */
export function useFold(list: RefObject<HTMLElement | null>, count: number, reserve = 46): Fold {
  // Measures with every row rendered, before paint.
  const [isMeasuring, setMeasuring] = useState(true);
  const [fitting, setFitting] = useState(count);
  const [open, setOpen] = useState(false);
  const remeasure = useCallback(() => setMeasuring(true), []);

  const setFades = useCallback(() => {
    const box = list.current;
    if (!box) return;
    const below = box.scrollHeight - box.clientHeight - box.scrollTop;
    box.style.setProperty('--fade-top', `${open && box.scrollTop > 2 ? FADE : 0}px`);
    box.style.setProperty('--fade-bottom', `${open && below > 2 ? FADE : 0}px`);
  }, [list, open]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: measures again when the row count changes.
  useLayoutEffect(remeasure, [count]);
  useLayoutEffect(() => {
    if (!isMeasuring) return;
    setMeasuring(false);
    if (list.current && !open) {
      // What is scrolled away would count as fitting.
      list.current.scrollTo({ top: 0 });
      setFitting(countFitting(list.current, count, reserve));
    }
    setFades();
  }, [isMeasuring, list, open, count, reserve, setFades]);

  useEffect(() => {
    let frame = 0;
    const resized = () => {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(remeasure);
    };
    window.addEventListener('resize', resized);
    return () => {
      window.removeEventListener('resize', resized);
      cancelAnimationFrame(frame);
    };
  }, [remeasure]);

  const shown = isMeasuring || open ? count : Math.min(fitting, count);
  return {
    shown,
    hiddenCount: count - Math.min(fitting, count),
    open,
    folds: !isMeasuring && (open || shown < count),
    toggle() {
      setOpen(!open);
      remeasure();
    },
    remeasure,
    onScroll: setFades,
    className: open ? 'qp-fold qp-fold--open' : 'qp-fold',
  };
}
