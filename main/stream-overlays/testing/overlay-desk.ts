/*
 * Builds small overlays, viewers and gifts for the engine tests, and an engine that is already
 * live on a virtual clock. The day store and the engine share that clock, so advancing it moves
 * both.
 */
import { sanitizeLiveConfig } from '#shared/stream-overlays/live-config.ts';
import type { StreamOverlayType } from '#shared/stream-overlays/types.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import type { OverlayGiftEvent } from '../../live/feeds/overlay-engine.ts';
import type { DayStateStore } from '../day-store.ts';
import { localDay } from '../day-store.ts';
import { createOverlayEngine } from '../overlay-engine.ts';

export const GAME = 'game';

/** Its id is its type. */
export const overlay = (type: StreamOverlayType, more: object = {}) => ({
  id: type,
  type,
  enabled: true,
  ...more,
});

export const viewer = (name: string) => ({ id: name, nickname: name, avatarUrl: null });

export const gift = (
  name: string,
  value: number,
  more: Partial<OverlayGiftEvent> = {},
): OverlayGiftEvent => ({
  viewer: viewer(name),
  giftId: 'gift',
  giftName: 'Gift',
  giftImageUrl: null,
  units: 1,
  value,
  repeatCount: 1,
  unit: 'diamonds',
  nativeUnit: 'diamonds',
  ...more,
});

/**
 * The day is part of each key, so once the clock passes local midnight, `get` no longer finds the
 * records of the day before.
 */
export function dayStoreInMemory(now: () => number): DayStateStore {
  const records = new Map<string, object>();
  const day = () => localDay(now());
  return {
    day,
    get: (id) => records.get(day() + id),
    set: (id, record) => void records.set(day() + id, record),
  };
}

/** An engine that is live with `GAME`. */
export function overlayDesk(...overlays: object[]) {
  const clock = virtualClock();
  const engine = createOverlayEngine(dayStoreInMemory(clock.now), clock);
  // Cleans the config as the live loader does, so the engine sees the same shape as in the app.
  const configure = (...next: object[]) => engine.setConfig(sanitizeLiveConfig({ overlays: next }));
  configure(...overlays);
  engine.startStream(GAME, true);
  // `state` takes a fresh snapshot at each call and gives undefined for an unknown overlay.
  return { engine, clock, configure, state: (id: string) => engine.snapshot().overlays[id]?.state };
}
