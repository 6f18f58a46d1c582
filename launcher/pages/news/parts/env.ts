import { createContext, useContext } from 'react';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { TextKey } from '#shared/text-key.ts';
import type { Dates } from '../feed/dates.ts';
import type { NewsFeedItem } from '../feed/feed.ts';
import type { Visit } from '../feed/last-visit.ts';

export type GameAccess = { kind: 'owned' | 'add' } | { kind: 'locked'; label: TextKey };

/** What every piece of the page may need. */
export interface NewsEnv {
  /** The normalised query; empty while nothing is searched for. */
  q: string;
  /** When the page was opened. */
  now: number;
  dates: Dates;
  /** What came after this visit is marked as new. */
  baseline: Visit;
  liveGameId: string | null;
  /** For items that have no art of their own. */
  posters: readonly string[];
  access(game: CatalogGame): GameAccess;
  addingIds: ReadonlySet<string>;
  add(game: CatalogGame): void;
  onOpenGame(game: CatalogGame): void;
  /** Opens an item in the reader. */
  onRead(key: string): void;
}

const NewsEnvContext = createContext<NewsEnv | null>(null);
export const NewsEnvProvider = NewsEnvContext.Provider;

export function useNewsEnv(): NewsEnv {
  const env = useContext(NewsEnvContext);
  if (!env) throw new Error('useNewsEnv must be used inside the News & updates page');
  return env;
}

export const useDates = (): Dates => useNewsEnv().dates;

/** `name`: a post's title, or whose release it is. `title`: the same with the version. */
export function useItemNames() {
  const t = useT();
  const name = (item: NewsFeedItem) =>
    item.kind === 'post' ? item.title : (item.game?.name ?? t('Kelvori app'));
  const title = (item: NewsFeedItem) =>
    item.kind === 'post' ? item.title : `${name(item)} v${item.version}`;
  return { name, title };
}
