/*
 * Turns raw posts and release notes into uniform items that can share one list. buildPosts and
 * buildReleases fill in absent members, parse dates to numbers and sort; buildEverything merges
 * their results with the same comparator. The `kind` member tells the two shapes apart, and the
 * key prefixes `n:` and `r:` keep a post and a release with the same id from colliding.
 */
import { parseDay } from '#launcher/kit/format.ts';
import type { Changelog, NewsPost, ReleaseNote } from '#shared/app/content.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';

interface Dated {
  key: string;
  /** The item's day; 0 when it has none. */
  time: number;
  /** When it became public. */
  published: number;
}

export interface PostItem extends Dated {
  kind: 'post';
  title: string;
  paragraphs: string[];
  imageUrl?: string;
}

export interface ReleaseItem extends Dated {
  kind: 'release';
  /** Null for a release of the application. */
  game: CatalogGame | null;
  version: string;
  entries: ReleaseNote[];
  /** Markdown; may be empty. */
  body: string;
}

export type NewsFeedItem = PostItem | ReleaseItem;
export type FeedState = 'ready' | 'loading' | 'error' | 'offline';

/** The service may leave these members out. */
type Lacking<T, K extends keyof T> = Omit<T, K> & Partial<Pick<T, K>>;

export const gameOf = (item: NewsFeedItem): CatalogGame | null =>
  item.kind === 'release' ? item.game : null;

/**
 * An item with time 0 sinks below the dated ones. A difference of 0 is falsy, so equal times fall
 * through to `published`.
 */
export const byNewest = (a: Dated, b: Dated): number => b.time - a.time || b.published - a.published;

/**
 * Blank lines part the paragraphs and single line breaks become spaces: "a\nb\n\nc" gives "a b"
 * and "c". An empty body gives an empty list.
 */
const paragraphsOf = (body: string): string[] =>
  body
    .split(/\n\s*\n/)
    .map((paragraph) => paragraph.trim().replace(/\s*\n\s*/g, ' '))
    .filter(Boolean);

export const buildPosts = (posts: readonly Lacking<NewsPost, 'title' | 'body'>[]): PostItem[] =>
  posts
    .map(({ id, title, body, imageUrl, publishedAt }): PostItem => {
      const time = parseDay(publishedAt);
      return {
        kind: 'post',
        key: `n:${id}`,
        time,
        published: time,
        title: title?.trim() ?? '',
        paragraphs: paragraphsOf(body ?? ''),
        imageUrl,
      };
    })
    .sort(byNewest);

/** Releases of games that have left the catalogue are dropped. */
export function buildReleases(
  releases: readonly Lacking<Changelog, 'id' | 'entries'>[],
  games: readonly CatalogGame[],
): ReleaseItem[] {
  const gamesById = new Map(games.map((game) => [game.id, game]));
  return releases
    .flatMap((release, position): ReleaseItem[] => {
      const { id, version, date } = release;
      const target = release.target ?? 'desktop';
      // Null means the application and undefined an id that the catalogue lacks. The next line
      // must test for undefined alone, or the application's releases would be dropped too.
      const game = target === 'desktop' ? null : gamesById.get(target);
      if (game === undefined) return [];
      const time = parseDay(date);
      // Without an id, the key includes the position in the incoming list, so two otherwise equal
      // releases still get different keys.
      return [
        {
          kind: 'release',
          key: `r:${id ?? [target, version, date, position].join(':')}`,
          time,
          published: parseDay(release.publishedAt) || time,
          game,
          version,
          entries: (release.entries ?? [])
            .map(({ type, text }) => ({ type, text: text?.trim() ?? '' }))
            .filter(({ text }) => text),
          body: release.body?.trim() ?? '',
        },
      ];
    })
    .sort(byNewest);
}

export const buildEverything = (
  posts: readonly PostItem[],
  releases: readonly ReleaseItem[],
): NewsFeedItem[] => [...posts, ...releases].sort(byNewest);
