import { expect, test } from 'vitest';
import { designsOf } from './designs.ts';
import { nextGoalAfter, previewState, shortCount } from './goal-editing.ts';

test.each([
  ['follower_alert', 'Basic Simple Styled Beautiful Beautiful'],
  ['king_of_the_hill', 'Basic Beautiful'],
  ['coin_jar', 'Basic'],
] as const)('the designs of %s are %s', (type, levels) => {
  expect(designsOf(type).map(({ level }) => level)).toEqual(levels.split(' '));
});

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
