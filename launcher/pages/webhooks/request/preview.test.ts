import { expect, test } from 'vitest';
import type { AddressRun, Target } from './preview.ts';
import { addressRuns, SAMPLE_VIEWER, sampleTail } from './preview.ts';
import { withoutToken } from './tokens.ts';

const payload = { trigger: 'share', giftId: null };
const target = (method: Target['method'], url: string): Target => ({ method, url, trigger: 'share' });
const marked = (runs: AddressRun[]) =>
  runs.map(({ kind, text }) => (kind === 'value' ? `«${text}»` : text)).join('');

test.each([
  [
    'POST',
    ' http://a.lan/{username}{NICKNAME}?x={name} ',
    'http://a.lan/«pixelpanda»«Pixel%20Panda»?x={name}',
  ],
  ['GET', 'http://a.lan/{username}', 'http://a.lan/«pixelpanda»?trigger=share'],
  // Sending changes these, so they show in one run.
  ['POST', 'http://a.lan?by={username}', 'http://a.lan/?by=pixelpanda'],
  ['GET', 'http://a.lan/?trigger=x&by={nickname}#top', 'http://a.lan/?trigger=share&by=Pixel+Panda#top'],
  ['POST', 'http://ann:secret@a.lan/', 'http://a.lan/'],
  ['GET', 'lamp/{username}', 'lamp/pixelpanda'],
] as const)('%s %s shows as sent', (method, url, shown) => {
  expect(marked(addressRuns(target(method, url), payload, SAMPLE_VIEWER))).toBe(shown);
});

test.each([
  ['POST', 'http://a.lan/on/by-{nickname}/x', '…/by-«Pixel%20Panda»/x'],
  ['GET', 'http://a.lan/on?by={nickname}', '…?by=«Pixel+Panda»&trigger=share'],
  ['GET', 'http://a.lan/on', ''],
] as const)('the sample of %s %s is cut from what is sent', (method, url, tail) => {
  expect(marked(sampleTail(target(method, url), payload))).toBe(tail);
});

test('a token is removed in every spelling, and nothing else', () => {
  expect(withoutToken('{NICKNAME}/{username}/{nickname}{ nickname }', 'nickname')).toBe(
    '/{username}/{ nickname }',
  );
});
