import { expect, test } from 'vitest';
import { restoredBounds } from './main-window.ts';

test.each([
  [
    { x: 0, y: 0, width: 2560, height: 1400 },
    { x: 256, y: 140, width: 2048, height: 1120 },
  ],
  [
    { x: -1280, y: 40, width: 1280, height: 800 },
    { x: -1190, y: 80, width: 1100, height: 720 },
  ],
  [
    { x: 0, y: 0, width: 1024, height: 700 },
    { x: 0, y: 0, width: 1024, height: 700 },
  ],
])('on a screen of %o', (area, bounds) => {
  expect(restoredBounds(area)).toEqual(bounds);
});
