/*
 * Handles the keys that move a row. A key press works out the target, asks `drag` to move the row,
 * and remembers the request; once the list has rendered anew, the layout effect finds the row,
 * gives it the focus back and scrolls to it. The announcement is text for the caller to put on the
 * page.
 */
import type { RefObject } from 'react';
import { useLayoutEffect, useRef, useState } from 'react';
import { focusedElement, focusOn } from '#launcher/kit/layers/focus.ts';
import { useT } from '#launcher/kit/text.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { MoveKey } from './mapping-row.tsx';
import type { MappingDrag } from './use-mapping-drag.ts';

interface Options {
  visibleMappings: readonly TriggerMapping[];
  drag: Pick<MappingDrag, 'moveMapping' | 'positionOf'>;
  describe: (mapping: TriggerMapping) => string;
  listRef: RefObject<HTMLElement | null>;
}

/**
 * Positions count from 0 and stay within the list. Of 5 rows, the arrow down takes 2 to 3 and
 * leaves 4 at 4; the arrow up leaves 0 at 0.
 */
function targetOf(key: MoveKey, from: number, total: number): number {
  if (key === 'Home') return 0;
  if (key === 'End') return total - 1;
  return Math.min(total - 1, Math.max(0, from + (key === 'ArrowUp' ? -1 : 1)));
}

/** Moves rows by key: the focus goes along, and the new place is said aloud. */
export function useRowMoves({ visibleMappings, drag, describe, listRef }: Options) {
  const t = useT();
  const [announcement, setAnnouncement] = useState('');
  // The move that the next renders have to follow up; null when there is none.
  const moved = useRef<{ id: string; target: number } | null>(null);

  const move = useStableCallback((mapping: TriggerMapping, key: MoveKey) => {
    const total = visibleMappings.length;
    // Where it stands now, which need not be where it was drawn.
    const from = drag.positionOf(mapping.id);
    const target = targetOf(key, from, total);
    // A move that didn't happen is neither announced nor followed up.
    if (!drag.moveMapping(from, target)) return;
    moved.current = { id: mapping.id, target };
    setAnnouncement(
      t('{name} moved to position {position} of {total}', {
        name: describe(mapping),
        position: target + 1,
        total,
      }),
    );
  });

  useLayoutEffect(() => {
    const request = moved.current;
    const at = request ? visibleMappings.findIndex(({ id }) => id === request.id) : -1;
    // A row that isn't in the list at present keeps its request for a later render.
    if (!request || at < 0) return;
    const row = listRef.current?.children[at];
    // A row that is put elsewhere in the page loses the focus on the way.
    if (!focusedElement()) focusOn(row?.querySelector<HTMLElement>('button'));
    row?.scrollIntoView({ block: 'nearest' });
    // The list may render before the row has arrived, so the request stays until it stands at its
    // target.
    if (at === request.target) moved.current = null;
  }, [visibleMappings, listRef]);

  return { move, announcement };
}
