/*
 * Checks the rules that overlay data has to keep, from goal ladders and templates to stored
 * styles, event parameters, media addresses and gift logs. Most cases feed broken input through
 * the registry or a helper and expect a mended value, a missing entry or null.
 */
import { expect, test } from 'vitest';
import { safeMediaUrl } from './clean.ts';
import { sanitizeLikeGoalEvent } from './goal.ts';
import { likeGoalLadder, likeGoalStateOf, seedLikeGoalTrack } from './goal-ladder.ts';
import { STREAM_OVERLAY_REGISTRY as REGISTRY } from './registry.ts';
import { renderLikeGoalWords, splitLikeGoalTemplate } from './words.ts';

// The percentage counts from the rung below, not from zero. Steps of 300 put 5,000 between 4,900
// and 5,200, so 100 of 300 gives 33%; doubling puts it between 4,000 and 8,000, which gives 25%.
test.each([
  ['add', null, [1000, 2000, 3000], '5,000/6,000 0%'],
  ['add', 300, [1000, 1300, 1600], '5,000/5,200 33%'],
  ['double', null, [1000, 2000, 4000], '5,000/8,000 25%'],
  ['stop', null, [1000], '5,000/1,000 100%'],
] as const)('the ladder "%s" by %s', (onComplete, addAmount, ladder, words) => {
  const rule = { goal: 1000, onComplete, addAmount };
  const state = likeGoalStateOf(rule, seedLikeGoalTrack(rule, 5000), '', true);
  expect(likeGoalLadder(rule)).toEqual(ladder);
  expect(renderLikeGoalWords('{CURRENT}/{Target} {percent}', state, 'en')).toBe(words);
});

// `$&` would insert the matched text if it were used as a replacement string, and `constructor`
// would be found on any plain object by a careless lookup.
test('templates take words literally, and keep tokens that they don’t know', () => {
  const rule = { goal: 1000, onComplete: 'stop', addAmount: null } as const;
  const state = likeGoalStateOf(rule, seedLikeGoalTrack(rule, 0), '$&', true);
  expect(renderLikeGoalWords('{LABEL} {constructor}', state)).toBe('$& {constructor}');
  expect(splitLikeGoalTemplate('{Target}!')).toEqual([
    { kind: 'token', token: 'goal' },
    { kind: 'text', text: '!' },
  ]);
});

test('stored styles and configurations are brought into bounds', () => {
  expect(
    REGISTRY.like_goal.sanitizeStyle({ template: ' \n', customColors: ['#abcdef', '#fff'], volume: ' 55.5' }),
  ).toEqual({ ...REGISTRY.like_goal.defaultStyle, customColors: ['#ABCDEF', '#F59A3C'], volume: 56 });
  expect(REGISTRY.share_goal.sanitizeDefaultConfig({ goal: 'lots', addAmount: 0, label: 5 })).toEqual({
    goal: 50,
    onComplete: 'add',
    addAmount: 1,
    label: 'Share goal',
  });
  expect(REGISTRY.top_gift.sanitizeStyle({ title: '' })).toMatchObject({ design: 'card', title: '' });
});

test('an event’s parameters become texts, without half an emoji', () => {
  // The computed key makes `__proto__` an entry of its own, where a plain `__proto__: 5` would
  // not. The emoji takes two UTF-16 units, so 499 letters leave room for only half of it within
  // 500.
  const commandParams = { ['__proto__']: 5, nested: {}, long: `${'x'.repeat(499)}😀` };
  const event = sanitizeLikeGoalEvent({ commandCode: 'party', commandParams });
  expect(Object.entries(event?.commandParams ?? {})).toEqual([
    ['__proto__', '5'],
    ['long', 'x'.repeat(499)],
  ]);
});

test.each(['http://a.example/x', 'https:///x', 'https://a.example/"x', 'javascript:alert(1)'])(
  '%s is no media address',
  (url) => expect(safeMediaUrl(url)).toBeNull(),
);

// The null gift still fills a row, so three rows exist and index 999 is pulled back to 2.
test('drops that point nowhere are mended or left out', () => {
  const gifts = [{}, null, {}];
  expect(
    REGISTRY.coin_jar.sanitizeLiveState({
      gifts,
      drops: [
        [5, 999],
        [0, 1],
        [4, -1],
        [2, 0],
      ],
    }),
  ).toMatchObject({
    seq: 5,
    drops: [
      [2, 0],
      [5, 2],
    ],
  });
  expect(
    REGISTRY.balloon_pop.sanitizeLiveState({
      gifts,
      drops: [
        [7, -1, 1500, 1],
        [8, 2.5],
        [9, '1'],
      ],
    }),
  ).toMatchObject({ drops: [[7, -1, 1000, 1]] });
});
