import type { BoxSize } from '#scenes/common/use-box-size.ts';

const MARGIN = 16;
const BAR_HEIGHT = 46;
const BAR_GAP = 12;

/** The stage as large as it fits, never enlarged, and centred together with the bar below it. In canvas pixels. */
export function fitStage(canvas: BoxSize, stage: BoxSize) {
  const roomWidth = canvas.width - 2 * MARGIN;
  const roomHeight = canvas.height - 2 * MARGIN - BAR_GAP - BAR_HEIGHT;
  const scale = Math.max(0, Math.min(1, roomWidth / stage.width, roomHeight / stage.height));
  const width = stage.width * scale;
  const height = stage.height * scale;
  const top = MARGIN + (roomHeight - height) / 2;
  return {
    scale,
    stage: { left: (canvas.width - width) / 2, top, width, height },
    bar: { left: MARGIN, top: top + height + BAR_GAP, width: roomWidth, height: BAR_HEIGHT },
  };
}
