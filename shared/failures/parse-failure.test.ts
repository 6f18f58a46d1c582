/*
 * Fills the placeholders of each failure text with one awkward value and expects the parser to
 * return that same text and the same params.
 */
import { expect, test } from 'vitest';
import { fillParams, PLACEHOLDER } from '../text-key.ts';
import { FAILURE_TEXTS, parseFailure } from './parse-failure.ts';

test('no text is taken for another, whatever fills it', () => {
  // `$&` and `{c}` would come back changed if filling treated the value as a replacement pattern
  // or as another placeholder.
  const value = 'C:\\Games\\a.b+$&\n{c}';
  for (const text of FAILURE_TEXTS) {
    const params = Object.fromEntries([...text.matchAll(PLACEHOLDER)].map(([, name = '']) => [name, value]));
    expect(parseFailure(fillParams(text, params))).toEqual({ key: text, params });
  }
});
