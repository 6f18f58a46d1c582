import { useGameTrouble } from '#launcher/data/game-connection.ts';
import { useInternalGameState } from '#launcher/data/setup.ts';
import { useIsGameReached } from '#launcher/features/live/use-game-reached.ts';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { engineCapabilities } from '#shared/games/engines.ts';

/** Whether the game is reachable now, directly or through the service or a hosted window. */
export function useGameConnectionState(liveGame: CatalogGame) {
  const t = useT();
  const trouble = useGameTrouble(liveGame.id);
  const { data: hosted } = useInternalGameState(liveGame.id);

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
    caps: engineCapabilities(liveGame.engine),
    isConnected: useIsGameReached(liveGame),
    /** Why events don't arrive although the game runs. */
    obstacle: obstacle(),
    /** It was started elsewhere, so that its mod isn't loaded. */
    runsWithoutMod: trouble === 'without-mod',
    isLoading: trouble === 'loading',
  };
}
