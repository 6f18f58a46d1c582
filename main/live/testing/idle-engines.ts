/*
 * Provides overlay and mute wheel engines that accept calls and do nothing, for sessions in tests
 * that aren't about them.
 */
import type { MuteWheelEngine } from '../feeds/mute-wheel.ts';
import type { OverlayEngineOutput, StreamOverlayEngine } from '../feeds/overlay-engine.ts';

const nothing = () => {};
/**
 * A function, not a shared constant: each call gets its own arrays, so changing one result can't
 * affect the next.
 */
const idle = (): OverlayEngineOutput => ({ progress: [], fires: [], snapshotChanged: false });

export const idleEngines: { streamOverlays: StreamOverlayEngine; muteWheel: MuteWheelEngine } = {
  streamOverlays: {
    setConfig: idle,
    startStream: idle,
    resync: idle,
    setGame: idle,
    onGift: idle,
    onFollow: idle,
    onShare: idle,
    onLikeBatch: idle,
    roomLikes: idle,
    sample: idle,
    endStream: idle,
    postProgress: nothing,
    pushSnapshot: nothing,
  },
  muteWheel: {
    startSession: nothing,
    endSession: nothing,
    isLive: () => false,
    onGift: nothing,
    onEngagement: nothing,
    onLikes: nothing,
    onChat: nothing,
  },
};
