/*
 * Pins down the arithmetic of the preview: stepping through designs, panning, placing the draft
 * and choosing the cards to draw.
 */
import { expect, test } from 'vitest';
import { designIndexOf, fullStyle, panTo, previewContext, previewItems, stepDesign } from './card-framing.ts';

// An unknown or absent layout counts as the first design.
test('the arrows go round, from the design that is stored', () => {
  expect([stepDesign(0, -1), stepDesign(2, 1), stepDesign(0, 1)]).toEqual([2, 0, 1]);
  expect([{ layout: 'vertical' }, { layout: 'boxes' }, {}].map(designIndexOf)).toEqual([2, 0, 0]);
});

// At scale 1, x 540 gives 300 / 2 - 540 = -390. For 20 the result would be 130, which is held at
// 0.
test.each([
  ['in the middle', [540, 262], { x: -390, y: -162 }],
  ['at the left top edge', [20, 10], { x: 0, y: 0 }],
  ['at the right bottom edge', [1070, 520], { x: -780, y: -324 }],
])('a card %s comes as near the middle as the edges allow', (_, [x = 0, y = 0], offset) => {
  expect(panTo(x, y, 1, 300, 200)).toEqual(offset);
});

// At a quarter of its size the stage is 131 high, which leaves (200 - 131) / 2 = 34.5 above it.
test('a stage that fits stands in the middle, whichever card is wanted', () => {
  expect(panTo(20, 10, 0.25, 300, 200)).toEqual({ x: 15, y: 34.5 });
});

// `b` is hidden, so it never appears in the list, and for `off` the search goes back past it to
// `a`. The draft is drawn even though it is hidden itself.
test.each([
  ['a new event comes last', null, 'ac*'],
  ['a shown card keeps its place', 'a', '*c'],
  ['so does a hidden one', 'b', 'a*c'],
  ['one without a card follows the nearest shown one', 'off', 'a*c'],
  ['or comes first', 'top', '*ac'],
])('%s', (_, ownId, expected) => {
  const items = [...'abc'].map((id) => ({ id, showOnBanner: id !== 'b' }));
  const order = ['top', 'a', 'b', 'off', 'c'];
  const { list, index } = previewContext({ items, draft: { id: '*', showOnBanner: false }, ownId, order });
  expect([list.map(({ id }) => id).join(''), index]).toEqual([expected, expected.indexOf('*')]);
});

// The carousel takes two neighbours on either side, fewer at the start. Scene 7 lies on the page
// that begins at 5, hence a focus of 2.
test.each([
  ['carousel', 0, 'abc', 0],
  ['carousel', 5, 'defgh', 2],
  ['scenes', 7, 'fghij', 2],
  ['vertical', 12, 'klm', 2],
] as const)('%s around card %i draws %s', (layout, index, cards, focus) => {
  expect(previewItems([...'abcdefghijklm'], index, layout, fullStyle(null))).toEqual({
    items: [...cards],
    focus,
  });
});
