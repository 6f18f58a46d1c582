/**
 * Holds the bounds that the cleaning, the frame parser and the request schema share, so that they
 * agree. In a range, `default` stands in for a value that isn't a finite number; a bare number is
 * the greatest length or count.
 */
export const MUTE_WHEEL_LIMITS = {
  segments: { min: 2, max: 12 },
  segmentLabel: 24,
  segmentSeconds: { min: 0, max: 3600, default: 0 },
  weight: { min: 0, max: 100, default: 1 },
  triggers: 30,
  chatCommand: 40,
  likesRequired: { min: 1, max: 100_000, default: 100 },
  unitsPerSpin: { min: 1, max: 1000, default: 1 },
  minUnitValue: { min: 0, max: 1_000_000, default: 0 },
  cooldownMs: { min: 0, max: 3_600_000, default: 0 },
  spinMs: { min: 3000, max: 12_000, default: 5000 },
  gapMs: { min: 0, max: 10_000, default: 1500 },
  maxMuteSeconds: { min: 10, max: 7200, default: 600 },
  queueMax: { min: 1, max: 100, default: 25 },
  scale: { min: 0.5, max: 2, default: 1 },
  panelOpacity: { min: 0, max: 1, default: 0.86 },
  volume: { min: 0, max: 1, default: 0.6 },
  text: 32,
  id: 64,
};

export const MAX_FRAME_SEGMENTS = MUTE_WHEEL_LIMITS.segments.max;
