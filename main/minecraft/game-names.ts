import { GAME_META } from '#shared/games/games.ts';
import type { Catalogue } from '../service/catalogue.ts';

/** A game's name for messages, cached so that a poll never waits for a slow service again. */
export function createGameNames(catalogue: Pick<Catalogue, 'getCatalogGame'>) {
  const names = new Map<string, string>();
  return async (gameId: string): Promise<string> => {
    const name = names.get(gameId) ?? (await catalogue.getCatalogGame(gameId).catch(() => null))?.name;
    if (name) names.set(gameId, name);
    return name ?? GAME_META.get(gameId.replace(/^game-/, ''))?.label ?? gameId;
  };
}
