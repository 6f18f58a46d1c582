import type { Log } from '#shared/log.ts';
import type { LuckyLiveConfig } from '#shared/lucky/live-config.ts';
import type { StreamOverlayLiveConfig } from '#shared/stream-overlays/live-config.ts';
import type { LiveConfigLoader } from '../../service/live-config-loader.ts';
import { absent } from '../feeds/missing-engines.ts';

type GoLiveLoader<T> = Pick<LiveConfigLoader<T>, 'load' | 'refreshIfStale'>;

/** Shows on the overlays' pages what counts while nobody is live. */
export interface OfflineOverlays {
  /** Completes when nothing of it is on its way to the pages any more. */
  holdForLive(): Promise<void>;
  liveStarted(): void;
  endLive(): Promise<unknown>;
}

/** What a session takes over from the engines of the pages that viewers see. */
export interface OverlayPages {
  lucky: GoLiveLoader<LuckyLiveConfig>;
  streamOverlays: GoLiveLoader<StreamOverlayLiveConfig>;
  offline: OfflineOverlays;
}

/** Stands in for engines that aren't there: it has nothing to give. */
export function withoutOverlayPages(log: Log): Omit<OverlayPages, 'lucky'> {
  const loader = (engine: string): GoLiveLoader<never> => {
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
    streamOverlays: loader('stream-overlays'),
    offline: { async holdForLive() {}, liveStarted() {}, async endLive() {} },
  };
}
