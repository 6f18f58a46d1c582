/*
 * Checks the filter, the order and the removal of repeated names in orderGifts with one small
 * catalogue.
 */
import { expect, test } from 'vitest';
import { partial } from '#launcher/testing/fixtures.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import { orderGifts } from './order-gifts.ts';

test('familiar gifts lead, each name comes once, and what can’t be sent is left out', () => {
  const catalogue: Partial<Gift>[] = [
    { id: 'dear star', name: 'Star', coinValue: 9 },
    { id: 'star', name: 'Star', coinValue: 1 },
    { id: 'gun', name: 'Money Gun', coinValue: 500 },
    { id: 'retired', name: 'Rose', coinValue: 1, isActive: false },
    { id: 'abroad', name: 'GG', coinValue: 1, availability: 'unavailable' },
    { id: 'cap', name: 'Cap', coinValue: 1 },
  ];
  // Money Gun leads at 500 coins because familiar names outrank price. Cap and Star both cost 1,
  // so the name decides, and the Star for 9 goes because the cheaper one came first.
  expect(orderGifts(catalogue.map((gift) => partial<Gift>(gift))).map(({ id }) => id)).toEqual([
    'gun',
    'cap',
    'star',
  ]);
});
