import type { LuckyPlayItem } from '#shared/lucky/play-message.ts';
import type { FaceVariant } from '../labels/boxes.ts';
import { FACE_GEOMETRY, luckyFaceLabel } from '../labels/boxes.ts';
import type { LuckyLabelFit } from '../labels/fit-label.ts';
import { LUCKY_LINE_HEIGHT } from '../labels/fit-label.ts';

const FACE_LABEL_LINE_HEIGHT = 1.12;
const ODDS_BLOCK_PX = 52;
const FOCAL_GAP_PX = 16;
const FOCAL_MIN_PX = 44;

/** The size of the art. The floor keeps one crowded label from shrinking that of the whole deck. */
const FOCAL_PX = {
  spotlight: { cap: 112, floor: 72 },
  topcard: { cap: 148, floor: 104 },
  tile: { cap: 72, floor: 0 },
  reel: { cap: 96, floor: 68 },
};

type FaceText = Pick<LuckyPlayItem, 'label' | 'oddsLabel'>;

interface FaceLook {
  variant: FaceVariant;
  showOdds: boolean;
  /** The labels'. */
  font: string;
}

/** What all faces of a play share, so that their art and their captions line up. */
export interface FaceLayout extends FaceLook {
  /** 0: no art. */
  focalPx: number;
  captionPx: number;
}

const heightOf = ({ lines, fontPx }: LuckyLabelFit, lineHeight = LUCKY_LINE_HEIGHT) =>
  lines * fontPx * lineHeight;

function roomAboveOdds(item: FaceText, { variant, showOdds }: FaceLook): number {
  const { height, padY, border } = FACE_GEOMETRY[variant];
  return height - 2 * (padY + border) - (showOdds && item.oddsLabel ? ODDS_BLOCK_PX : 0);
}

/** The label in the room that the art and the odds leave. */
export function luckyFaceLabelFor(
  item: FaceText,
  { focalPx, ...look }: Omit<FaceLayout, 'captionPx'>,
): LuckyLabelFit {
  const { variant, font } = look;
  const fit = luckyFaceLabel(item.label, variant, font);
  const room = roomAboveOdds(item, look) - (focalPx > 0 ? focalPx + FOCAL_GAP_PX : 0);
  return heightOf(fit) <= room ? fit : luckyFaceLabel(item.label, variant, font, room);
}

export function luckyFacesLayout(items: readonly FaceText[], look: FaceLook): FaceLayout {
  const { variant, font } = look;
  const { cap, floor } = FOCAL_PX[variant];
  const sizes = items.map((item) => {
    const label = heightOf(luckyFaceLabel(item.label, variant, font));
    const free = roomAboveOdds(item, look) - label - FOCAL_GAP_PX;
    return free < FOCAL_MIN_PX ? 0 : Math.floor(free);
  });
  const art = { ...look, focalPx: Math.max(floor, Math.min(cap, ...sizes)) };
  const captions = items.map((item) => heightOf(luckyFaceLabelFor(item, art), FACE_LABEL_LINE_HEIGHT));
  return { ...art, captionPx: Math.ceil(Math.max(0, ...captions)) };
}
