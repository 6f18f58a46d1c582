/*
 * Checks readNumber by locale: the same mark separates thousands in one row and decimals in
 * another, and a number too large for a double gives null.
 */
import { expect, test } from 'vitest';
import { readNumber } from './number-text.ts';

test.each([
  ['1,000,000', 'en', 1_000_000],
  ['1,5', 'en', 1.5],
  ['0,500', 'en', 0.5],
  ['10.000', 'de', 10_000],
  ['1,500', 'de', 1.5],
  ['10 000', 'fr', 10_000],
  ['1.234.567', 'any', 1_234_567],
  ['1,234.567', 'any', 1234.567],
  ['2.5', 'any', 2.5],
  ['５００', 'ja', 500],
  ['9'.repeat(400), 'en', null],
] as const)('"%s" typed with the grouping of %s is %s', (text, grouping, number) => {
  expect(readNumber(text, grouping)).toBe(number);
});
