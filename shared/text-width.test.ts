import { expect, test } from 'vitest';
import { breakable } from './text-width.ts';

test.each([
  ['Überraschungsfeuerwerk', 5, 4, 'Überra\u00adschungs\u00adfeuer\u00adwerk'],
  ['Überraschungsfeuerwerk', 9, 2, 'Überraschungs\u00adfeuerwerk'],
  ['Überraschungsfeuerwerk', 7.6, 3, 'Überra\u00adschungs\u00adfeuerwerk'],
  ['Überraschungsfeuerwerk', 7.6, 2, 'Überraschung\u00adsfeuerwerk'],
  ['静かにしてください', 8, 2, '静かにし\u200bてください'],
  ['An unbelievable goat', 6, 4, 'An unbelie\u00advable goat'],
  ['An unbelievable goat', 6, 2, 'An unbelievable goat'],
])('"%s" on lines of %i em, %i at most, is broken near a syllable', (label, lineEm, maxLines, shown) => {
  expect(breakable(label, lineEm, maxLines)).toBe(shown);
});
