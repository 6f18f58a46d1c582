import type { LuckyLiveConfig } from '#shared/lucky/live-config.ts';
import type { StreamOverlayLiveConfig } from '#shared/stream-overlays/live-config.ts';
import type { LiveConfigLoader } from '../../service/live-config-loader.ts';

type GoLiveLoader<T> = Pick<LiveConfigLoader<T>, 'load' | 'refreshIfStale'>;

/** Shows on the overlays' pages what counts while nobody is live. */
export interface OfflineOverlays {
  holdForLive(): void;
  liveStarted(): void;
  endLive(): void;
}

/** What a session takes over from the engines of the pages that viewers see. */
export interface OverlayPages {
  lucky: GoLiveLoader<LuckyLiveConfig>;
  streamOverlays: GoLiveLoader<StreamOverlayLiveConfig>;
  offline: OfflineOverlays;
}
