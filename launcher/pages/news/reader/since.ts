import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { NewsFeedItem } from '../feed/feed.ts';
import { createdAt, gamesByNewest } from '../feed/new-games.ts';
import type { Feed } from '../feed/use-feed.ts';

export interface SinceSummary {
  newGames: CatalogGame[];
  gameUpdates: number;
  appReleases: number;
}

/** What came after an item was published. Of an item without any date nothing can be said. */
export function sinceSummary({ published }: NewsFeedItem, feed: Feed): SinceSummary {
  const isLater = (time: number) => published > 0 && time > published;
  return {
    newGames: gamesByNewest(feed.games).filter((game) => isLater(createdAt(game))),
    gameUpdates: feed.gameReleases.filter((release) => isLater(release.published)).length,
    appReleases: feed.appReleases.filter((release) => isLater(release.published)).length,
  };
}
