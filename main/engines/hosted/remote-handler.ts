import type { Clock } from '#shared/clock.ts';
import type { EngineHandler } from '../../mods/engine-handler.ts';
import { createGameSessionRenewal, installGameSessionCookie } from './game-session.ts';
import { hostedGames } from './in-app-handler.ts';

/** Web games that the service serves: there is nothing to install. */
export function createRemoteHandler(clock?: Clock): EngineHandler {
  const { startGameSessionRenewal } = createGameSessionRenewal(clock);
  return {
    // It has no folder, but what is launched needs a path.
    resolvePath: ({ id }) => id,

    async launch(_, game) {
      const { playUrl, openRemoteGameWindow } = hostedGames();
      await installGameSessionCookie(game, playUrl);
      await openRemoteGameWindow(game);
      startGameSessionRenewal(game, playUrl);
      return { success: true };
    },
  };
}

export const kvrRemoteHandler = createRemoteHandler();
