import type { Box, Placement, Size } from '../layers/anchored-layer.tsx';

const GAP = 6;
const EDGE = 8;

/** Below the anchor, above it where only that fits, or over it where neither does; never outside the window. */
export function placeMenu(align: 'left' | 'right', anchor: Box, menu: Size, view: Size): Placement {
  const below = anchor.bottom + GAP;
  const above = anchor.top - menu.height - GAP;
  const opensUpwards = below + menu.height > view.height - EDGE && above > EDGE;
  const wanted = align === 'left' ? anchor.left : anchor.right - menu.width;
  return {
    top: opensUpwards ? above : Math.max(EDGE, Math.min(below, view.height - menu.height - EDGE)),
    left: Math.max(EDGE, Math.min(view.width - menu.width - EDGE, wanted)),
    '--from': opensUpwards ? '6px' : '-6px',
  };
}
