import { expect, test } from 'vitest';
import { findPlace } from './places.ts';

const ROOM = 500;
const button = { from: 20, to: 60 };
const toast = { from: 0, to: 70 };
const form = { from: 0, to: 480 };

test.each([
  ['at the floor, below what is out of reach', [{ from: 200, to: 240 }], 0, 0],
  ['above the button', [button], 0, 70],
  ['above the button and the toast that is there', [button, { from: 70, to: 140 }], 0, 150],
  ['in the gap that an older toast left', [toast, { from: 160, to: 230 }], 0, 80],
  ['where it is, though there is room below', [], 80, 80],
  ['away from a button that came in its way', [{ from: 100, to: 140 }], 80, 0],
  ['above the button, though not beside a form that fills the window', [button, form], 0, 70],
  ['above all of a list', [[button, { from: 70, to: 110 }]], 0, 120],
  ['at the floor, where a list leaves no room', [[button, { from: 70, to: 480 }]], 0, 0],
  ['over another toast rather than over the button', [button, { from: 70, to: 450 }], 0, 70],
])('a toast goes %s', (_, inTheWay, present, place) => {
  expect(findPlace(70, ROOM, inTheWay, present)).toBe(place);
});
