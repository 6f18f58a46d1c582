/*
 * Polls one origin per game and pushes a status only when reachability differs from the last known
 * one. Starting a watch probes at once and then at each interval; the map holds the current watch
 * of each game, and a finished probe checks it before reporting. Stopping ends the polling, while
 * a probe still under way runs out unheard.
 */
import type { Push } from '#shared/channels/table.ts';
import type { Cancel, Clock } from '#shared/clock.ts';

const POLL_INTERVAL_MS = 5000;
const REQUEST_TIMEOUT_MS = 2000;

interface Watch {
  origin: string;
  stop: Cancel;
  /** Null until the first probe is done. */
  reachable: boolean | null;
}

interface Dependencies {
  fetch(url: string, init?: RequestInit): Promise<Response>;
  clock: Clock;
  push: Push;
}

/** Pushes to the interface whether the servers of webhook games respond, while their pages are open. */
export function createWebhookWatches({ fetch, clock, push }: Dependencies) {
  const watches = new Map<string, Watch>();

  async function probe(origin: string): Promise<boolean> {
    const abort = new AbortController();
    const cancelLimit = clock.after(REQUEST_TIMEOUT_MS, () => abort.abort());
    try {
      const response = await fetch(`${origin}/`, { signal: abort.signal });
      // Only the arrival of a response matters, so the body is discarded unread; a failing cancel
      // must not become an unhandled rejection.
      void response.body?.cancel().catch(() => {});
      return true;
    } catch {
      return false;
    } finally {
      cancelLimit();
    }
  }

  async function runProbe(gameId: string, watch: Watch): Promise<void> {
    const { origin } = watch;
    const reachable = await probe(origin);
    // Compares the object, not the game id, because a restart with another origin stores a new
    // watch under the same id. The initial null equals neither boolean, so the first result is
    // pushed either way.
    if (watches.get(gameId) !== watch || watch.reachable === reachable) return;
    watch.reachable = reachable;
    push('WEBHOOK_STATUS', { gameId, reachable, origin });
  }

  function stopWebhookWatch(gameId: string): void {
    watches.get(gameId)?.stop();
    watches.delete(gameId);
  }

  return {
    startWebhookWatch(gameId: string, origin: string): void {
      // Keeps the running timer and the last known state, so repeated starts cause no extra probe
      // or push.
      if (watches.get(gameId)?.origin === origin) return;
      stopWebhookWatch(gameId);
      // The callback refers to `watch`, declared just below, so the clock must not call it before
      // `every` returns.
      const stop = clock.every(POLL_INTERVAL_MS, () => void runProbe(gameId, watch));
      const watch: Watch = { origin, stop, reachable: null };
      watches.set(gameId, watch);
      void runProbe(gameId, watch);
    },
    stopWebhookWatch,
    stopAllWebhookWatches(): void {
      for (const gameId of [...watches.keys()]) stopWebhookWatch(gameId);
    },
  };
}
export type WebhookWatches = ReturnType<typeof createWebhookWatches>;
