/*
 * Lays out a number of cards or tiles in rows around a centre point. Both exported functions take
 * ceil(sqrt(count)) columns and pass one geometry's sizes to a shared routine, which gives each
 * slot its row, column and position. Slots are numbered in reading order.
 */
import { LUCKY_CARD_GEOMETRY, LUCKY_TILES_GEOMETRY } from '../geometry.ts';
import { sequence } from './math.ts';
import type { CardGrid } from './types.ts';

type Layout = Record<'width' | 'height' | 'gapX' | 'gapY' | 'centerX' | 'centerY', number>;

/** Rows fill from the left; a short last row is centred. */
function centredGrid(count: number, cols: number, layout: Layout): CardGrid {
  // Zero items also mean zero columns, and 0 / 0 would make the row count NaN.
  if (count <= 0) return { count: 0, cols: 0, rows: 0, slots: [], width: 0, height: 0 };
  const rows = Math.ceil(count / cols);
  const pitchX = layout.width + layout.gapX;
  const pitchY = layout.height + layout.gapY;
  const slots = sequence(count, (slot) => {
    const row = Math.floor(slot / cols);
    const col = slot % cols;
    // With 5 items in 3 columns the second row holds 2, so they sit half a pitch left and right of
    // the centre.
    const inRow = Math.min(cols, count - row * cols);
    const x = layout.centerX + (col - (inRow - 1) / 2) * pitchX;
    return { slot, row, col, x, y: layout.centerY + (row - (rows - 1) / 2) * pitchY };
  });
  return {
    count,
    cols,
    rows,
    slots,
    width: cols * pitchX - layout.gapX,
    height: rows * pitchY - layout.gapY,
  };
}

const squareColumns = (count: number) => Math.ceil(Math.sqrt(count));

export function gridFor(count: number): CardGrid {
  const { spotlight, stageCenterX: centerX, stageCenterY: centerY } = LUCKY_CARD_GEOMETRY;
  return centredGrid(count, squareColumns(count), { ...spotlight, centerX, centerY });
}

export function tileGridFor(count: number): CardGrid {
  const { size, gap, centerX, centerY } = LUCKY_TILES_GEOMETRY;
  return centredGrid(count, squareColumns(count), {
    width: size,
    height: size,
    gapX: gap,
    gapY: gap,
    centerX,
    centerY,
  });
}
