import { expect, test } from 'vitest';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { amountPlaces, buildRoutes, toLiveEvent } from './live-event.ts';

const gift = { giftName: 'Rose', places: 0 };
const event = (query: string, route = gift) => toLiveEvent(route, new URLSearchParams(query));

test.each<[string, object, number?]>([
  ['', {}],
  ['nickname=Noor&name=x&userPicture=&avatar=pic', { username: 'Noor', userPicture: 'pic' }],
  [`userName=${'n'.repeat(50)}`, { username: 'n'.repeat(40) }],
  ['count=2.9', { count: 2 }],
  ['count=0', { count: 1 }],
  ['count=5000', { count: 1000 }],
  ['amount=1.15', { amount: 1.15 }, 2],
  ['amount=2.345', { amount: 2.34 }, 2],
  ['blocks=2.7', { amount: 2 }, 2],
  ['amount=99999', { amount: 10_000 }],
  ['amount=0.001&seconds=3', { amount: undefined }],
  ['amount=&blocks=5', { amount: undefined }],
  ['time=1200', { time: 600 }],
  ['time=-5&clearWins=yes', { time: undefined, clearWins: undefined }],
  ['clearWins=%20TRUE', { clearWins: true }],
  ['clearWins=0', { clearWins: false }],
])('%s', (query, expected, places = 0) => {
  const plain = { type: 'gift', username: 'viewer', giftName: 'Rose', count: 1 };
  expect(event(query, { ...gift, places })).toEqual({ ...plain, ...expected });
});

test('a new follower has a name and a picture, and nothing else', () => {
  const query = new URLSearchParams('name=Noor&count=3&amount=2&time=9&clearWins=1&avatar=pic');
  expect(toLiveEvent({ giftName: null, places: 2 }, query)).toEqual({
    type: 'follow',
    username: 'Noor',
    userPicture: 'pic',
  });
});

test.each<[unknown, number]>([
  [0.5, 1],
  ['0.25', 2],
  [0.125, 3],
  [0.0000001, 3],
  [0.29, 2],
  [2, 0],
  [-0.5, 0],
  [undefined, 0],
])('an amount in steps of %s has %i decimal places', (step, places) => {
  expect(amountPlaces(JSON.stringify([null, { name: 'amount', type: 'number', step }]))).toBe(places);
});

test('commands are found by their path', () => {
  const command = (webhookUrl: string | undefined, webhookGiftName?: string | null) =>
    ({ webhookUrl, webhookGiftName }) as GameCommand;
  const routes = buildRoutes([
    command('http://127.0.0.1:7311/apple?a=1', 'Rose'),
    command('http://127.0.0.1:7311/apple?a=2', 'Lion'),
    command('http://127.0.0.1:7311/follow', null),
    command('no address', 'x'),
    command(undefined, 'x'),
  ]);
  expect([...routes]).toEqual([
    ['/apple', { giftName: 'Lion', places: 0 }],
    ['/follow', { giftName: null, places: 0 }],
  ]);
});
