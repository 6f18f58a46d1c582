import { isRecord, listOrEmpty, recordOrEmpty } from '../is-record.ts';
import type { OverlayConfig, OverlayGameConfig } from './records.ts';
import { STREAM_OVERLAY_REGISTRY } from './registry.ts';
import type { StreamOverlayType } from './types.ts';
import { isStreamOverlayType } from './types.ts';

/** A game's entry takes the place of the default configuration while that game is live. */
export type LiveOverlay<T extends StreamOverlayType = StreamOverlayType> = {
  [K in T]: {
    id: string;
    type: K;
    enabled: boolean;
    defaultConfig: OverlayConfig<K>;
    games: { gameId: string; config: OverlayGameConfig<K> }[];
  };
}[T];

/** What the overlays of a stream follow. */
export type StreamOverlayLiveConfig = { overlays: readonly LiveOverlay[] };

function sanitizeLiveOverlay<T extends StreamOverlayType>(
  id: string,
  type: T,
  stored: Record<string, unknown>,
): LiveOverlay<T> {
  const { sanitizeDefaultConfig, sanitizeGameConfig } = STREAM_OVERLAY_REGISTRY[type];
  const games = listOrEmpty(stored.games)
    .filter(isRecord)
    .flatMap(({ gameId, config }) =>
      typeof gameId === 'string' ? { gameId, config: sanitizeGameConfig(config) } : [],
    );
  return {
    id,
    type,
    enabled: stored.enabled === true,
    defaultConfig: sanitizeDefaultConfig(stored.defaultConfig),
    games,
  };
}

/** Leaves out types that this version doesn't know. Throws without a list: that doesn't mean "no overlays". */
export function sanitizeLiveConfig(answer: unknown): StreamOverlayLiveConfig {
  const { overlays } = recordOrEmpty(answer);
  if (!Array.isArray(overlays)) throw new Error('The answer has no list of overlays.');
  return {
    overlays: overlays.filter(isRecord).flatMap((stored) => {
      const { id, type } = stored;
      return typeof id === 'string' && isStreamOverlayType(type) ? sanitizeLiveOverlay(id, type, stored) : [];
    }),
  };
}
