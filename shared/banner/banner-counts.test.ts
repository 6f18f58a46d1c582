import { expect, test } from 'vitest';
import { formatLikeCount } from './banner-counts.ts';

test.each([
  [-5, '0'],
  [999, '999'],
  [1099, '1K'],
  [9999, '9.9K'],
  [999_999, '999K'],
  [2_500_000, '2.5M'],
  [5e12, '999B'],
])('%d likes read %s: never more than there are', (count, text) => {
  expect(formatLikeCount(count)).toBe(text);
});
