// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { t } from '#launcher/kit/text.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import type { WebhookTestOutcome } from './outcome.ts';
import { outcomeWords } from './outcome.ts';
import { formatBytes } from './sound-file.ts';
import { formatWait, parseWait, stepWait } from './wait.ts';

const DAY = 86_400_000;

test.each([
  [0, 500, 0],
  [4000, 5000, 3000],
  [DAY, DAY, DAY / 2],
])('%i ms steps to %i and %i', (ms, longer, shorter) => {
  expect([stepWait(ms, 1), stepWait(ms, -1)]).toEqual([longer, shorter]);
});

test.each([
  [1500, '1.5 s'],
  [59_960, '1 min'],
  [90_000, '1 min 30 s'],
  [119_500, '2 min'],
  [3_599_000, '59 min 59 s'],
  [3_599_500, '1 h'],
  [5_400_000, '1 h 30 min'],
])('%i ms read %s', (ms, words) => expect(formatWait(ms, t, 'en')).toBe(words));

test.each([
  ['90', 90_000],
  ['１．５ min', 90_000],
  [' 1,5 MIN ', 90_000],
  ['2hrs', 7_200_000],
  ['25 h', DAY],
  ['0.0004', 0],
  ['500ms', null],
  ['-5', null],
  ['.5', null],
  ['', null],
])('%j is read as %s', (typed, ms) => expect(parseWait(typed)).toBe(ms));

test.each([
  [null, 'net::ERR_CONNECTION_REFUSED', 'Nothing answered'],
  [null, 'net::ERR_NAME_NOT_RESOLVED', 'Address not found'],
  [null, 'The operation was aborted due to timeout', 'No answer'],
  [null, 'net::ERR_CERT_AUTHORITY_INVALID', 'Certificate problem'],
  [null, 'Invalid URL.', 'Not a valid address'],
  [null, null, "Couldn't reach it"],
  [403, null, 'Not allowed (403)'],
  [429, null, 'Answered 429'],
  [502, null, 'Your tool had a problem (502)'],
])('status %s with the error %s reads %j', (status, error, words) => {
  const { label, params } = outcomeWords(partial<WebhookTestOutcome>({ ok: false, status, error }));
  expect(t(label, params)).toBe(words);
});

test('sizes are written in the language’s numbers', () => {
  const sizes = [1023, 1536, 5.5 * 1_048_576].map((bytes) => formatBytes(bytes, 'de'));
  expect(sizes).toEqual(['1.023 B', '2 KB', '5,5 MB']);
});
