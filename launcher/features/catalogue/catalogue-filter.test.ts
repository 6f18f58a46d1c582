/*
 * Runs one small catalogue through `filterCatalog` with a different filter in each case and
 * compares the ids in order, so that both selection and sorting are checked.
 */
import { expect, test } from 'vitest';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { CatalogueFilter } from './catalogue-filter.ts';
import { filterCatalog } from './catalogue-filter.ts';

const game = (id: string, more: Partial<CatalogGame> = {}): CatalogGame => ({
  id,
  name: id,
  engine: 'unity',
  engineConfig: null,
  createdAt: '2026-01-01T00:00:00.000Z',
  providers: ['Steam'],
  collections: [],
  ...more,
});
/**
 * `Zebra` and `apple` share a display order, and `Vault` is marked new but locked.
 */
const GAMES = [
  game('Zebra', { displayOrder: 2 }),
  game('apple', { displayOrder: 2, description: 'Orchards under attack' }),
  game('Éclair', { displayOrder: 1, providers: ['Steam', 'Xbox'], state: 'beta' }),
  game('Moon', {
    displayOrder: 9,
    releaseStatus: 'new',
    collections: [{ slug: 'calm', name: 'Cosy', sortOrder: 1 }],
  }),
  game('Vault', { displayOrder: 0, releaseStatus: 'new', state: 'locked:coming_soon' }),
  game('Ember', { displayOrder: 3, state: 'locked:maintenance' }),
];
/**
 * Lets every game through; the library's ids have no effect until `hideLibrary` is set.
 */
const ALL: CatalogueFilter = {
  section: 'all',
  search: '',
  provider: '',
  collection: '',
  sort: 'featured',
  hideLibrary: false,
  libraryIds: new Set(['apple', 'Moon']),
};

// `Moon` leads in spite of its order of 9, as the one new game that isn't locked. `Vault` comes
// next only through its order of 0. `Zebra` stays before `apple` because the sort is stable and
// keeps ties as they were given.
test.each<[string, Partial<CatalogueFilter>, string[]]>([
  [
    'new games that can be played first, then the order',
    {},
    ['Moon', 'Vault', 'Éclair', 'Zebra', 'apple', 'Ember'],
  ],
  [
    'by name, whatever the case and accents',
    { sort: 'az' },
    ['apple', 'Éclair', 'Ember', 'Moon', 'Vault', 'Zebra'],
  ],
  ['by name backwards', { sort: 'za', section: 'available' }, ['Zebra', 'Moon', 'Éclair', 'apple']],
  ['new', { section: 'new' }, ['Moon']],
  ['soon', { section: 'soon' }, ['Vault']],
  ['early', { section: 'early' }, ['Éclair']],
  ['found in a description', { search: ' ORCHARD ' }, ['apple']],
  ['found by its collection', { search: 'cosy' }, ['Moon']],
  ['of one collection', { collection: 'calm' }, ['Moon']],
  ['of one store', { provider: 'Xbox' }, ['Éclair']],
  ['not in the library yet', { section: 'available', hideLibrary: true }, ['Éclair', 'Zebra']],
])('%s', (_, filter, ids) => {
  expect(filterCatalog(GAMES, { ...ALL, ...filter }).map(({ id }) => id)).toEqual(ids);
});
