import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { ApiResult } from '#shared/result.ts';
import { CodedError, ok } from '#shared/result.ts';
import type { ServiceClient } from './service-client.ts';
import { withMembers } from './with-members.ts';

const CATALOG_TTL_MS = 30_000;
const CATALOG_TIMEOUT_MS = 15_000;

type CatalogResult = ApiResult<{ games: CatalogGame[] }>;

/** One short-lived copy of the account's games, shared by everything that needs a game's record. */
export interface Catalogue {
  getCatalog(options?: { fresh?: boolean }): Promise<CatalogResult>;
  /** Null when the catalogue has no such game; throws when it can't be read. */
  getCatalogGame(gameId: string): Promise<CatalogGame | null>;
  setCatalogUser(userId: string | null): void;
  invalidateCatalogCache(): void;
  /** The live game's record outlasts an answer that lacks it: without it no gift would reach the game any more. */
  keepLiveGame(liveGameId: () => string | null): void;
}

export function createCatalogue(service: Pick<ServiceClient, 'get'>, clock: Clock = realClock): Catalogue {
  let user: string | null = null;
  let entry: { startedAt: number; result: Promise<CatalogResult> } | null = null;
  let known: CatalogGame[] = [];
  let liveGameId = (): string | null => null;

  function withLiveGame(answer: CatalogResult): CatalogResult {
    if (!answer.ok || !Array.isArray(answer.data.games)) return answer;
    const { games } = answer.data;
    const isLive = ({ id }: CatalogGame) => id === liveGameId();
    known = games.some(isLive) ? games : [...games, ...known.filter(isLive)];
    return ok({ games: known });
  }

  function getCatalog({ fresh = false } = {}): Promise<CatalogResult> {
    if (!fresh && entry && clock.now() - entry.startedAt < CATALOG_TTL_MS) return entry.result;
    const result = service
      .get<{ games: CatalogGame[] }>('/api/games', { timeoutMs: CATALOG_TIMEOUT_MS })
      .then((answer) => withLiveGame(withMembers(['games'], answer)));
    const mine = { startedAt: clock.now(), result };
    entry = mine;
    void result.then((answer) => {
      if (!answer.ok && entry === mine) entry = null;
    });
    return result;
  }

  return {
    getCatalog,
    async getCatalogGame(gameId) {
      const catalog = await getCatalog();
      if (!catalog.ok) throw new CodedError(catalog.code, catalog.message);
      return catalog.data.games.find((game) => game.id === gameId) ?? null;
    },
    setCatalogUser(userId) {
      if (userId !== user) entry = null;
      user = userId;
    },
    invalidateCatalogCache() {
      entry = null;
    },
    keepLiveGame(read) {
      liveGameId = read;
    },
  };
}
