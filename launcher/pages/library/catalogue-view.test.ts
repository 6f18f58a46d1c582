/*
 * Checks the pure catalogue rules on one small set of games: which ones reach the spotlight, how
 * shelves are filled and ordered, how choices fall back, and which status label wins. Each fixture
 * game differs in just the fields that these rules read.
 */
import { expect, test } from 'vitest';
import { t } from '#launcher/kit/text.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { Choices } from './catalogue-view.ts';
import { buildShelves, collectionsOf, resolveChoices, spotlightGames, statusOf } from './catalogue-view.ts';

/**
 * The id doubles as the name, and the defaults give a game with no banner, provider, collection or
 * release status, so a test states only what matters to it.
 */
const game = (id: string, rest: Partial<CatalogGame> = {}) =>
  partial<CatalogGame>({ id, name: id, createdAt: '2026-01-01', providers: [], collections: [], ...rest });
const cosy = { slug: 'cosy', name: 'Cosy', sortOrder: 1 };
const games = [
  game('old', { bannerUrl: 'old.png', providers: ['Kelvori'], collections: [cosy] }),
  game('recent', { bannerUrl: 'recent.png', createdAt: '2026-06-01' }),
  game('new', { bannerUrl: 'new.png', releaseStatus: 'new', createdAt: '2026-02-01' }),
  game('no-banner', { releaseStatus: 'new', createdAt: '2026-03-01' }),
  game('soon', { bannerUrl: 'soon.png', state: 'locked:coming_soon', providers: ['Kelvori'] }),
];
const collections = collectionsOf(games, 'en');
const ids = (list: CatalogGame[]) => list.map(({ id }) => id);

// "new" leads despite its older date because release status outranks the date; "recent" then beats
// "old" by date. "no-banner" lacks a picture and "soon" is locked.
test('the spotlight has playable games with a banner, the new ones first', () => {
  expect(ids(spotlightGames(games))).toEqual(['new', 'recent', 'old']);
});

// "no-banner" precedes "new" by date, while "new" leads the own shelf only because it is live. No
// game is in early access, so that shelf is missing.
test('empty shelves are left out, and the live game leads the own ones', () => {
  const shelves = buildShelves(games, collections, { owned: new Set(['old', 'new']), liveGameId: 'new' }, t);
  expect(shelves.map((shelf) => [shelf.key, ids(shelf.games)])).toEqual([
    ['new', ['no-banner', 'new']],
    ['yours', ['new', 'old']],
    ['originals', ['old']],
    ['c-cosy', ['old']],
    ['soon', ['soon']],
  ]);
});

// Covers blank searches and choices the catalogue can't honour, such as an unknown provider, an
// unknown collection or an empty section.
test.each<[Partial<Choices>, object]>([
  [{ search: '  ' }, { isBrowsing: true }],
  [{ provider: 'Kelvori' }, { chip: 'featured', isBrowsing: false }],
  [{ provider: 'Gone' }, { provider: '', isBrowsing: true }],
  [{ chip: 'collection:cosy' }, { collection: cosy, isBrowsing: false }],
  [{ chip: 'collection:gone' }, { chip: 'featured', isBrowsing: true }],
  [{ chip: 'early' }, { chip: 'featured', isBrowsing: true }],
])('the choices %j resolve to %j', (choices, resolved) => {
  const all: Choices = { chip: 'featured', search: '', provider: '', ...choices };
  expect(resolveChoices(games, collections, all)).toMatchObject(resolved);
});

// The rows follow the precedence in statusOf: a lock beats live, live beats owned, owned beats the
// beta stage, and "New" comes last.
test.each([
  ['locked:maintenance', true, true, 'Down for Maintenance'],
  ['locked:legal', false, false, 'Not available to add yet'],
  ['beta', true, true, 'Live game'],
  ['beta', true, false, 'In Library'],
  ['beta', false, false, 'Beta'],
  ['play', false, false, 'New'],
])('a new game in the state %s (owned: %s, live: %s) reads "%s"', (state, isOwned, isLive, label) => {
  // The table's states are plain strings, so Object.assign puts them over the fixture without
  // checking them against the catalogue's own state type.
  const fromService = Object.assign(game('a', { releaseStatus: 'new' }), { state });
  expect(statusOf(t, fromService, isOwned, isLive)?.label).toBe(label);
});
