import { expect, test } from 'vitest';
import { formatDuration } from './running-clock.ts';

test.each([
  [-5000, '0:00'],
  [309_999, '5:09'],
  [3_599_999, '59:59'],
  [3_909_000, '1:05:09'],
])('%i ms read %s', (ms, text) => expect(formatDuration(ms)).toBe(text));
