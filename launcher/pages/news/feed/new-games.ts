import { parseDay } from '#launcher/kit/format.ts';
import { DAY_MS } from '#shared/clock.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';

export const NEW_GAME_DAYS = 30;
const FEWEST_GAMES = 6;
const MOST_GAMES = 24;
const POSTERS = 9;

export const createdAt = (game: CatalogGame): number => parseDay(game.createdAt);

const hasArt = ({ posterUrl, bannerUrl, iconUrl }: CatalogGame) => Boolean(posterUrl || bannerUrl || iconUrl);

export const isNewGame = (game: CatalogGame, now: number): boolean =>
  createdAt(game) > 0 && now - createdAt(game) <= NEW_GAME_DAYS * DAY_MS;

/** The games that have art, newest first. */
export const gamesByNewest = (games: readonly CatalogGame[]): CatalogGame[] =>
  games.filter(hasArt).sort((a, b) => createdAt(b) - createdAt(a));

/** The games of the last 30 days, topped up with older ones where they are few. */
export function pickNewGames(games: readonly CatalogGame[], now: number) {
  const dated = gamesByNewest(games).filter(createdAt);
  const recentCount = dated.filter((game) => isNewGame(game, now)).length;
  return { list: dated.slice(0, Math.min(MOST_GAMES, Math.max(FEWEST_GAMES, recentCount))), recentCount };
}

/** Posters for decoration, those of the streamer's own games first. */
export function pickPosters(games: readonly CatalogGame[], ownedIds: ReadonlySet<string>): string[] {
  const ordered = [...games.filter(({ id }) => ownedIds.has(id)), ...gamesByNewest(games)];
  return [...new Set(ordered.flatMap(({ posterUrl }) => posterUrl || []))].slice(0, POSTERS);
}
