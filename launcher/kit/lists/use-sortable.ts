import type { KeyboardEvent, PointerEvent } from 'react';
import { useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { focusedElement, focusOn } from '../layers/focus.ts';
import { useT } from '../text.ts';
import { useStableCallback } from '../use-stable-callback.ts';
import './sortable.css';
import type { DropRule, SortRange } from './sortable-drag.ts';
import { SORT_ID, startDrag } from './sortable-drag.ts';

export interface SortMove {
  /** The whole new order. */
  ids: string[];
  from: number;
  to: number;
  by: 'pointer' | 'key';
}

interface Options {
  ids: readonly string[];
  onMove: (move: SortMove) => void;
  /** A row's name in the announcement of a keyboard move. */
  nameOf: (id: string) => string;
  drop?: DropRule;
  /** Keeps a row within its block. */
  rangeOf?: (index: number) => SortRange;
  /** Pixels that the pointer must travel before a press becomes a drag. */
  threshold?: number;
  disabled?: boolean;
}

/** Stable, so memoised rows don't render again. */
export interface SortHandlers {
  /** For the grip, or for the row when all of it is the handle. */
  onPointerDown: (event: PointerEvent<HTMLElement>) => void;
  /** For the grip. */
  onKeyDown: (event: KeyboardEvent<HTMLElement>) => void;
}

/** Spread on each row's element. The rows are siblings. */
export const sortableRow = (id: string) => ({ [SORT_ID]: id });

const KEY_STEPS = new Map([
  ['ArrowUp', -1],
  ['ArrowDown', 1],
  ['Home', Number.NEGATIVE_INFINITY],
  ['End', Number.POSITIVE_INFINITY],
]);

const rowOf = (element: Element) => element.closest<HTMLElement>(`[${SORT_ID}]`);

/** Reorders a list by pointer and by key. `announcement` belongs in a polite live region. */
export function useSortable(options: Options): { handlers: SortHandlers; announcement: string } {
  const { ids, onMove, nameOf, drop = 'onto', rangeOf, threshold = 4, disabled } = options;
  const t = useT();
  const [announcement, setAnnouncement] = useState('');
  // Follows each move at once: the next key may come before the list has rendered.
  const order = useRef(ids);
  const keyMove = useRef<{ grip: HTMLElement; id: string; to: number } | null>(null);
  const press = useRef<AbortController | null>(null);

  useLayoutEffect(() => {
    order.current = ids;
    if (!keyMove.current) return;
    const { grip, id, to } = keyMove.current;
    // An element that moves in the document loses the focus.
    if (!focusedElement()) focusOn(grip);
    rowOf(grip)?.scrollIntoView({ block: 'nearest' });
    if (ids[to] === id || !ids.includes(id)) keyMove.current = null;
  }, [ids]);
  useEffect(() => () => press.current?.abort(), []);

  const range = (index: number): SortRange => rangeOf?.(index) ?? [0, order.current.length - 1];

  const move = useStableCallback((id: string, from: number, to: number, by: SortMove['by']) => {
    // The list may have changed under the pointer.
    if (from === to || order.current[from] !== id) return;
    const next = order.current.toSpliced(from, 1).toSpliced(to, 0, id);
    order.current = next;
    onMove({ ids: next, from, to, by });
  });

  const onKeyDown = useStableCallback((event: KeyboardEvent<HTMLElement>) => {
    const step = KEY_STEPS.get(event.key);
    const id = rowOf(event.currentTarget)?.getAttribute(SORT_ID);
    if (!step || !id || disabled) return;
    event.preventDefault();
    const from = order.current.indexOf(id);
    if (from < 0) return;
    const [first, last] = range(from);
    const to = Math.min(last, Math.max(first, from + step));
    if (to === from) return;
    keyMove.current = { grip: event.currentTarget, id, to };
    move(id, from, to, 'key');
    const place = { name: nameOf(id), position: to + 1, total: order.current.length };
    setAnnouncement(t('{name} moved to position {position} of {total}', place));
  });

  const onPointerDown = useStableCallback((down: PointerEvent<HTMLElement>) => {
    const { currentTarget: handle, pointerId, clientY: startY } = down;
    const row = rowOf(handle);
    const id = row?.getAttribute(SORT_ID);
    if (!row || !id || disabled || down.button !== 0 || ids.length < 2) return;
    const rows = [...(row.parentElement?.querySelectorAll<HTMLElement>(`:scope > [${SORT_ID}]`) ?? [])];
    const from = rows.indexOf(row);

    press.current?.abort();
    const thisPress = new AbortController();
    press.current = thisPress;
    let drag: ReturnType<typeof startDrag> | undefined;
    let to = from;
    thisPress.signal.addEventListener('abort', () => {
      to = drag?.end() ?? from;
    });
    const listen = <K extends keyof WindowEventMap>(type: K, listener: (event: WindowEventMap[K]) => void) =>
      window.addEventListener(type, listener, { signal: thisPress.signal, capture: true });

    listen('pointermove', (event) => {
      if (event.pointerId !== pointerId) return;
      if (event.buttons === 0) return thisPress.abort();
      if (!drag) {
        if (Math.abs(event.clientY - startY) < threshold) return;
        handle.setPointerCapture(pointerId);
        drag = startDrag({ row, rows, startY, rule: drop, range: range(from) });
      }
      drag.moveTo(event.clientX, event.clientY);
    });
    listen('pointerup', (event) => {
      if (event.pointerId !== pointerId) return;
      thisPress.abort();
      move(id, from, to, 'pointer');
    });
    listen('pointercancel', () => thisPress.abort());
    listen('keydown', (event) => {
      if (event.key !== 'Escape' || !drag) return;
      event.preventDefault();
      event.stopImmediatePropagation();
      thisPress.abort();
    });
  });

  const handlers = useMemo(() => ({ onPointerDown, onKeyDown }), [onPointerDown, onKeyDown]);
  return { handlers, announcement };
}
