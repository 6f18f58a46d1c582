import type { MuteWheelConfig } from '#shared/mute-wheel/config.ts';
import type { MuteWheelLiveFrame } from '#shared/mute-wheel/frame.ts';
import { muteWheelStageSegments } from '#shared/mute-wheel/spin.ts';

/** A sample spin after `share` of its time, for a stage that is given `FROZEN_AT`. */
export const stillFrame = ({ muteSegments, style }: MuteWheelConfig, share = 0.6): MuteWheelLiveFrame => ({
  v: 1,
  seq: 1,
  spin: {
    id: 'thumb',
    action: 'mute',
    segments: muteWheelStageSegments(muteSegments, style.colors.segments),
    winner: Math.min(3, muteSegments.length - 1),
    seed: 7,
    durationMs: 1000,
    elapsedMs: 1000 * share,
    viewer: null,
  },
  result: null,
  mute: { remainingMs: 45_000, totalMs: 60_000 },
  queued: 0,
  sound: { enabled: false, volume: 0 },
});
