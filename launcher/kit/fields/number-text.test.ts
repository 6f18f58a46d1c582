import { expect, test } from 'vitest';
import { readNumber } from './number-text.ts';

test.each([
  ['1,000,000', 'en', 1_000_000],
  ['1,5', 'en', 1.5],
  ['0,500', 'en', 0.5],
  ['10.000', 'de', 10_000],
  ['1,500', 'de', 1.5],
  ['10 000', 'fr', 10_000],
  ['５００', 'ja', 500],
  ['9'.repeat(400), 'en', null],
] as const)('"%s" typed in %s is %s', (text, locale, number) => {
  expect(readNumber(text, locale)).toBe(number);
});
