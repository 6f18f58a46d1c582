import { useGameTrouble } from '#launcher/data/game-connection.ts';
import { useGameObstacle, useIsGameReached } from '#launcher/features/live/use-game-reached.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { engineCapabilities } from '#shared/games/engines.ts';

/** Whether the game is reachable now, directly or through the service or a hosted window. */
export const useGameConnectionState = (liveGame: CatalogGame) => ({
  caps: engineCapabilities(liveGame.engine),
  isConnected: useIsGameReached(liveGame),
  obstacle: useGameObstacle(liveGame),
  trouble: useGameTrouble(liveGame.id),
});
