/*
 * Checks the pure helpers behind the overlay editor, without rendering anything: design levels,
 * goal steps, short numbers, tag spacing, the order of the game strip and the fitting of chips.
 */
import { expect, test } from 'vitest';
import { designsOf } from './designs.ts';
import { tagAt } from './editor/typing.ts';
import { fittingChips } from './goal/fitting-chips.ts';
import { goalStripGames, nextGoalAfter, previewState, shortCount } from './goal-editing.ts';

test.each([
  ['follower_alert', 'Basic Simple Styled Beautiful Beautiful'],
  ['king_of_the_hill', 'Basic Beautiful'],
  ['coin_jar', 'Basic'],
] as const)('the designs of %s are %s', (type, levels) => {
  expect(designsOf(type).map(({ level }) => level)).toEqual(levels.split(' '));
});

// The count may already be past the first goal. At 150 a doubling goal of 100 stands at 200, so
// the next is 400. The adding row has no amount of its own and moves by the goal itself: 1000,
// 2000, then 3000.
test.each([
  ['stop', 100, 50, null],
  ['double', 100, 150, 400],
  ['add', 1000, 1500, 3000],
] as const)('the goal after the present one: "%s" from %i, at %i', (onComplete, goal, count, next) => {
  const rule = { goal, onComplete, addAmount: null };
  expect(nextGoalAfter(rule, previewState(rule, '', count))).toBe(next);
});

test('quick picks are written short', () => {
  expect([999, 1000, 12_345, 2_500_000].map(shortCount)).toEqual(['999', '1K', '12.3K', '2.5M']);
});

// A space is added only on a side where a character other than a space touches the caret, so
// neither the ends of the text nor an existing space gets one.
test.each([
  ['', 0, '{x}'],
  ['ab', 1, ' {x} '],
  ['a b', 2, '{x} '],
  ['Likes', 5, ' {x}'],
])('a tag in "%s" at %i keeps clear of its neighbours', (template, caret, tag) => {
  expect(tagAt(template, 'x', caret)).toBe(tag);
});

test('the strip has the live game, then own goals in library order, then removed games', () => {
  const games = ['gone', 'c', 'a'].map((gameId) => ({ gameId }));
  const library = ['a', 'b', 'c', 'd'].map((id) => ({ id }));
  expect(goalStripGames({ games }, library, 'd')).toEqual([
    { gameId: 'd', game: { id: 'd' }, live: true, own: false },
    { gameId: 'a', game: { id: 'a' }, live: false, own: true },
    { gameId: 'c', game: { id: 'c' }, live: false, own: true },
    { gameId: 'gone', game: undefined, live: false, own: true },
  ]);
});

// The four chips add up to 430, and the remaining 18 of 448 go to the three gaps. In a room of 300
// the first three would take 260 plus gaps, but the button that counts the hidden ones needs space
// as well, so two remain. A chosen index of -1 means none is chosen.
test.each([
  ['all fit exactly', 448, 0, [0, 1, 2, 3]],
  ['the count button needs room too', 300, -1, [0, 1]],
  ['the chosen one replaces the last', 300, 2, [0, 2]],
  ['a wide chosen one pushes more out', 300, 3, [3]],
  ['one shows in any case', 10, -1, [0]],
])('game chips: %s', (_, room, chosen, shown) => {
  expect(fittingChips([100, 80, 80, 170], room, chosen)).toEqual(shown);
});
