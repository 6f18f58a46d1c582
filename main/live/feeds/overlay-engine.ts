import type { Plain } from '#shared/plain.ts';
import type { StreamOverlayLiveConfig } from '#shared/stream-overlays/live-config.ts';

export interface OverlayViewer {
  id: string | null;
  nickname: string;
  avatarUrl: string | null;
}

/** One frame of a gift, as the overlays count it. */
export interface OverlayGift {
  viewer: OverlayViewer;
  giftId: string;
  giftName: string;
  giftImageUrl: string | null;
  units: number;
  /** Of one unit. */
  value: number;
  repeatCount: number;
  unit: string;
}

/** The game event of a goal. Ids change when a game's commands are rebuilt; codes stay. */
export interface LikeGoalEvent {
  commandId: string | null;
  commandCode: string | null;
  commandParams: Record<string, string> | null;
  times: number;
}

export interface OverlayFire {
  overlayId: string;
  gameId: string;
  event: LikeGoalEvent;
  /** Goals that were reached at once. */
  count: number;
}

/** What the session has to do after each step. */
export interface OverlayEngineOutput {
  progress: readonly { overlayId: string; state: Plain; justCompleted: boolean }[];
  fires: readonly OverlayFire[];
  snapshotChanged: boolean;
}

/** Keeps the state of every overlay of the stream. It does nothing by itself: each step answers what is to be done. */
export interface StreamOverlayEngine {
  setConfig(config: StreamOverlayLiveConfig | null): OverlayEngineOutput;
  startStream(gameId: string | null, countsLikes: boolean): OverlayEngineOutput;
  /** The platform was connected again. */
  resync(countsLikes: boolean): OverlayEngineOutput;
  setGame(gameId: string | null): OverlayEngineOutput;
  onGift(gift: OverlayGift): OverlayEngineOutput;
  onFollow(viewer: OverlayViewer): OverlayEngineOutput;
  onShare(viewer: OverlayViewer): OverlayEngineOutput;
  onLikeBatch(viewer: OverlayViewer, count: number): OverlayEngineOutput;
  roomLikes(total: number): OverlayEngineOutput;
  /** Every 4 seconds. */
  sample(): OverlayEngineOutput;
  endStream(): OverlayEngineOutput;
  /** These states didn't reach the service. */
  markUnsent(overlayIds: readonly string[]): void;
  /** Shows the interface how the overlays stand now. */
  pushSnapshot(): void;
}
