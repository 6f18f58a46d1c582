import type { WebhookLiveEvent } from '#shared/games/hosted-games.ts';
import { HOSTED_CHANNELS, MAX_PENDING_EVENTS } from '#shared/games/hosted-games.ts';
import type { BridgeTransport } from './bridge.ts';

/**
 * All that a hosted game's page can hear of the application; it can say nothing. Events that come before the game
 * listens are kept for it.
 */
export function createHostedGameBridge({ subscribe }: Pick<BridgeTransport, 'subscribe'>) {
  let early: WebhookLiveEvent[] | null = [];
  const stopKeeping = subscribe(HOSTED_CHANNELS.liveEvent, (event) => {
    early?.push(event as WebhookLiveEvent);
    if (early && early.length > MAX_PENDING_EVENTS) early.shift();
  });

  return Object.freeze({
    onLiveEvent(hear: (event: WebhookLiveEvent) => void): () => void {
      const kept = early ?? [];
      early = null;
      stopKeeping();
      const stop = subscribe(HOSTED_CHANNELS.liveEvent, (event) => hear(event as WebhookLiveEvent));
      for (const event of kept) queueMicrotask(() => hear(event));
      return stop;
    },
    onFullScreen: (hear: (isFullScreen: boolean) => void): (() => void) =>
      subscribe(HOSTED_CHANNELS.fullScreen, (value) => hear(value === true)),
    // Games ask for these; the application looks after its updates by itself.
    onUpdateStatus: (): void => {},
    downloadUpdate: (): void => {},
    installUpdate: (): void => {},
  });
}
