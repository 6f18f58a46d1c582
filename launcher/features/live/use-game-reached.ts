import { useGameTrouble, useIsGameConnected } from '#launcher/data/game-connection.ts';
import {
  useInternalGameState,
  useRobloxHeartbeat,
  useWebhookStatus,
  useWebhookWatch,
} from '#launcher/data/setup.ts';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';

/** Whether events arrive in the game now: by its mod, through the service, at its own server or in its window. */
export function useIsGameReached({ id, engine, serverOrigin }: CatalogGame): boolean {
  const answersHere = useIsGameConnected(id);
  const { data: heartbeat } = useRobloxHeartbeat(id, engine === 'roblox');
  const { data: webhook } = useWebhookStatus(id);
  const { data: hosted } = useInternalGameState(id);
  useWebhookWatch(id, engine === 'http_webhook' ? serverOrigin : undefined);
  switch (engine) {
    case 'roblox':
      return heartbeat?.connected ?? false;
    case 'http_webhook':
      return webhook?.reachable ?? false;
    case 'kvr-internal':
    case 'kvr-remote':
      return Boolean(hosted?.open && hosted.ready);
    default:
      return answersHere;
  }
}

/** Why events don't arrive although the game is open, and what to do. */
export function useGameObstacle({ id, name }: CatalogGame): string | null {
  const t = useT();
  const isInBackground = useGameTrouble(id) === 'in-background';
  const { data: hosted } = useInternalGameState(id);
  if (isInBackground) return t('Events wait until {name} is in front', { name });
  return hosted?.takenPort
    ? t('Another program uses port {port}. Close it, and {name} connects by itself.', {
        port: hosted.takenPort,
        name,
      })
    : null;
}
