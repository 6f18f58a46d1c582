import { getLocale } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';

/** The parts into which the catalogue is divided. A game may belong to several. */
export type CatalogueSection = 'all' | 'available' | 'new' | 'soon' | 'early';

/** Coming soon or under maintenance: it can be looked at, but not added or played. */
export const isLocked = ({ state }: Pick<CatalogGame, 'state'>): boolean =>
  state?.startsWith('locked:') ?? false;

const SECTIONS: Record<CatalogueSection, (game: CatalogGame) => boolean> = {
  all: () => true,
  available: (game) => !isLocked(game),
  new: (game) => !isLocked(game) && game.releaseStatus === 'new',
  soon: ({ state }) => state === 'locked:coming_soon',
  early: ({ state }) => state === 'alpha' || state === 'beta',
};

export const matchesSection = (game: CatalogGame, section: CatalogueSection): boolean =>
  SECTIONS[section](game);

export interface CatalogueFilter {
  section: CatalogueSection;
  search: string;
  /** Empty: any. */
  provider: string;
  /** The collection's slug; empty: any. */
  collection: string;
  /** "featured": new games first, then as the service orders them. */
  sort: 'featured' | 'az' | 'za';
  hideLibrary: boolean;
  libraryIds: ReadonlySet<string>;
}

export function filterCatalog(games: readonly CatalogGame[], filter: CatalogueFilter): CatalogGame[] {
  const { section, search, provider, collection, sort, hideLibrary, libraryIds } = filter;
  const locale = getLocale();
  const fold = (text: string) => text.toLocaleLowerCase(locale);
  const wanted = fold(search.trim());
  const isFound = ({ name, description = '', collections }: CatalogGame) =>
    [name, description, ...collections.map((entry) => entry.name)].some((text) =>
      fold(text).includes(wanted),
    );

  const found = games.filter(
    (game) =>
      matchesSection(game, section) &&
      !(hideLibrary && libraryIds.has(game.id)) &&
      (!provider || game.providers.includes(provider)) &&
      (!collection || game.collections.some(({ slug }) => slug === collection)) &&
      isFound(game),
  );
  if (sort === 'featured') {
    const rank = (game: CatalogGame) => Number(!matchesSection(game, 'new'));
    return found.sort((a, b) => rank(a) - rank(b) || (a.displayOrder ?? 0) - (b.displayOrder ?? 0));
  }
  const direction = sort === 'az' ? 1 : -1;
  return found.sort((a, b) => direction * a.name.localeCompare(b.name, locale));
}
