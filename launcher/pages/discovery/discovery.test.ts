/*
 * Checks the plain functions behind the events panel and the card: the order of events, their
 * split into pages and the preview of release notes. Nothing is rendered, so card positions are
 * given as numbers.
 */
import { expect, test } from 'vitest';
import { tCatalog } from '#launcher/kit/text.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { bodyPreview } from './card/body-preview.ts';
import { orderEvents } from './events/event-order.ts';
import { fallbackPages, wholeRowPages } from './events/row-pages.ts';

test('highlights take one of each category in turn, those that say more than their name first', () => {
  const command = (name: string, description = 'Something happens.') =>
    partial<GameCommand>({ id: name, name, description });
  const groups = [
    { label: 'K', matches: [command('k1'), command('k2'), command('k3')] },
    { label: 'L', matches: [command('l1', ' L1 '), command('l2')] },
    { label: 'M', matches: [command('m1'), command('m2')] },
  ];
  // The description " L1 " equals its name once trimmed and lower-cased, so l1 goes last, after
  // the turns of the described ones.
  const names = orderEvents(groups, 'highlights', tCatalog, 'en').map(({ name }) => name);
  expect(names).toEqual(['k1', 'l2', 'm1', 'k2', 'm2', 'k3', 'l1']);
});

test('pages hold whole rows, and a row higher than the box has its own', () => {
  // Tops 0 and 0.5 form one row. The second row ends at 101, which the tolerance of 1 still lets
  // into a box of 100.
  const cards = [
    [0, 40],
    [0.5, 60],
    [68, 33],
    [68, 33],
    [109, 300],
    [109, 40],
    [417, 40],
  ].map(([top = 0, height = 0]) => ({ top, height }));
  expect(wholeRowPages(cards, 100)).toEqual([
    { start: 0, end: 4, rows: 2 },
    { start: 4, end: 6, rows: 1 },
    { start: 6, end: 7, rows: 1 },
  ]);
  expect(fallbackPages(30).map(({ start, end }) => end - start)).toEqual([12, 12, 6]);
});

test.each([
  ['## Storms\r\n\r\nMore of them.', 'Storms'],
  ['x'.repeat(250), `${'x'.repeat(200)}…`],
  ['  ', ''],
])('the notes %j are previewed as %j', (body, preview) => expect(bodyPreview(body)).toBe(preview));
