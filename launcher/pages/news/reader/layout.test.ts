/*
 * Pins the arithmetic of the reader's layout: which index rows fit, where a window starts, when
 * notes are paged and how many posters show. The index tests share one list and one height, so
 * changing either moves their expected numbers.
 */
import { expect, test } from 'vitest';
import { posterTiles } from '../fit/fit-reader.ts';
import { HEADING_HEIGHT, ITEM_HEIGHT, indexRows, startAround, startBefore } from './index-window.ts';
import { notesLayout } from './notes-layout.ts';

/**
 * Months count from 0, so 4 is May. Positions 0 to 4 are May, 5 April, 6 March, 7 to 9 February,
 * and the last two are undated.
 */
const ITEMS = [4, 4, 4, 4, 4, 3, 2, 1, 1, 1, null, null].map((month) => ({
  time: month ? new Date(2025, month, 9).getTime() : 0,
}));
const HEIGHT = 4 * ITEM_HEIGHT + HEADING_HEIGHT;

test('the index shows whole rows, never a lone heading, and none for undated items', () => {
  const headings = (start: number) => indexRows(ITEMS, start, HEIGHT).map(({ heading }) => heading);
  expect(headings(2)).toEqual(['2025-05', null, null]);
  expect(headings(8)).toEqual(['2025-02', null, null, null]);
});

test.each([
  ['in second place', 3, HEIGHT, 2],
  ['further down near the end', 11, HEIGHT, 8],
  ['alone where one row fits', 6, 90, 6],
  ['nowhere, if it is filtered out', -1, HEIGHT, 0],
])('the open item stands %s', (_, position, height, start) => {
  expect(startAround(ITEMS, position, height)).toBe(start);
});

test('paging back skips no item where headings take room', () => {
  // For end 8, a start of 6 takes 80 + 80 + 52 = 212 of 236 and reaches 8; a start of 5 would need
  // 240 for three rows.
  expect([8, 6, 2].map((end) => startBefore(ITEMS, end, HEIGHT))).toEqual([6, 3, 0]);
});

test.each([
  ['x'.repeat(399), 0, false],
  ['x'.repeat(400), 0, true],
  ['- x\n'.repeat(6).trim(), 20, false],
  ['- x\n'.repeat(7).trim(), 0, true],
  ['', 8, false],
  ['', 9, true],
])('only long notes are paged (%#)', (body, count, isPaged) => {
  // The entries count only when the body is empty: 20 of them beside six lines stay unpaged.
  const entries = Array.from({ length: count }, () => ({ type: 'fix', text: 'x' }) as const);
  expect(notesLayout({ body, entries }).isPaged).toBe(isPaged);
});

test('the last poster gives way to the count of the rest', () => {
  expect([3, 5].map((posters) => posterTiles(400, 206, posters))).toEqual([
    { shown: 3, tileWidth: 124 },
    { shown: 2, tileWidth: 124 },
  ]);
});
