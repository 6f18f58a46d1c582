// Pixels on the square stage, y downward; angles clockwise from the top.
// The planners, the label fitting and the drawings all read these numbers.

export const LUCKY_STAGE_SIZE = 1080;
const MIDDLE = LUCKY_STAGE_SIZE / 2;

/** Smaller text can't be read on a phone. */
export const LUCKY_MIN_TEXT_PX = 32;

const LABEL = { labelMaxPx: 40, labelMinPx: LUCKY_MIN_TEXT_PX, labelMaxLines: 3 } as const;

export const LUCKY_WHEEL_GEOMETRY = {
  centerX: MIDDLE,
  centerY: 440,
  radius: 400,
  hubRadius: 72,
  pointerAngleDeg: 0,
  labelMinRadius: 96,
  labelRimInset: 28,
  labelMaxPx: 40,
  labelMinPx: LUCKY_MIN_TEXT_PX,
  /** Narrower slices carry no label. */
  minLabelSweepDeg: 12,
} as const;

/** The alphas of what lies over the slices, in dark and in light themes. */
export const LUCKY_WHEEL_OVERLAY = {
  winTint: 0.06,
  gloss: { dark: 0.06, light: 0.16 },
  sheen: { dark: { highlight: 0.07, shade: 0.26 }, light: { highlight: 0.12, shade: 0.14 } },
  reducedDivider: { dark: 0.28, light: 0.2 },
} as const;

export const LUCKY_REEL_GEOMETRY = {
  ...LABEL,
  pitch: 216,
  tileWidth: 200,
  tileHeight: 260,
  padX: 12,
  padY: 16,
  border: 3,
  markerX: MIDDLE,
  centerY: 440,
  tilesBeforeStart: 3,
  /** The winner's own included. */
  tilesAfterWinner: 4,
  /** The marker stops within this middle share of the winner's tile. */
  landingInner: 0.6,
  blurFromTilesPerSecond: 6,
  minSteps: 4,
} as const;

export const LUCKY_CAROUSEL_GEOMETRY = {
  pitch: 140,
  rowWidth: 720,
  rowHeight: 124,
  padX: 22,
  padY: 12,
  border: 4,
  focalPx: 84,
  focalGapPx: 22,
  oddsWidthPx: 120,
  labelMaxPx: 52,
  labelMinPx: 34,
  labelMaxLines: 2,
  centerX: MIDDLE,
  markerY: 520,
  rowsBeforeStart: 5,
  rowsAfterWinner: 5,
  maxRowsPerSecond: 12,
  blurFromRowsPerSecond: 5,
  minSteps: 5,
} as const;

export const LUCKY_ORBIT_GEOMETRY = {
  ...LABEL,
  centerX: MIDDLE,
  centerY: 470,
  /** Of the circle through the chips' centres. */
  radius: 326,
  hubGap: 30,
  labelWidthShare: 0.88,
  labelHeightShare: 0.66,
  hubLabelMaxPx: 64,
  hubLabelMinPx: 40,
  hubLabelMaxLines: 3,
  hubLabelWidthShare: 0.78,
  hubLabelHeightShare: 0.6,
  ringPad: 14,
  ringStroke: 6,
} as const;

export const LUCKY_CARD_GEOMETRY = {
  spotlight: { ...LABEL, width: 228, height: 320, padX: 16, padY: 20, border: 4, gapX: 24, gapY: 20 },
  topcard: {
    ...LABEL,
    width: 300,
    height: 420,
    padX: 22,
    padY: 28,
    border: 5,
    labelMaxPx: 56,
    labelMinPx: 40,
  },
  tile: { ...LABEL, width: 200, height: 200, padX: 12, padY: 14, border: 4, labelMaxPx: 38 },
  stageCenterX: MIDDLE,
  stageCenterY: MIDDLE,
  winnerScale: 1.3,
} as const;

export const LUCKY_FAN_GEOMETRY = {
  restX: MIDDLE,
  restY: 430,
  /** The hand turns about a point this far below its middle card. */
  pivotRadius: 832,
  maxStepDeg: 16,
  spanDeg: 48,
  /** How far the pip may swing past the outer cards. */
  swingOverDeg: 5,
  liftPx: 40,
  pipRadius: 1046,
} as const;

export const LUCKY_TILES_GEOMETRY = {
  size: LUCKY_CARD_GEOMETRY.tile.width,
  gap: 20,
  centerX: MIDDLE,
  centerY: 460,
  winnerScale: 1.5,
  dimOpacity: 0.1,
} as const;

export const LUCKY_PLATE_BOX = {
  minWidth: 520,
  maxWidth: 920,
  padX: 48,
  padTop: 14,
  padBottom: 18,
  border: 4,
  titlePx: 32,
  titleLineHeight: 1.2,
  labelLineHeight: 1.1,
  labelMaxLines: 2,
  labelMaxPx: 72,
  labelMinPx: 56,
} as const;

/** The pill that names the viewer. */
export const LUCKY_BY_BOX = { avatar: 52, padY: 6, border: 3 } as const;
