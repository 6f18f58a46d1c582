import type { LuckyLiveConfig } from '#shared/lucky/live-config.ts';
import type { StreamOverlayLiveConfig } from '#shared/stream-overlays/live-config.ts';
import type { LiveConfigLoader } from '../../service/live-config-loader.ts';

type GoLiveLoader<T> = Pick<LiveConfigLoader<T>, 'load' | 'refreshIfStale'>;

/** Publishes the overlays' idle states between streams. */
export interface OfflineOverlays {
  holdForLive(): void;
  liveStarted(): void;
  endLive(): void;
}

/** The loaders from which a go-live takes the configuration of the pages that viewers see. */
export interface OverlayPages {
  lucky: GoLiveLoader<LuckyLiveConfig>;
  streamOverlays: GoLiveLoader<StreamOverlayLiveConfig>;
  offline: OfflineOverlays;
}
