/*
 * Holds the library page's rules as pure functions, apart from any rendering. Collections are
 * derived from the games first; the raw choices are then resolved against both, and shelves are
 * built from the same two lists. A chip is one string that names the featured view, a section or a
 * collection, so chipOf must be used both to make and to compare the collection ones. Since
 * nothing is cached here, callers decide when to compute again.
 */
import type { CatalogueFilter, CatalogueSection } from '#launcher/features/catalogue/catalogue-filter.ts';
import { isLocked, matchesSection } from '#launcher/features/catalogue/catalogue-filter.ts';
import { lockedStatus } from '#launcher/features/catalogue/locked-status.ts';
import type { LibraryStatus } from '#launcher/features/catalogue/status-label.tsx';
import type { Locale, Translate } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { textKey } from '#shared/text-key.ts';

const SPOTLIGHT_COUNT = 5;
/** A provider's name in the catalogue, not a text of the interface. */
const OWN_PROVIDER = 'Kelvori';

export type Collection = CatalogGame['collections'][number];
export type Chip = 'featured' | CatalogueSection | `collection:${string}`;
export type Sort = CatalogueFilter['sort'];

export const SECTION_CHIPS = [
  { value: 'all', label: textKey('All games') },
  { value: 'available', label: textKey('Available now') },
  { value: 'new', label: textKey('New') },
  { value: 'early', label: textKey('Early access') },
  { value: 'soon', label: textKey('Coming Soon') },
] as const;

export const chipOf = ({ slug }: Collection): Chip => `collection:${slug}`;
export const inSection = (games: readonly CatalogGame[], section: CatalogueSection) =>
  games.filter((game) => matchesSection(game, section));
/**
 * Compares the dates as text with b first, which puts the later one ahead: "2026-06-01" comes
 * before "2026-02-01". This relies on a year-first format.
 */
const newestFirst = (a: CatalogGame, b: CatalogGame) => b.createdAt.localeCompare(a.createdAt);

export function collectionsOf(games: readonly CatalogGame[], locale: Locale): Collection[] {
  // Games repeat their collections, so the slug removes duplicates; if two entries share a slug
  // but differ, the last one read wins.
  const bySlug = new Map(games.flatMap((game) => game.collections).map((entry) => [entry.slug, entry]));
  // Equal sort orders fall back to the name, compared by the rules of the given locale.
  return [...bySlug.values()].sort(
    (a, b) => a.sortOrder - b.sortOrder || a.name.localeCompare(b.name, locale),
  );
}

export const providersOf = (games: readonly CatalogGame[]): string[] =>
  [...new Set(games.flatMap((game) => game.providers))].sort();

export function spotlightGames(games: readonly CatalogGame[]): CatalogGame[] {
  // Gives 0 to new releases and 1 to the others, so subtracting two ranks puts the new ones first.
  const rank = (game: CatalogGame) => Number(game.releaseStatus !== 'new');
  // filter returns a new array, so the in-place sort leaves the caller's list alone.
  return games
    .filter((game) => game.bannerUrl && !isLocked(game))
    .sort((a, b) => rank(a) - rank(b) || newestFirst(a, b))
    .slice(0, SPOTLIGHT_COUNT);
}

export interface Choices {
  chip: Chip;
  search: string;
  /** Empty: all. */
  provider: string;
}

/** What the choices mean in this catalogue: a refresh can take a provider or a collection away, or empty a section. */
export function resolveChoices(games: readonly CatalogGame[], collections: Collection[], choices: Choices) {
  // An unknown provider becomes the empty string, which means no provider filter; the stored
  // choice itself isn't touched.
  const provider = providersOf(games).includes(choices.provider) ? choices.provider : '';
  const collection = collections.find((entry) => chipOf(entry) === choices.chip);
  // The length is part of the test: a section with 0 games counts as not found, so its chip falls
  // back to "featured" instead of leading to an empty page.
  const section = SECTION_CHIPS.find(({ value }) => value === choices.chip && inSection(games, value).length);
  const chip = collection || section ? choices.chip : 'featured';
  // Any chip, provider or non-blank search ends browsing. A search of two spaces trims to nothing
  // and keeps the shelves.
  const isBrowsing = chip === 'featured' && !choices.search.trim() && !provider;
  return { chip, provider, collection, section, isBrowsing };
}

export interface ShelfRow {
  key: string;
  title: string;
  games: CatalogGame[];
  /** What "See all" picks. */
  chip?: Chip;
}

export function buildShelves(
  games: readonly CatalogGame[],
  collections: Collection[],
  { owned, liveGameId }: { owned: ReadonlySet<string>; liveGameId: string | null },
  t: Translate,
): ShelfRow[] {
  // If only `a` is live this gives 0 - 1 = -1, so it moves to the front. All other pairs give 0,
  // and the stable sort keeps their catalogue order.
  const liveFirst = (a: CatalogGame, b: CatalogGame) =>
    Number(b.id === liveGameId) - Number(a.id === liveGameId);
  // The array order is the order on the page. A game may stand on several shelves, and those
  // without a chip offer no "See all".
  const shelves: ShelfRow[] = [
    { key: 'new', title: t('New on Kelvori'), games: inSection(games, 'new').sort(newestFirst), chip: 'new' },
    { key: 'yours', title: t('Your games'), games: games.filter(({ id }) => owned.has(id)).sort(liveFirst) },
    {
      key: 'originals',
      title: t('Kelvori originals'),
      games: inSection(games, 'available').filter(({ providers }) => providers.includes(OWN_PROVIDER)),
    },
    ...collections.map((collection) => ({
      key: `c-${collection.slug}`,
      title: collection.name,
      games: games.filter((game) => game.collections.some(({ slug }) => slug === collection.slug)),
      chip: chipOf(collection),
    })),
    { key: 'early', title: t('Early access'), games: inSection(games, 'early'), chip: 'early' },
    { key: 'soon', title: t('Coming Soon'), games: inSection(games, 'soon'), chip: 'soon' },
  ];
  // Empty shelves go last of all, so callers can take the first entry as one that has games.
  return shelves.filter((shelf) => shelf.games.length > 0);
}

export function statusOf(
  t: Translate,
  game: CatalogGame,
  isOwned: boolean,
  isLive: boolean,
): LibraryStatus | null {
  // The order of these checks is the precedence. A lock comes first, so an owned, live game under
  // maintenance shows the lock; the release status counts only when nothing else applies.
  const lock = lockedStatus(game);
  if (lock) return { label: t(lock.label), tone: lock.tone };
  if (isLive) return { label: t('Live game'), tone: 'ok' };
  if (isOwned) return { label: t('In Library'), tone: 'ok' };
  if (game.state === 'alpha') return { label: t('Alpha'), tone: 'quiet' };
  if (game.state === 'beta') return { label: t('Beta'), tone: 'quiet' };
  return game.releaseStatus === 'new' ? { label: t('New'), tone: 'new' } : null;
}
