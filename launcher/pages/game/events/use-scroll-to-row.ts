import type { RefObject } from 'react';
import { useEffect, useState } from 'react';

/** Returns a function that scrolls to a row by its id, as soon as the list has that row. */
export function useScrollToRow(
  list: RefObject<HTMLElement | null>,
  rows: readonly { id: string }[],
): (id: string) => void {
  const [wantedId, setWantedId] = useState<string | null>(null);
  const index = rows.findIndex(({ id }) => id === wantedId);
  useEffect(() => {
    if (index < 0) return;
    // A frame later, because the list resizes its rows when one is added.
    const frame = requestAnimationFrame(() => {
      list.current?.children[index]?.scrollIntoView({ block: 'nearest' });
      setWantedId(null);
    });
    return () => cancelAnimationFrame(frame);
  }, [list, index]);
  return setWantedId;
}
