import type { Log } from '#shared/log.ts';
import type { MuteWheelEngine } from './mute-wheel.ts';
import type { OverlayEngineOutput, StreamOverlayEngine } from './overlay-engine.ts';

/** What this version lacks does nothing, and says so when it is needed for the first time. */
export function absent(engine: string, log: Log): () => void {
  let isTold = false;
  return () => {
    if (!isTold) log('info', 'Live: This version goes live without an engine', { engine });
    isTold = true;
  };
}

const nothing = () => {};
const NOTHING_TO_DO: OverlayEngineOutput = { progress: [], fires: [], snapshotChanged: false };

function missingStreamOverlays(log: Log): StreamOverlayEngine {
  const say = absent('stream-overlays', log);
  const idle = () => NOTHING_TO_DO;
  return {
    setConfig(config) {
      if (config?.overlays.some(({ enabled }) => enabled)) say();
      return NOTHING_TO_DO;
    },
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
    markUnsent: nothing,
    pushSnapshot: nothing,
  };
}

const missingMuteWheel = (log: Log): MuteWheelEngine => ({
  startSession: absent('mute-wheel', log),
  endSession: nothing,
  isLive: () => false,
  onGift: nothing,
  onEngagement: nothing,
  onLikes: nothing,
  onChat: nothing,
});

/** For a version that has none of them yet. */
export const missingEngines = (log: Log) => ({
  streamOverlays: missingStreamOverlays(log),
  muteWheel: missingMuteWheel(log),
});
