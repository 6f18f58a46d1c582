import { expect, test } from 'vitest';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import type { ModAuthHolder } from './credentials.ts';
import { createModCredentials } from './credentials.ts';
import type { ModHealth } from './dispatch-ack.ts';

const GAME = 'game-inseln';
const game = { id: GAME, name: 'Inseln', engine: 'unity', modSlug: 'inseln' } as CatalogGame;
const issued = ok({ modToken: 'new', actionMap: [] });

interface World {
  catalogue?: () => Promise<CatalogGame | null>;
  health?: ApiResult<ModHealth>;
  token?: ApiResult;
  init?: ApiResult;
  /** The game whose credentials are stored. */
  held?: string | null;
  activeGameId?: string | null;
}

async function initialise({ held = GAME, activeGameId = null, ...world }: World) {
  const holder: ModAuthHolder = {
    activeGameId,
    modAuth: held ? { gameId: held, modToken: 'old', actionMap: new Map() } : null,
    modAuthState: held ? 'ok' : 'n/a',
    setModAuth: (auth) => Object.assign(holder, { modAuth: auth }),
    notifyStatus: () => {},
  };
  let tokens = 0;
  const { runModInit } = createModCredentials({
    catalogue: { getCatalogGame: world.catalogue ?? (async () => game) },
    service: {
      async post<T>() {
        tokens++;
        return (world.token ?? issued) as ApiResult<T>;
      },
    },
    mods: {
      checkModHealth: async () => world.health ?? ok({}),
      initMod: async () => world.init ?? ok({}),
    },
    log: () => {},
  });
  const outcome = await runModInit(GAME, holder);
  return {
    code: outcome.ok ? 'ok' : outcome.code,
    token: holder.modAuth?.modToken ?? null,
    state: holder.modAuthState,
    tokens,
  };
}

const unreadable = async () => {
  throw new Error('offline');
};

test.each<[string, World, object]>([
  ['the mod takes new credentials', {}, { token: 'new', state: 'ok' }],
  ['the mod refuses them', { init: fail('MOD_ERROR', 'old') }, { token: null, state: 'mod_outdated' }],
  [
    'the game is not running',
    { health: fail('MOD_UNREACHABLE', '') },
    { token: null, state: 'n/a', tokens: 0 },
  ],
  [
    'another game answers on the port',
    { health: ok({ gameSlug: 'other' }) },
    { code: 'MOD_UNREACHABLE', tokens: 0 },
  ],
  ['the service is out of order', { token: fail('DB_ERROR', '') }, { token: 'old', state: 'ok' }],
  [
    'the catalogue cannot be read',
    { catalogue: unreadable },
    { code: 'FETCH_ERROR', token: 'old', state: 'ok' },
  ],
  [
    'it is out of order from the start',
    { token: fail('DB_ERROR', ''), held: null },
    { token: null, state: 'n/a' },
  ],
  ['another game is live', { held: 'game-live', activeGameId: 'game-live' }, { token: 'old', state: 'ok' }],
])('%s', async (_, world, expected) => {
  expect(await initialise(world)).toMatchObject(expected);
});
