import { expect, test } from 'vitest';
import { FALLBACK_GIFTS, pickSampleGifts, sampleKindState } from './samples.ts';
import { withTestGifts } from './test-gifts.ts';

const OPTIONS = { count: 3, gifts: FALLBACK_GIFTS };
const gift = (coinValue: number) => ({ name: 'Gift', iconUrl: 'picture', coinValue, isActive: true });

test.each([
  [[30_000, 1000, 99, 1], 1, 1000],
  [[1, 99, 30_000], 1, 30_000],
  [[7], 7, 7],
])('of gifts worth %j the samples are %i and %i', (values, small, big) => {
  expect(pickSampleGifts(values.map(gift))).toMatchObject({ small: { value: small }, big: { value: big } });
});

test('gifts that are inactive, free or without a picture are no samples', () => {
  const catalogue = [{ ...gift(5), isActive: false }, gift(0), { ...gift(5), iconUrl: undefined }];
  expect(pickSampleGifts(catalogue)).toEqual(FALLBACK_GIFTS);
});

test.each([
  [30, 3, 660, 0],
  [30, 4, 204, 1],
  [1, 1, 500, 1],
])('a balloon of %i Roses after %i test gifts is at %i, with %i pops', (popRoses, count, level, pops) => {
  const sample = sampleKindState('balloon_pop', OPTIONS);
  expect(withTestGifts('balloon_pop', sample, count, { popRoses })).toMatchObject({ level, pops });
  expect(sample).toEqual(sampleKindState('balloon_pop', OPTIONS));
});

test('the eleventh test gift takes the crown', () => {
  const sample = sampleKindState('king_of_the_hill', OPTIONS);
  const after = (count: number) => withTestGifts('king_of_the_hill', sample, count, { popRoses: 30 });
  expect(after(10)).toMatchObject({ reign: 1, king: { viewer: { name: 'Ava' }, score: 1310 } });
  expect(after(11)).toMatchObject({
    reign: 2,
    king: { viewer: { name: 'Kai' }, score: 1500 },
    challengers: [],
  });
});
