import type { RefObject } from 'react';
import { useEffect, useEffectEvent } from 'react';
import { focusOn } from '#launcher/kit/layers/focus.ts';
import type { WantedRows } from './use-mappings-controller.ts';

/** Scrolls to the first wanted row, as soon as the list has one. */
export function useScrollToRow(
  list: RefObject<HTMLElement | null>,
  rows: readonly { id: string }[],
  wanted: WantedRows | null,
  onShown: () => void,
): void {
  const index = wanted ? rows.findIndex(({ id }) => wanted.ids.has(id)) : -1;
  const show = useEffectEvent(() => {
    const row = list.current?.children[index];
    // Of several, as many as fit.
    row?.scrollIntoView({ block: wanted && wanted.ids.size > 1 ? 'start' : 'nearest' });
    // Its grip comes first, where an arrow key would move it.
    if (wanted?.takesFocus) focusOn(row?.querySelector<HTMLElement>('button:not([data-grip])'));
    onShown();
  });
  useEffect(() => {
    if (index < 0) return;
    // A frame later, because the list resizes its rows when one is added.
    const frame = requestAnimationFrame(() => show());
    return () => cancelAnimationFrame(frame);
  }, [index]);
}
