import { expect, test } from 'vitest';
import { findPlace } from './places.ts';

const toast = { width: 400, height: 70 };
const room = { width: 1000, height: 500 };
const area = (right: number, bottom: number, width: number, height: number, weight = 1) => ({
  right,
  bottom,
  width,
  height,
  weight,
});
const button = area(0, 20, 100, 40, 1e8);
const shown = area(0, 0, 250, 60, 1e4);
const list = Array.from({ length: 8 }, (_, row) => area(50, 30 + row * 60, 200, 50));

test.each([
  ['at the floor, beside what is out of reach', [], [area(450, 0, 100, 40)], 0, 0],
  ['above the button', [], [button], 0, 60],
  ['above a toast', [shown], [], 0, 60],
  ['in the gap that an older toast left', [area(0, 140, 400, 80, 1e4)], [button], 0, 60],
  ['over as little of a list as it can, beside the button', [], [button, ...list], 0, 80],
  ['where it covers least of a list', [], list, 0, 0],
  ['beside a toast rather than over a list', [shown], list, 250, 0],
  ['over a toast rather than over the button', [area(0, 60, 1000, 440, 1e4)], [button], 0, 60],
])('a toast goes %s', (_, toasts, others, right, bottom) => {
  expect(findPlace(toast, room, toasts, others)).toMatchObject({ right, bottom });
});
