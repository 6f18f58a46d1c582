import type { Plain } from '../plain.ts';

type OverlayConfig = Record<string, Plain>;

/** What the overlays of a stream follow. A game's entry takes the place of the default one while that game is live. */
export type StreamOverlayLiveConfig = {
  overlays: readonly {
    id: string;
    type: string;
    enabled: boolean;
    defaultConfig: OverlayConfig;
    games: readonly { gameId: string; config: OverlayConfig }[];
  }[];
};
