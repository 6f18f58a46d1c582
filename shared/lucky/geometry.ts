export const LUCKY_WHEEL_GEOMETRY = { pointerAngleDeg: 0 } as const;
export const LUCKY_REEL_GEOMETRY = {
  pitch: 216,
  tileWidth: 200,
  markerX: 540,
  tilesBeforeStart: 3,
  tilesAfterWinner: 4,
  landingInner: 0.6,
  blurFromTilesPerSecond: 6,
  minSteps: 4,
} as const;
export const LUCKY_CAROUSEL_GEOMETRY = {
  pitch: 140,
  markerY: 520,
  rowsBeforeStart: 5,
  rowsAfterWinner: 5,
  maxRowsPerSecond: 12,
  blurFromRowsPerSecond: 5,
  minSteps: 5,
} as const;
export const LUCKY_CARD_GEOMETRY = {
  spotlight: { width: 228, height: 320, gapX: 24, gapY: 20 },
  tile: { width: 200 },
  stageCenterX: 540,
  stageCenterY: 540,
} as const;
export const LUCKY_FAN_GEOMETRY = { pivotRadius: 832, maxStepDeg: 16, spanDeg: 48, swingOverDeg: 5 } as const;
export const LUCKY_TILES_GEOMETRY = { size: 200, gap: 20, centerX: 540, centerY: 460 } as const;
