import type { RefObject } from 'react';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { focusedElement, focusOn, isTextField } from '../layers/focus.ts';

type Rows = readonly { id: string }[];

/** Rows to bring into sight: the first of them, as soon as the list has it. */
export interface WantedRows {
  ids: ReadonlySet<string>;
  takesFocus?: boolean;
}

/** Scrolls to the first wanted row, as soon as the list has one. */
export function useScrollToRow(
  list: RefObject<HTMLElement | null>,
  rows: Rows,
  wanted: WantedRows | null,
  onShown: () => void,
): void {
  const index = wanted ? rows.findIndex(({ id }) => wanted.ids.has(id)) : -1;
  const show = useEffectEvent(() => {
    const row = list.current?.children[index];
    // Of several, as many as fit.
    row?.scrollIntoView({ block: wanted && wanted.ids.size > 1 ? 'start' : 'nearest' });
    // It may be late, and somebody types already. Its grip comes first, where an arrow key would move it.
    if (wanted?.takesFocus && !isTextField(focusedElement()))
      focusOn(row?.querySelector<HTMLElement>('button:not([data-grip])'));
    onShown();
  });
  useEffect(() => {
    if (index < 0) return;
    // A frame later, because the list resizes its rows when one is added.
    const frame = requestAnimationFrame(() => show());
    return () => cancelAnimationFrame(frame);
  }, [index]);
}

/**
 * Scrolls to what joins a list, which in a long one would be out of sight. Another list in its place stays at its top.
 * The new row takes the focus where the button that adds one scrolls away.
 */
export function useScrollToNewRows(
  list: RefObject<HTMLElement | null>,
  rows: Rows,
  focus: Pick<WantedRows, 'takesFocus'> = {},
): void {
  const before = useRef(rows);
  const [wanted, setWanted] = useState<WantedRows | null>(null);
  useEffect(() => {
    const known = new Set(before.current.map(({ id }) => id));
    before.current = rows;
    const added = rows.map(({ id }) => id).filter((id) => !known.has(id));
    if (added.length && added.length < rows.length) setWanted({ ids: new Set(added), ...focus });
  });
  useScrollToRow(list, rows, wanted, () => setWanted(null));
}
