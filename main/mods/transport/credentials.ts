import { isServiceFailure } from '#shared/account/service-failure.ts';
import { singleFlight } from '#shared/async.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { ModCredentials } from '#shared/games/catalogue.ts';
import { probeAttributionForEngine } from '#shared/games/engines.ts';
import { modStateAfterFailure } from '#shared/games/mod-auth.ts';
import type { ModAuthState } from '#shared/live/session.ts';
import type { Log } from '#shared/log.ts';
import type { Failure } from '#shared/result.ts';
import { errorText, fail } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import type { Catalogue } from '../../service/catalogue.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import { withMembers } from '../../service/with-members.ts';
import { getGamePort } from '../game-registry.ts';
import type { ModTransport } from './command-transport.ts';
import type { ModAuth } from './signature.ts';
import { toActionMap } from './signature.ts';

/** Commands of viewers may be waiting for it. */
const ISSUE_TIMEOUT_MS = 10_000;

/** Signature failures that new credentials fix. */
export const RECOVERABLE_HMAC_CODES: readonly string[] = [
  'MOD_HMAC_UNINITIALIZED',
  'MOD_HMAC_INVALID_SIG',
  'MOD_HMAC_ENVELOPE_REQUIRED',
];

/** Where one game's credentials are kept: the live session manager. */
export interface ModAuthHolder {
  readonly activeGameId: string | null;
  readonly modAuth: ModAuth | null;
  modAuthState: ModAuthState;
  setModAuth(auth: ModAuth | null): void;
  notifyStatus(): void;
}

export type MintedCredentials = { ok: true; auth: ModAuth; engine: string } | Failure;

export interface ModCredentialsService {
  /**
   * Gets new credentials from the service and sends them to the mod. Stores nothing. Concurrent calls for one game
   * share a run.
   */
  mintAndInitMod(gameId: string): Promise<MintedCredentials>;
  /** The same, and stores the outcome, unless another game is live and needs its own. */
  runModInit(gameId: string, holder: ModAuthHolder): Promise<MintedCredentials>;
}

interface Dependencies {
  catalogue: Pick<Catalogue, 'getCatalogGame'>;
  service: Pick<ServiceClient, 'post'>;
  mods: Pick<ModTransport, 'checkModHealth' | 'initMod'>;
  log: Log;
}

/** A game that is opened beside the live one must not replace its credentials. */
export const shouldPersistAuth = (
  { activeGameId }: Pick<ModAuthHolder, 'activeGameId'>,
  gameId: string | undefined,
) => !activeGameId || activeGameId === gameId;

export function createModCredentials({ catalogue, service, mods, log }: Dependencies): ModCredentialsService {
  async function mint(gameId: string): Promise<MintedCredentials> {
    const game = await catalogue
      .getCatalogGame(gameId)
      .catch((error) =>
        fail('FETCH_ERROR', fillParams(GAME_FAILURES.listMissing, { reason: errorText(error) })),
      );
    if (!game) return fail('GAME_NOT_FOUND', fillParams(GAME_FAILURES.notFound, { game: gameId }));
    if ('ok' in game) return game;
    const { engine } = game;
    if (!engine) return fail('UNSUPPORTED_GAME', GAME_FAILURES.noEngine);

    const port = getGamePort(gameId);
    const health = await mods.checkModHealth(engine, port, gameId);
    if (!health.ok) {
      const { message } = health;
      log('info', 'Mod: skipping /init — local mod not reachable (game not running?)', {
        engine,
        gameId,
        message,
      });
      return fail('MOD_UNREACHABLE', message);
    }
    // Games of this engine may share a port, and a token sent to the wrong one is lost to both.
    const { gameSlug } = health.data;
    const sharesPort = probeAttributionForEngine(engine) === 'slug-match';
    if (sharesPort && gameSlug && game.modSlug && gameSlug !== game.modSlug) {
      return fail('MOD_UNREACHABLE', fillParams(GAME_FAILURES.otherGameRunning, { game: game.name }));
    }

    log('info', 'Mod: standalone /init starting', { engine, gameId });
    const route = `/api/games/${encodeURIComponent(gameId)}/mod-init`;
    const issued = withMembers(
      ['modToken', 'actionMap'],
      await service.post<ModCredentials>(route, {}, { timeoutMs: ISSUE_TIMEOUT_MS }),
    );
    if (!issued.ok) {
      log('error', 'Mod: /mod-init API call failed', { gameId, code: issued.code, message: issued.message });
      return issued;
    }
    const { modToken, actionMap } = issued.data;
    const started = await mods.initMod(engine, modToken, actionMap, port);
    if (!started.ok) {
      const { code, message } = started;
      log('error', 'Mod: standalone /init failed', { engine, gameId, code, message });
      return started;
    }
    log('info', 'Mod: standalone /init succeeded', { engine, gameId, actionCount: actionMap.length });
    return { ok: true, engine, auth: { gameId, modToken, actionMap: toActionMap(actionMap) } };
  }

  // Of two tokens minted in parallel the mod accepts only the last, so there is never more than one request.
  const mintAndInitMod = singleFlight(mint, (gameId) => gameId);

  return {
    mintAndInitMod,
    async runModInit(gameId, holder) {
      const minted = await mintAndInitMod(gameId);
      if (!shouldPersistAuth(holder, gameId)) return minted;
      // The mod's earlier credentials stay valid while the service is out of order.
      const stillHonoured = !minted.ok && isServiceFailure(minted.code) && holder.modAuth?.gameId === gameId;
      if (!stillHonoured) {
        holder.setModAuth(minted.ok ? minted.auth : null);
        holder.modAuthState = minted.ok ? 'ok' : modStateAfterFailure(minted.code);
      }
      holder.notifyStatus();
      return minted;
    },
  };
}
