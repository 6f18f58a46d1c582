import { LUCKY_BY_BOX, LUCKY_STAGE_SIZE } from '#shared/lucky/geometry.ts';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import { fitPlateLabel, luckyPlateHeightPx } from '../labels/boxes.ts';
import type { LuckyLabelFit } from '../labels/fit-label.ts';
import { getLuckyTheme } from '../themes.ts';
import { attributionText, luckyWinnerItem } from './play-texts.ts';

export const LUCKY_BY_HEIGHT = LUCKY_BY_BOX.avatar + 2 * (LUCKY_BY_BOX.padY + LUCKY_BY_BOX.border);
const NEXT_HEIGHT = 52;
const GAP = 12;

export interface Point {
  x: number;
  y: number;
}

/** The style of a box about a point of the stage. */
export const boxAt = ({ x, y }: Point, width: number, height = width) => ({
  left: x - width / 2,
  top: y - height / 2,
  width,
  height,
});

/** From the bottom edge: the up-next line, the viewer's pill, and where anything else must end. */
export function luckyBottomStack(play: LuckyPlayMessage) {
  const byBottom = play.strings.upNext ? GAP + NEXT_HEIGHT + GAP : 24;
  const aboveBy = attributionText(play) ? byBottom + LUCKY_BY_HEIGHT + 16 : Math.max(byBottom, 28);
  return { nextBottom: GAP, byBottom, aboveBy };
}

export const winnerPlateLabel = (play: LuckyPlayMessage): LuckyLabelFit =>
  fitPlateLabel(luckyWinnerItem(play)?.label ?? '', getLuckyTheme(play.theme).font.display);

/** Where a plate without a title goes that would like to stand at `preferredTop`. */
export function luckyPlateTopAbove(play: LuckyPlayMessage, preferredTop: number): number {
  const height = luckyPlateHeightPx(winnerPlateLabel(play));
  return Math.min(preferredTop, Math.floor(LUCKY_STAGE_SIZE - luckyBottomStack(play).aboveBy - height));
}
