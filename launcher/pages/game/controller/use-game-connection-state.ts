import { useGameTrouble, useIsGameConnected } from '#launcher/data/game-connection.ts';
import {
  useInternalGameState,
  useRobloxHeartbeat,
  useWebhookStatus,
  useWebhookWatch,
} from '#launcher/data/setup.ts';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { engineCapabilities } from '#shared/games/engines.ts';
import type { GamePageEngine } from './engine.ts';

/** Whether the game is reachable now, directly or through the service or a hosted window. */
export function useGameConnectionState(game: CatalogGame, liveGame: CatalogGame, engine: GamePageEngine) {
  const t = useT();
  const { isRoblox, isHttpWebhook, isKvrInternal, isKvrRemote } = engine;
  const caps = engineCapabilities(liveGame.engine);
  const answersHere = useIsGameConnected(liveGame.id);
  const trouble = useGameTrouble(liveGame.id);
  const { data: heartbeat } = useRobloxHeartbeat(game.id, isRoblox);
  const { data: webhook } = useWebhookStatus(game.id);
  const { data: hosted } = useInternalGameState(game.id);
  useWebhookWatch(game.id, isHttpWebhook ? liveGame.serverOrigin : undefined);

  function isRelayed(): boolean {
    if (isRoblox) return heartbeat?.connected ?? false;
    if (isHttpWebhook) return webhook?.reachable ?? false;
    return (isKvrInternal || isKvrRemote) && Boolean(hosted?.open && hosted.ready);
  }

  function obstacle(): string | null {
    const { name } = liveGame;
    if (trouble === 'in-background') return t('Events wait until {name} is in front', { name });
    return hosted?.takenPort
      ? t('Another program uses port {port}. Close it, and {name} connects by itself.', {
          port: hosted.takenPort,
          name,
        })
      : null;
  }

  return {
    caps,
    isConnected: caps?.transportKind === 'http-relay' ? isRelayed() : answersHere,
    /** Why events don't arrive although the game runs. */
    obstacle: obstacle(),
    /** It was started elsewhere, so that its mod isn't loaded. */
    runsWithoutMod: trouble === 'without-mod',
  };
}
