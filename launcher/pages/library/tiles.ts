import { useState } from 'react';
import { useBoxSize } from '#scenes/common/use-box-size.ts';

const GAP = 16;
const UNMEASURED_COLUMNS = 6;

export const SHELF_TILES = { minWidth: 196, minColumns: 2 };
export const GRID_TILES = { minWidth: 176, minColumns: 1 };

/** A row of equal tiles: spread `track` on it, and it has as many `columns` as fit. */
export function useTileColumns({ minWidth, minColumns }: typeof SHELF_TILES) {
  const [element, ref] = useState<HTMLElement | null>(null);
  const { width } = useBoxSize(element);
  const columns = width
    ? Math.max(minColumns, Math.floor((width + GAP) / (minWidth + GAP)))
    : UNMEASURED_COLUMNS;
  const style = { gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`, columnGap: GAP };
  return { columns, track: { ref, style } };
}
