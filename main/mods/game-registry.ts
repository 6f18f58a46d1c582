import type { CatalogGame } from '#shared/games/catalogue.ts';
import { getGameEngine } from '#shared/games/games.ts';
import type { Plain } from '#shared/plain.ts';

export interface GameRuntime {
  id: string;
  engine: string | null;
  /** As the catalogue sends it; its reader checks it. */
  engineConfig: Record<string, Plain> | null;
  steamAppId: string | null;
}

type RegisteredGame = Pick<CatalogGame, 'id'> &
  Partial<Pick<CatalogGame, 'engine' | 'engineConfig' | 'steamAppId'>>;

const PREFIX = 'game-';
const runtimes = new Map<string, GameRuntime>();
const ports = new Map<string, number>();

/** Takes the catalogue's newest list. A game is found under its id, and without the prefix "game-". */
export function setGamePorts(games: readonly RegisteredGame[]): void {
  runtimes.clear();
  ports.clear();
  for (const { id, engine = null, engineConfig = null, steamAppId = null } of games) {
    const port = engineConfig?.port;
    for (const key of id.startsWith(PREFIX) ? [id, id.slice(PREFIX.length)] : [id]) {
      runtimes.set(key, { id, engine, engineConfig, steamAppId });
      ports.delete(key);
      if (typeof port === 'number' && Number.isFinite(port)) ports.set(key, port);
    }
  }
}

export const getGameRuntime = (gameId: string | null | undefined): GameRuntime | undefined =>
  gameId ? runtimes.get(gameId) : undefined;

/** The port of the game's mod; without one the engine's default holds. */
export const getGamePort = (gameId: string | null | undefined): number | undefined =>
  gameId ? ports.get(gameId) : undefined;

/** The engine from the catalogue, else from the built-in list; throws for a game that is in neither. */
export const engineOfGame = (gameId: string): string =>
  runtimes.get(gameId)?.engine ??
  getGameEngine(gameId.startsWith(PREFIX) ? gameId.slice(PREFIX.length) : gameId);
