import { expect, test } from 'vitest';
import { bindBlanks, cutUnits, formatClock, initialOf, truncateText } from './text.ts';

test.each([
  ['🎁🎁🎁', 3, true, '🎁🎁🎁'],
  ['🎁🎁🎁', 2, false, '🎁🎁'],
  ['🎁🎁🎁', 2, true, '🎁…'],
  ['Big storm', 5, true, 'Big…'],
  ['Storm', 1, true, '…'],
  ['Storm', 0, true, ''],
])('truncateText(%s, %i, %s) is "%s"', (text, max, ellipsis, cut) => {
  expect(truncateText(text, max, ellipsis)).toBe(cut);
});

test.each([
  ['🎁🎁', 4, '🎁🎁'],
  ['🎁🎁', 3, '🎁'],
  ['Storm', 3, 'Sto'],
  ['Storm', -1, ''],
])('cutUnits(%s, %i) is "%s"', (text, max, cut) => {
  expect(cutUnits(text, max)).toBe(cut);
});

test.each([
  ['', '?'],
  [' @anna', 'A'],
  ['a\u030angström', 'A\u030a'],
  ['Z\u0351\u036b\u0343\u036aalgo', 'Z\u0351\u036b'],
  ['👨‍👩‍👧 Smiths', '👨‍👩‍👧'],
  ['🇯🇵 kei', '🇯🇵'],
])('the initial of "%s" is %s', (name, initial) => {
  expect(initialOf(name)).toBe(initial);
});

test.each([
  [-500, '0:00'],
  [1, '0:01'],
  [59_001, '1:00'],
  [7_500_000, '125:00'],
])('formatClock(%i) is %s', (ms, text) => {
  expect(formatClock(ms)).toBe(text);
});

test.each([
  ['50 % de « Salut ! », ou rien', '50_% de «_Salut_!_», ou rien'],
  ['Quoi ?! Tape !jump', 'Quoi_?! Tape !jump'],
])('the blanks of "%s" are bound at its marks, not before a command', (text, bound) => {
  expect(bindBlanks(text).replaceAll('\u00a0', '_')).toBe(bound);
});
