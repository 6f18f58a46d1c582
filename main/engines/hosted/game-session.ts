import type { Cancel, Clock } from '#shared/clock.ts';
import { MINUTE_MS, realClock } from '#shared/clock.ts';
import { parseKvrRemoteEngineConfig } from '#shared/engine-config/hosted-games.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { errorText } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import { REMOTE_GAME_PARTITION } from '../../hosted-games/hosted-games.ts';
import { getEngineHost, log } from '../../mods/engine-host.ts';

const GAME_SESSION_COOKIE = 'kvr_game_session';
const GAME_SESSION_RENEW_MS = 20 * MINUTE_MS;

/** Gives the game's window a session cookie for the service. `baseUrl` is where the service serves games. */
export async function installGameSessionCookie(game: CatalogGame, baseUrl: string): Promise<void> {
  const host = getEngineHost();
  const refuse = (reason: string) =>
    new Error(fillParams(GAME_FAILURES.notStarted, { game: game.name, reason }));
  const answer = await host.apiPost?.('/api/game-session/token', { gameId: game.id });
  if (!answer?.ok) throw refuse(answer?.message ?? GAME_FAILURES.serviceAway);
  const { token } = (answer.data ?? {}) as { token?: string };
  if (!token) throw refuse(GAME_FAILURES.noGameSession);
  const config = parseKvrRemoteEngineConfig(game.engineConfig);
  if (!config) throw refuse(GAME_FAILURES.badGameSettings);
  if (!host.setPartitionCookie) {
    throw new Error('kvr-remote: the engine host cannot write session cookies');
  }
  const path = `/play/${config.gameKey}`;
  await host.setPartitionCookie(REMOTE_GAME_PARTITION, {
    url: new URL(baseUrl).origin + path,
    name: GAME_SESSION_COOKIE,
    value: token,
    path,
    secure: true,
    httpOnly: true,
    sameSite: 'strict',
  });
}

/**
 * Renews the session token, which expires sooner than an evening's game. It looks each minute, because one try may fail,
 * and a PC may sleep.
 */
export function createGameSessionRenewal(clock: Clock = realClock) {
  const timers = new Map<string, Cancel>();

  function stopGameSessionRenewal(gameId: string): void {
    timers.get(gameId)?.();
    timers.delete(gameId);
  }

  return {
    stopGameSessionRenewal,
    startGameSessionRenewal(game: CatalogGame, baseUrl: string): void {
      stopGameSessionRenewal(game.id);
      let renewedAt = clock.now();
      const renew = async () => {
        if (!getEngineHost().hostedGames?.isRemoteGameWindowOpen(game.id))
          return stopGameSessionRenewal(game.id);
        if (clock.now() - renewedAt < GAME_SESSION_RENEW_MS) return;
        try {
          await installGameSessionCookie(game, baseUrl);
          renewedAt = clock.now();
        } catch (error) {
          const details = { gameId: game.id, error: errorText(error) };
          log('warn', 'kvr-remote: game session renewal failed', details);
        }
      };
      timers.set(game.id, clock.every(MINUTE_MS, renew));
    },
  };
}
