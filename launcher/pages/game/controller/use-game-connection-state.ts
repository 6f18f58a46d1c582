import { useIsGameConnected } from '#launcher/data/game-connection.ts';
import {
  useInternalGameState,
  useRobloxHeartbeat,
  useWebhookStatus,
  useWebhookWatch,
} from '#launcher/data/setup.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { engineCapabilities } from '#shared/games/engines.ts';
import type { GamePageEngine } from './engine.ts';

/** Whether the game is reachable now, directly or through the service or a hosted window. */
export function useGameConnectionState(game: CatalogGame, liveGame: CatalogGame, engine: GamePageEngine) {
  const { isRoblox, isHttpWebhook, isKvrInternal, isKvrRemote } = engine;
  const caps = engineCapabilities(liveGame.engine);
  const answersHere = useIsGameConnected(liveGame.id);
  const { data: heartbeat } = useRobloxHeartbeat(game.id, isRoblox);
  const { data: webhook } = useWebhookStatus(game.id);
  const { data: hosted } = useInternalGameState(game.id);
  useWebhookWatch(game.id, isHttpWebhook ? liveGame.serverOrigin : undefined);

  function isRelayed(): boolean {
    if (isRoblox) return heartbeat?.connected ?? false;
    if (isHttpWebhook) return webhook?.reachable ?? false;
    return (isKvrInternal || isKvrRemote) && Boolean(hosted?.open && hosted.ready);
  }
  return { caps, isConnected: caps?.transportKind === 'http-relay' ? isRelayed() : answersHere };
}
