import { keyedQueue } from '#shared/async.ts';
import type { Log } from '#shared/log.ts';
import { errorText } from '#shared/result.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import type { LiveManager } from '../live-manager.ts';

interface Dependencies {
  service: Pick<ServiceClient, 'get' | 'post'>;
  manager: Pick<LiveManager, 'activeGameId'>;
  log: Log;
}

/** Tells the banner overlay which game is live. Nobody waits for it. */
export function createBannerGame({ service, manager, log }: Dependencies) {
  const inOrder = keyedQueue();

  async function push(): Promise<void> {
    if (!manager.activeGameId) return;
    const current = await service.get<{ bannerOverlay: { id: string } }>('/api/banner-overlays/current');
    // The streamer may have switched on meanwhile.
    const gameId = manager.activeGameId;
    if (!current.ok || !gameId) return;
    const { id } = current.data.bannerOverlay;
    await service.post(`/api/banner-overlays/${encodeURIComponent(id)}/active-game`, { gameId });
  }

  return (occasion: 'connect' | 'switch'): void => {
    inOrder('banner', push).catch((error) => {
      const gameId = manager.activeGameId;
      log('warn', `Failed to push banner active game after live ${occasion}`, {
        err: errorText(error),
        gameId,
      });
    });
  };
}

export type PushBannerActiveGame = ReturnType<typeof createBannerGame>;
