import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { ApiResult } from '#shared/result.ts';
import { CodedError } from '#shared/result.ts';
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
}

export function createCatalogue(service: Pick<ServiceClient, 'get'>, clock: Clock = realClock): Catalogue {
  let user: string | null = null;
  let entry: { startedAt: number; result: Promise<CatalogResult> } | null = null;

  function getCatalog({ fresh = false } = {}): Promise<CatalogResult> {
    if (!fresh && entry && clock.now() - entry.startedAt < CATALOG_TTL_MS) return entry.result;
    const result = service
      .get<{ games: CatalogGame[] }>('/api/games', { timeoutMs: CATALOG_TIMEOUT_MS })
      .then((answer) => withMembers(['games'], answer));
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
  };
}
