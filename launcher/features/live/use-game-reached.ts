import { useIsGameConnected } from '#launcher/data/game-connection.ts';
import {
  useInternalGameState,
  useRobloxHeartbeat,
  useWebhookStatus,
  useWebhookWatch,
} from '#launcher/data/setup.ts';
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
