import type { OverlayState } from './records.ts';
import type { StreamOverlayType } from './types.ts';

/** How every overlay of the stream stands now. */
export type StreamOverlaysLiveSnapshot = {
  live: boolean;
  /** The platform tells how many likes the whole room has sent. */
  countsLikes: boolean;
  roomTotal: number | null;
  gameId: string | null;
  overlays: Record<string, OverlayLiveEntry>;
};

type OverlayLiveEntry = {
  type: StreamOverlayType;
  state: OverlayState;
  /** Whether the live game has settings of its own for the overlay. */
  source: 'default' | 'game';
  /** Goals that were reached in this stream. */
  completions: number;
};

export const EMPTY_STREAM_OVERLAYS_LIVE: StreamOverlaysLiveSnapshot = {
  live: false,
  countsLikes: false,
  roomTotal: null,
  gameId: null,
  overlays: {},
};
