/*
 * Checks where `placeMenu` puts a menu in a window of 1000 by 700, with all sizes given as plain
 * numbers, so no layout is needed.
 */
import { expect, test } from 'vitest';
import { placeMenu } from './place-menu.ts';

const view = { width: 1000, height: 700 };
const menu = { width: 240, height: 200 };
const anchorAt = (left: number, top: number) => ({ left, top, right: left + 40, bottom: top + 40 });

// Below is 140 + 6 = 146, above is 600 - 200 - 6 = 394. Where neither fits, the bottom edge
// decides: 700 - 400 - 8 = 292.
test.each([
  ['opens below its button', 'left', anchorAt(100, 100), menu, [100, 146]],
  ['ends where its button ends', 'right', anchorAt(500, 100), menu, [300, 146]],
  ['opens above when only that fits', 'left', anchorAt(100, 600), menu, [100, 394]],
  ['covers its button when neither fits', 'left', anchorAt(100, 300), { ...menu, height: 400 }, [100, 292]],
  ['stays inside the left edge', 'right', anchorAt(0, 100), menu, [8, 146]],
  ['stays inside the right edge', 'left', anchorAt(950, 100), menu, [752, 146]],
  ['begins at the edge when it is too wide', 'left', anchorAt(950, 100), { ...menu, width: 1200 }, [8, 146]],
] as const)('a menu %s', (_, align, anchor, size, [left, top]) => {
  expect(placeMenu(align, anchor, size, view)).toMatchObject({ left, top });
});
