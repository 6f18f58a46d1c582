import { expect, test } from 'vitest';
import { breakable } from './text-width.ts';

test.each([
  ['Überraschungsfeuerwerk', 5, 4, 'Überra\u00adschung\u00adsfeuer\u00adwerk'],
  ['静かにしてください', 8, 2, '静かにして\u200bください'],
  ['An unbelievable goat', 6, 4, 'An unbeli\u00adevable goat'],
  ['An unbelievable goat', 6, 2, 'An unbelievable goat'],
])('"%s" on lines of %i em, %i at most, leaves no letter alone', (label, lineEm, maxLines, shown) => {
  expect(breakable(label, lineEm, maxLines)).toBe(shown);
});
