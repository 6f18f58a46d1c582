import type { Log } from '#shared/log.ts';
import type { LuckyLiveConfig } from '#shared/lucky/live-config.ts';
import type { StreamOverlayLiveConfig } from '#shared/stream-overlays/live-config.ts';
import { absent } from '../feeds/missing-engines.ts';

/** A configuration that keeps itself current while live. */
export interface LiveConfigLoader<T> {
  /** Null: it is switched off, or couldn't be read. Never rejects. */
  load(): Promise<T | null>;
  /** The session runs: what was edited since the load, or failed, is read again. */
  refreshIfStale(): void;
}

/** Shows on the overlays' pages what counts while nobody is live. */
export interface OfflineOverlays {
  /** Completes when nothing of it is on its way to the pages any more. */
  holdForLive(): Promise<void>;
  liveStarted(): void;
  endLive(): Promise<unknown>;
}

/** What a session takes over from the engines of the pages that viewers see. */
export interface OverlayPages {
  lucky: LiveConfigLoader<LuckyLiveConfig>;
  streamOverlays: LiveConfigLoader<StreamOverlayLiveConfig>;
  offline: OfflineOverlays;
}

/** Stands in for engines that aren't there: it has nothing to give. */
export function withoutOverlayPages(log: Log): OverlayPages {
  const loader = (engine: string): LiveConfigLoader<never> => {
    const say = absent(engine, log);
    return {
      async load() {
        say();
        return null;
      },
      refreshIfStale() {},
    };
  };
  return {
    lucky: loader('lucky'),
    streamOverlays: loader('stream-overlays'),
    offline: { async holdForLive() {}, liveStarted() {}, async endLive() {} },
  };
}
