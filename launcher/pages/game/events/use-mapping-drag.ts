import type { PointerEvent } from 'react';
import { useLayoutEffect, useRef, useState } from 'react';
import { useReorderTriggerMappings } from '#launcher/data/mapping-changes.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';

/** Carries a row's place in the list. */
export const DRAG_INDEX = 'data-mapping-drag-index';
/** Marks the row that is being carried; `--dragged` is how far. */
const DRAGGED = 'data-dragged';
const THRESHOLD_PX = 4;

interface Drag {
  row: HTMLElement;
  mappingId: string;
  from: number;
  to: number | null;
  startY: number;
  isActive: boolean;
}

const indexOf = (row: Element | null | undefined): number | null => {
  const index = row?.getAttribute(DRAG_INDEX);
  return index == null ? null : Number(index);
};
const rowAt = (element: Element | null) => element?.closest<HTMLElement>(`[${DRAG_INDEX}]`);

interface Options {
  visibleMappings: readonly TriggerMapping[];
  gameId: string;
  platform: LivePlatform;
}

/** Moves gift events by pointer and by key. */
export function useMappingDrag({ visibleMappings, gameId, platform }: Options) {
  const reorder = useReorderTriggerMappings();
  const [mappingDragIndex, setDragIndex] = useState<number | null>(null);
  const [mappingDropIndex, setDropIndex] = useState<number | null>(null);
  const drag = useRef<Drag | null>(null);

  /** Follows each move at once: the next key may come before the list has been drawn again. */
  const listed = useRef<readonly TriggerMapping[]>(visibleMappings);
  useLayoutEffect(() => {
    listed.current = visibleMappings;
  }, [visibleMappings]);

  const moveMapping = useStableCallback((from: number, to: number): boolean => {
    const list = [...listed.current];
    const moved = list[from];
    if (from === to || !moved || !list[to]) return false;
    list.splice(from, 1);
    list.splice(to, 0, moved);
    listed.current = list;
    reorder.mutate({ gameId, platform, orderedIds: list.map(({ id }) => id) });
    return true;
  });

  const handleGripPointerDown = useStableCallback((event: PointerEvent<HTMLElement>) => {
    const row = rowAt(event.currentTarget);
    const from = indexOf(row);
    const mapping = from === null ? undefined : listed.current[from];
    if (event.button !== 0 || !row || from === null || !mapping) return;
    event.preventDefault();
    event.currentTarget.setPointerCapture(event.pointerId);
    drag.current = { row, mappingId: mapping.id, from, to: from, startY: event.clientY, isActive: false };
  });

  const handleGripPointerMove = useStableCallback(({ clientX, clientY }: PointerEvent<HTMLElement>) => {
    const present = drag.current;
    if (!present) return;
    const distance = clientY - present.startY;
    if (!present.isActive) {
      if (Math.abs(distance) < THRESHOLD_PX) return;
      present.isActive = true;
      present.row.toggleAttribute(DRAGGED, true);
      setDragIndex(present.from);
    }
    present.row.style.setProperty('--dragged', `${distance}px`);
    present.to = indexOf(rowAt(document.elementFromPoint(clientX, clientY)));
    setDropIndex(present.to);
  });

  const handleGripPointerEnd = useStableCallback((event: PointerEvent<HTMLElement>, commits: boolean) => {
    const ended = drag.current;
    if (!ended) return;
    drag.current = null;
    if (event.currentTarget.hasPointerCapture(event.pointerId))
      event.currentTarget.releasePointerCapture(event.pointerId);
    ended.row.toggleAttribute(DRAGGED, false);
    ended.row.style.removeProperty('--dragged');
    setDragIndex(null);
    setDropIndex(null);
    const { isActive, from, to, mappingId } = ended;
    // The list may have changed under the pointer.
    if (commits && isActive && to !== null && listed.current[from]?.id === mappingId) moveMapping(from, to);
  });

  return {
    mappingDragIndex,
    mappingDropIndex,
    moveMapping,
    /** Where a gift event stands now, or -1. */
    positionOf: useStableCallback((mappingId: string) =>
      listed.current.findIndex(({ id }) => id === mappingId),
    ),
    handleGripPointerDown,
    handleGripPointerMove,
    handleGripPointerEnd,
  };
}
export type MappingDrag = ReturnType<typeof useMappingDrag>;
