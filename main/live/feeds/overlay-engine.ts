import type { GiftValueUnit } from '#shared/live/platforms.ts';
import type { LikeGoalEvent } from '#shared/stream-overlays/goal.ts';
import type { StreamOverlayLiveConfig } from '#shared/stream-overlays/live-config.ts';
import type { StreamOverlayProgressItem } from '#shared/stream-overlays/records.ts';

export interface OverlayEventViewer {
  id: string | null;
  nickname: string;
  avatarUrl: string | null;
}

/** One frame of a gift, as the overlays count it. */
export interface OverlayGiftEvent {
  viewer: OverlayEventViewer;
  giftId: string;
  giftName: string;
  giftImageUrl: string | null;
  units: number;
  /** Of one unit. */
  value: number;
  repeatCount: number;
  unit: string;
  /** Of money, as "EUR". */
  currency?: string;
  nativeUnit: GiftValueUnit;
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
  progress: readonly StreamOverlayProgressItem[];
  fires: readonly OverlayFire[];
  snapshotChanged: boolean;
}

/** Keeps the state of every overlay of the stream. It has no side effects: each step returns what is to be done. */
export interface StreamOverlayEngine {
  setConfig(config: StreamOverlayLiveConfig | null): OverlayEngineOutput;
  startStream(gameId: string | null, countsLikes: boolean): OverlayEngineOutput;
  /** The platform was connected again. */
  resync(countsLikes: boolean): OverlayEngineOutput;
  setGame(gameId: string | null): OverlayEngineOutput;
  onGift(gift: OverlayGiftEvent): OverlayEngineOutput;
  onFollow(viewer: OverlayEventViewer): OverlayEngineOutput;
  onShare(viewer: OverlayEventViewer): OverlayEngineOutput;
  onLikeBatch(viewer: OverlayEventViewer, count: number): OverlayEngineOutput;
  roomLikes(total: number): OverlayEngineOutput;
  /** Every 4 seconds. */
  sample(): OverlayEngineOutput;
  endStream(): OverlayEngineOutput;
  /** Items that aren't delivered are in a later output again. */
  postProgress(items: readonly StreamOverlayProgressItem[]): void;
  /** Pushes the overlays' current state to the interface. */
  pushSnapshot(): void;
}
