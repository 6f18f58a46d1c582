/*
 * Works out how much room each kind of face, plate, row, chip or hub leaves for its label, and
 * passes that box to fitLuckyLabel. The functions here only do geometry; line breaks and font
 * sizes come from the fitter.
 */
import type { LuckyCardDesign } from '#shared/lucky/designs.ts';
import {
  LUCKY_CARD_GEOMETRY,
  LUCKY_MIN_TEXT_PX,
  LUCKY_ORBIT_GEOMETRY as ORBIT,
  LUCKY_PLATE_BOX as PLATE,
  LUCKY_REEL_GEOMETRY as REEL,
  LUCKY_CAROUSEL_GEOMETRY as ROW,
} from '#shared/lucky/geometry.ts';
import type { LuckyLabelBox, LuckyLabelFit } from './fit-label.ts';
import { fitLuckyLabel, LUCKY_LABEL_SIDE_PAD_EM, LUCKY_LINE_HEIGHT } from './fit-label.ts';

type LabelLimits = Record<'labelMaxLines' | 'labelMaxPx' | 'labelMinPx', number>;

/**
 * The plate and the orbit title give no height and are limited by width and number of lines.
 */
const labelBox = (limits: LabelLimits, widthPx: number, heightPx?: number): LuckyLabelBox => ({
  widthPx,
  heightPx,
  insetEm: 2 * LUCKY_LABEL_SIDE_PAD_EM,
  maxLines: limits.labelMaxLines,
  maxPx: limits.labelMaxPx,
  minPx: limits.labelMinPx,
});

/**
 * The reel's tile sizes are renamed to width and height, so that luckyFaceLabel can treat all
 * variants alike.
 */
export const FACE_GEOMETRY = {
  spotlight: LUCKY_CARD_GEOMETRY.spotlight,
  topcard: LUCKY_CARD_GEOMETRY.topcard,
  tile: LUCKY_CARD_GEOMETRY.tile,
  reel: { ...REEL, width: REEL.tileWidth, height: REEL.tileHeight },
};
export type FaceVariant = keyof typeof FACE_GEOMETRY;

export function luckyFaceLabel(
  label: string,
  variant: FaceVariant,
  font: string,
  heightPx = 0.55 * FACE_GEOMETRY[variant].height,
): LuckyLabelFit {
  const face = FACE_GEOMETRY[variant];
  // Padding and border are taken off on both sides.
  const box = labelBox(face, face.width - 2 * (face.padX + face.border), heightPx);
  return fitLuckyLabel(label, { ...box, condenses: true }, font);
}

const CARD_FACES = { spotlight: 'spotlight', fan: 'spotlight', topcard: 'topcard', tiles: 'tile' } as const;

export const fitCardLabel = (label: string, design: LuckyCardDesign, font: string): LuckyLabelFit =>
  luckyFaceLabel(label, CARD_FACES[design], font);

export const fitReelLabel = (label: string, font: string): LuckyLabelFit =>
  luckyFaceLabel(label, 'reel', font);

export function fitCarouselLabel(label: string, withOdds: boolean, font: string): LuckyLabelFit {
  // Everything in the row that isn't label; the odds only take room when they are shown.
  const taken = 2 * (ROW.padX + ROW.border) + ROW.focalPx + ROW.focalGapPx + (withOdds ? ROW.oddsWidthPx : 0);
  return fitLuckyLabel(
    label,
    labelBox(ROW, ROW.rowWidth - taken, ROW.rowHeight - 2 * (ROW.padY + ROW.border)),
    font,
  );
}

export const fitPlateLabel = (label: string, font?: string): LuckyLabelFit =>
  fitLuckyLabel(label, labelBox(PLATE, PLATE.maxWidth - 2 * (PLATE.padX + PLATE.border)), font);

/** Of a plate without a title. */
export const luckyPlateHeightPx = ({ lines, fontPx }: LuckyLabelFit): number =>
  2 * PLATE.border + PLATE.padTop + PLATE.padBottom + lines * fontPx * PLATE.labelLineHeight;

export function orbitChipSize(count: number): number {
  if (count <= 6) return 230;
  if (count <= 8) return 216;
  return count <= 10 ? 184 : 156;
}

/**
 * The chips sit centred on the orbit, so half a chip and the gap come off the radius on each side.
 * With a radius of 300, a gap of 20 and eight chips, that is 560 - 216 = 344. More chips are
 * smaller and leave a larger hub.
 */
export const orbitHubSize = (count: number): number =>
  Math.round(2 * (ORBIT.radius - ORBIT.hubGap) - orbitChipSize(count));

/** The outer ones of three lines lie where the chip is narrower. */
const ORBIT_BLOCK_WIDTH_SHARE = 0.8;

export function fitOrbitLabel(label: string, count: number, font: string): LuckyLabelFit {
  const size = orbitChipSize(count);
  const fitAt = (widthShare: number) => {
    const box = labelBox(ORBIT, size * widthShare, size * ORBIT.labelHeightShare);
    return fitLuckyLabel(label, { ...box, condenses: true }, font);
  };
  // The wide fit comes first, since one or two lines lie near the middle of the circle. Three
  // lines are fitted again at 0.8 of the chip, but a whole label in the wide box is preferred to a
  // cut one in the narrow box.
  const fit = fitAt(ORBIT.labelWidthShare);
  if (fit.lines < 3) return fit;
  const narrower = fitAt(ORBIT_BLOCK_WIDTH_SHARE);
  return narrower.truncated ? fit : narrower;
}

/**
 * The largest and smallest size are equal, so a title can wrap or condense but not shrink.
 */
const ORBIT_TITLE = { labelMaxLines: 2, labelMaxPx: LUCKY_MIN_TEXT_PX, labelMinPx: LUCKY_MIN_TEXT_PX };
/** It stands high in the hub, where the circle is narrower. */
const ORBIT_TITLE_WIDTH_SHARE = 0.66;

export function fitOrbitTitle(title: string, count: number, font: string): LuckyLabelFit {
  const box = labelBox(ORBIT_TITLE, orbitHubSize(count) * ORBIT_TITLE_WIDTH_SHARE);
  return fitLuckyLabel(title, { ...box, condenses: true }, font);
}

/** A title's second line takes its room from the label. */
export function fitOrbitHubLabel(
  label: string,
  count: number,
  font: string,
  titleLines: number,
): LuckyLabelFit {
  const size = orbitHubSize(count);
  const limits = {
    labelMaxLines: ORBIT.hubLabelMaxLines,
    labelMaxPx: ORBIT.hubLabelMaxPx,
    labelMinPx: ORBIT.hubLabelMinPx,
  };
  // One line takes nothing extra and two take one line's height. An empty title with 0 lines must
  // not add room, hence the lower bound.
  const taken = Math.max(0, titleLines - 1) * LUCKY_MIN_TEXT_PX * LUCKY_LINE_HEIGHT;
  return fitLuckyLabel(
    label,
    labelBox(limits, size * ORBIT.hubLabelWidthShare, size * ORBIT.hubLabelHeightShare - taken),
    font,
  );
}
