/** Carries a row's id. */
export const SORT_ID = 'data-sort-id';

/**
 * Where a released row lands.
 * - `onto`: in the place of the outlined row under the pointer; outside the list, nowhere.
 * - `beside`: in the place of the row that the pointer was last over, shown by a line.
 * - `halves`: before or after that row, by the half that the pointer is in.
 */
export type DropRule = 'onto' | 'beside' | 'halves';

/** The first and the last index that a row may take. */
export type SortRange = readonly [first: number, last: number];

const EDGE_PX = 28;
const EDGE_PX_PER_MS = 0.48;
const LONGEST_FRAME_MS = 50;

const clamp = (value: number, low: number, high: number) => Math.min(high, Math.max(low, value));

function scrollerOf(row: HTMLElement): HTMLElement | null {
  for (let box = row.parentElement; box; box = box.parentElement) {
    if (box.scrollHeight > box.clientHeight && /auto|scroll/.test(getComputedStyle(box).overflowY))
      return box;
  }
  return null;
}

interface DragOptions {
  row: HTMLElement;
  /** In list order, the dragged one included. */
  rows: readonly HTMLElement[];
  startY: number;
  rule: DropRule;
  range: SortRange;
}

/** One drag. It marks the rows' elements directly, so that no pointer move renders the list. */
export function startDrag({ row, rows, startY, rule, range }: DragOptions) {
  const from = rows.indexOf(row);
  const scroller = scrollerOf(row);
  const startScroll = scroller?.scrollTop ?? 0;
  // Measured now: the shifted row would extend the scroll range for ever.
  const maxScroll = scroller ? scroller.scrollHeight - scroller.clientHeight : 0;
  let pointer = { x: 0, y: startY };
  let shift = 0;
  let to = from;
  let marked: HTMLElement | undefined;

  function findTarget(): number {
    const { x, y } = pointer;
    const area = (scroller ?? row.parentElement)?.getBoundingClientRect();
    const isInside = !area || (x >= area.left && x <= area.right && y >= area.top && y <= area.bottom);
    if (rule === 'onto' && !isInside) return from;
    for (const [index, candidate] of rows.entries()) {
      const box = candidate.getBoundingClientRect();
      const top = box.top - (index === from ? shift : 0);
      const isOver = (y >= top || index === 0) && (y <= top + box.height || index === rows.length - 1);
      if (!isOver) continue;
      if (rule !== 'halves') return index;
      const slot = y < top + box.height / 2 ? index : index + 1;
      return slot > from ? slot - 1 : slot;
    }
    return to;
  }

  function update(): void {
    if (scroller && scroller.scrollTop > maxScroll) scroller.scrollTop = maxScroll;
    shift = pointer.y - startY + (scroller?.scrollTop ?? 0) - startScroll;
    row.style.setProperty('--dragged', `${shift}px`);
    to = clamp(findTarget(), ...range);
    marked?.removeAttribute('data-drop');
    marked = to === from ? undefined : rows[to];
    marked?.setAttribute('data-drop', rule === 'onto' ? 'onto' : to < from ? 'before' : 'after');
  }

  let frame = 0;
  let lastFrameAt: number | undefined;
  function scrollAtEdges(now: number): void {
    if (!scroller) return;
    const { top, bottom } = scroller.getBoundingClientRect();
    const direction = Number(pointer.y > bottom - EDGE_PX) - Number(pointer.y < top + EDGE_PX);
    const step = Math.min(LONGEST_FRAME_MS, now - (lastFrameAt ?? now)) * EDGE_PX_PER_MS;
    if (direction) scroller.scrollTop = clamp(scroller.scrollTop + direction * step, 0, maxScroll);
    lastFrameAt = now;
    frame = requestAnimationFrame(scrollAtEdges);
  }

  row.toggleAttribute('data-dragged', true);
  row.parentElement?.toggleAttribute('data-sorting', true);
  scroller?.addEventListener('scroll', update, { passive: true });
  frame = requestAnimationFrame(scrollAtEdges);

  return {
    moveTo(x: number, y: number): void {
      pointer = { x, y };
      update();
    },
    /** Clears the marks, and returns the index at which the row would land. */
    end(): number {
      cancelAnimationFrame(frame);
      scroller?.removeEventListener('scroll', update);
      marked?.removeAttribute('data-drop');
      row.removeAttribute('data-dragged');
      row.style.removeProperty('--dragged');
      row.parentElement?.removeAttribute('data-sorting');
      return to;
    },
  };
}
