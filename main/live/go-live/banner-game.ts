/*
 * Keeps the account's banner on the game that is live. The returned function takes an occasion,
 * queues a push to the service and plans a check for a minute later. A check plans the next one in
 * turn, until no game is live. Errors that are thrown end in the log, as callers have nothing to
 * await.
 */
import { keyedQueue } from '#shared/async.ts';
import type { Cancel, Clock } from '#shared/clock.ts';
import { MINUTE_MS } from '#shared/clock.ts';
import type { Log } from '#shared/log.ts';
import { errorText } from '#shared/result.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import type { LiveManager } from '../live-manager.ts';

interface Dependencies {
  service: Pick<ServiceClient, 'get' | 'post'>;
  manager: Pick<LiveManager, 'activeGameId'>;
  clock: Pick<Clock, 'after'>;
  log: Log;
}

type Occasion = 'connect' | 'switch' | 'check';
type CurrentBanner = { bannerOverlay: { id: string; activeGameId: string | null } };

/**
 * Tells the banner overlay which game is live, and again when another game was set on a computer with the same account.
 * Nobody waits for it.
 */
export function createBannerGame({ service, manager, clock, log }: Dependencies) {
  const inOrder = keyedQueue();
  let cancelCheck: Cancel | undefined;

  async function push(occasion: Occasion): Promise<void> {
    if (!manager.activeGameId) return;
    const current = await service.get<CurrentBanner>('/api/banner-overlays/current');
    // The streamer may have switched on meanwhile.
    const gameId = manager.activeGameId;
    if (!current.ok || !gameId) return;
    const { id, activeGameId } = current.data.bannerOverlay;
    // A check leaves a banner alone that already shows the game; 'connect' and 'switch' post even
    // then.
    if (occasion === 'check' && activeGameId === gameId) return;
    await service.post(`/api/banner-overlays/${encodeURIComponent(id)}/active-game`, { gameId });
  }

  function run(occasion: Occasion): void {
    inOrder('banner', () => push(occasion)).catch((error) => {
      const gameId = manager.activeGameId;
      log('warn', `Failed to push banner active game after live ${occasion}`, {
        err: errorText(error),
        gameId,
      });
    });
    // Keeps it to one chain of checks: a switch 40 seconds after connecting moves the next check
    // to a minute after the switch.
    cancelCheck?.();
    // Planned without waiting for the push, so a failed one gets another chance a minute later.
    if (manager.activeGameId) cancelCheck = clock.after(MINUTE_MS, () => run('check'));
  }

  return run;
}

export type PushBannerActiveGame = ReturnType<typeof createBannerGame>;
