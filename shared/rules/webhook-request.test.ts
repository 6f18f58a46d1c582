/*
 * Checks what `webhookRequest` makes of an address, a payload and a viewer. The cases cover viewer
 * text put into the path, payload fields merged into a query, and credentials moved from the
 * address to a header. Each one compares finished strings, so a change in encoding or field order
 * shows up here.
 */
import { expect, test } from 'vitest';
import { webhookRequest } from './webhook-request.ts';

const payload = { trigger: 'gift', sender: 'ann', giftName: null, giftCount: 1 };

// A filled-in `{username}` must not be filled again, and `$&` must not act as a replacement
// pattern. Half a surrogate pair becomes U+FFFD, since `encodeURIComponent` throws on it. Dots
// change only where they make up a whole step: `a../b...` keeps its own.
test.each([
  [{ nickname: '{username}', username: 'ann' }, '%7Busername%7D/ann/'],
  [
    { nickname: '$&', userPicture: 'https://pics.example/a?b=c' },
    '%24%26//https%3A%2F%2Fpics.example%2Fa%3Fb%3Dc',
  ],
  [{ nickname: '\ud83d' }, '%EF%BF%BD//'],
  [{ nickname: '..', username: '.' }, '%E2%80%A4%E2%80%A4/%E2%80%A4/'],
  [{ nickname: '../hook', username: 'a\\..' }, '%E2%80%A4%E2%80%A4%2Fhook/a%5C%E2%80%A4%E2%80%A4/'],
  [{ nickname: 'a../b...', username: '...' }, 'a..%2Fb.../.../'],
])('the viewer %j stands in the address as text', (viewer, path) => {
  const url = 'http://lamp.local/{nickname}/{USERNAME}/{userpicture}';
  const request = webhookRequest({ url, method: 'POST' }, payload, viewer);
  expect(request.url).toBe(`http://lamp.local/${path}`);
  expect(JSON.parse(request.body ?? '')).toEqual(payload);
});

test('a query takes what is known, in place of what the address had', () => {
  // `sender` is replaced where it stands, `room` stays, and the null `giftName` is left out.
  const request = webhookRequest({ url: 'http://lamp.local/?sender=me&room=1', method: 'GET' }, payload, {});
  expect(request.url).toBe('http://lamp.local/?sender=ann&room=1&trigger=gift&giftCount=1');
  expect(request.body).toBeUndefined();
});

test.each([
  ['POST', 'ann:p%40ß', 'ann:p@ß'],
  ['GET', '100%', '100%:'],
])('a %s with the credentials %s sends them as a header', (method, written, meant) => {
  // Without a colon the password is empty, yet the header still needs the colon: `100%` gives
  // `100%:`.
  const request = webhookRequest({ url: `http://${written}@lamp.local/on`, method }, {}, {});
  expect(request.url).toBe('http://lamp.local/on');
  // `btoa` takes only characters up to U+00FF, so each UTF-8 byte becomes one character first.
  const bytes = String.fromCharCode(...new TextEncoder().encode(meant));
  expect(request.headers.Authorization).toBe(`Basic ${btoa(bytes)}`);
});
