import type { EngineHealth, GameStatus, GameTrouble } from '#shared/games/game-status.ts';
import { GAME_AS_ADMINISTRATOR, GAME_LOADING, GAME_WITHOUT_MOD } from '#shared/games/game-status.ts';
import type { Plain } from '#shared/plain.ts';
import type { IpcResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { redactLogMessage } from '../diagnose/redact.ts';
import { engineOfGame, getGamePort } from '../game-registry.ts';
import type { ModTransport } from '../transport/command-transport.ts';
import { faultText } from './game-operation.ts';

const MAX_REASON = 64;
/** Failures of a game that runs all the same. */
const TROUBLES: ReadonlyMap<string, GameTrouble> = new Map([
  [GAME_WITHOUT_MOD, 'without-mod'],
  [GAME_LOADING, 'loading'],
  [GAME_AS_ADMINISTRATOR, 'as-administrator'],
]);

interface Dependencies {
  mods: Pick<ModTransport, 'checkModHealth' | 'getModStatus'>;
  logDegradedOnChange(gameId: string, reason: string): void;
}

type ModStatus = { [name: string]: Plain };

/** Queries a running game's mod, for the pages that show whether it is connected. */
export const createModAnswers = ({ mods, logDegradedOnChange }: Dependencies) => ({
  async checkEngineHealth(
    engine: string,
    port: number | null | undefined,
    gameId: string | null | undefined,
  ): Promise<IpcResult<EngineHealth>> {
    const health = await mods.checkModHealth(engine, port ?? undefined, gameId);
    if (!health.ok) {
      const trouble = TROUBLES.get(health.code);
      return trouble ? ok({ engine, gameVersion: 'unknown', gameSlug: null, trouble }) : health;
    }
    const {
      modVersion,
      gameVersion,
      mcVersion,
      playerName,
      worldName,
      serverRunning,
      gameSlug,
      dispatcher,
      trouble,
    } = health.data;
    return ok({
      engine,
      modVersion,
      gameVersion: gameVersion ?? mcVersion ?? 'unknown',
      playerName,
      worldName,
      serverRunning,
      gameSlug: gameSlug ?? null,
      dispatcherHeartbeatMs: dispatcher?.heartbeatMs,
      dispatcherConsecutiveErrors: dispatcher?.consecutiveErrors,
      trouble,
    });
  },

  async getGameStatus(gameId: string): Promise<IpcResult<GameStatus>> {
    let engine: string;
    try {
      engine = engineOfGame(gameId);
    } catch (error) {
      return fail('STATUS_ERROR', faultText(error));
    }
    const answer = await mods.getModStatus(engine, getGamePort(gameId));
    if (!answer.ok) return answer;
    const status = (answer.data ?? {}) as ModStatus;
    const { inWorld, playerCount, playerPosition, modResolved, modDegraded } = status;
    const reason = typeof status.degradedReason === 'string' ? status.degradedReason : '';
    const degradedReason = redactLogMessage(reason).slice(0, MAX_REASON);
    logDegradedOnChange(gameId, degradedReason);
    const extra = {
      ...(typeof modResolved === 'boolean' && { modResolved }),
      ...(typeof modDegraded === 'boolean' && { modDegraded }),
      ...(degradedReason && { degradedReason }),
    };
    return ok({ gameId, inWorld, playerCount, playerPosition, extra });
  },
});
