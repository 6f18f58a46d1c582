/*
 * Checks findPlace with a toast of 400 by 70 in a room of 1000 by 500. Each case gives obstacles
 * and the expected offsets from the corner, where distance, at 1e4 / 400 = 25 per pixel, competes
 * with weight times covered area.
 */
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
const footer = area(0, 20, 1000, 40, 1e8);
const shown = area(0, 0, 250, 60, 1e4);
const rows = (right: number, width: number, weight = 1) =>
  Array.from({ length: 8 }, (_, row) => area(right, 30 + row * 60, width, 50, weight));
/**
 * In the corner a toast covers 40 px of the lowest row, at a cost of 40 × 200 × 4 = 32000;
 * standing 250 px aside costs 250 × 25 = 6250.
 */
const buttons = rows(50, 200, 4);

test.each([
  ['at the floor, beside what is out of reach', [area(450, 0, 100, 40)], 0, 0],
  ['above the button', [button], 0, 60],
  ['above a toast', [shown], 0, 60],
  ['in the gap that an older toast left', [area(0, 140, 400, 80, 1e4), footer], 0, 60],
  ['over as little of a list as it can, above the buttons', [footer, ...rows(0, 1000)], 0, 80],
  ['over a little of a list rather than far from the corner', rows(50, 200, 0.5), 0, 0],
  ['beside many buttons rather than over them', buttons, 250, 0],
  ['beside a toast rather than over many buttons', [shown, ...buttons], 250, 0],
  ['over a toast rather than over the buttons', [area(0, 60, 1000, 440, 1e4), footer], 0, 60],
])('a toast goes %s', (_, obstacles, right, bottom) => {
  expect(findPlace(toast, room, obstacles)).toMatchObject({ right, bottom });
});
