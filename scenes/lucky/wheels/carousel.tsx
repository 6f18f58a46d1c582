/*
 * Draws a column of rows that scrolls until the winner stands in a fixed window. The component
 * lays the rows out at rest, and carouselTracks says by CSS selector how they move and fade, so
 * class names and data-place must match between the two. At the landing the strip dims, and a
 * second copy of the winner's row, outside the strip, fades in over the first.
 */
import { LUCKY_STAGE_SIZE, LUCKY_CAROUSEL_GEOMETRY as ROW } from '#shared/lucky/geometry.ts';
import { carouselRowTop } from '#shared/lucky/plan/strips.ts';
import type { LuckyPlayItem } from '#shared/lucky/play-message.ts';
import type { LuckyDesignProps, LuckyScript } from '../design-props.ts';
import { DesignRoot } from '../design-root.tsx';
import { fitCarouselLabel } from '../labels/boxes.ts';
import type { LuckyTrack } from '../motion/frames.ts';
import { blurFrames, luckyFadeFrames, moveFrames, REDUCED_FADE_MS } from '../motion/frames.ts';
import { FaceArt } from '../parts/card-face.tsx';
import { FittedLabel } from '../parts/fitted-label.tsx';
import { TitleLine, ViewerLines } from '../parts/overlays.tsx';
import { boxAt, luckyBottomStack } from '../parts/placement.ts';
import { luckyPlateTitle, luckyWinnerItem, shownOdds } from '../parts/play-texts.ts';
import type { LuckyTheme } from '../themes.ts';
import { stripItems } from './strip-items.ts';
import { StripMarker } from './strip-marker.tsx';

/**
 * The centre of the landed row. The window, the winner's copy and the height of both markers hang
 * on it, so they move together.
 */
const MARK = { x: ROW.centerX, y: ROW.markerY };
/**
 * As high as the stage and centred on it, so its top is 0 and heights within the band equal
 * heights on the stage.
 */
const BAND = boxAt({ x: ROW.centerX, y: LUCKY_STAGE_SIZE / 2 }, ROW.rowWidth + 80, LUCKY_STAGE_SIZE);
/**
 * Leaves 22 px at the sides of the landed row and 14 px above and below it.
 */
const WINDOW = boxAt(MARK, ROW.rowWidth + 44, ROW.rowHeight + 28);
const ROW_STYLE = { gap: ROW.focalGapPx, padding: `${ROW.padY}px ${ROW.padX}px`, borderWidth: ROW.border };

/** In the middle of its slot, so that the row that has landed lies exactly in the window. */
const rowBox = (place: number, count: number) =>
  boxAt({ x: BAND.width / 2, y: carouselRowTop(place, count) + ROW.pitch / 2 }, ROW.rowWidth, ROW.rowHeight);

function carouselTracks({
  play,
  plan: { carousel, landMs },
  reducedEffects,
}: LuckyScript<'carousel'>): LuckyTrack[] {
  const { scrollStartMs, scrollMs, settleMs } = carousel;
  // Both ends are offsets of the whole strip in pixels. The rows keep their places within it.
  const from = `translateY(${carousel.startY}px)`;
  const to = `translateY(${carousel.endY}px)`;
  // With reduced effects the rows rest, and change places unseen just before the landing.
  const swapMs = landMs - REDUCED_FADE_MS / 2;
  const scroll = reducedEffects
    ? moveFrames(swapMs, 0, from, to)
    : moveFrames(scrollStartMs, scrollMs, from, to, carousel.easing);
  // Fades out, jumps while invisible, and fades in by the landing. If the landing were at 3000 and
  // the fade 200 ms long, the strip would vanish from 2800 to 2900, move at 2900 and be back at
  // 3000.
  const swap = reducedEffects
    ? [
        ...luckyFadeFrames(landMs - REDUCED_FADE_MS, REDUCED_FADE_MS / 2, 1, 0),
        ...luckyFadeFrames(swapMs, REDUCED_FADE_MS / 2),
      ]
    : [];
  // The title takes the place of the row above the winner.
  const giveWay = luckyPlateTitle(play) ? luckyFadeFrames(landMs, settleMs / 2, 1, 0) : [];
  // The strip has one track for its movement and one for its opacity, which ends at 0.4 so that
  // the winner stands out. The place after the winner's is the row above it, since the column runs
  // downwards. Without a title its track is empty and the row stays. The winner's copy grows to
  // 1.08 while the window's frame fades away.
  return [
    ['.lucky-band__strip', scroll],
    ['.lucky-band__strip', [...swap, ...luckyFadeFrames(landMs, settleMs, 1, 0.4)]],
    [`[data-place="${carousel.winnerIndex + 1}"]`, giveWay],
    ['.lucky-carousel__window', luckyFadeFrames(landMs, settleMs, 1, 0)],
    ['.lucky-band__blur', blurFrames(carousel.blur, scrollStartMs, scrollMs)],
    ['.lucky-band__win, .lucky-title', luckyFadeFrames(landMs, settleMs)],
    ['.lucky-band__win', moveFrames(landMs, settleMs, 'scale(1)', 'scale(1.08)')],
  ];
}

interface RowProps {
  item: LuckyPlayItem;
  theme: LuckyTheme;
  /**
   * Whether the carousel shows odds at all, not whether this item has any.
   */
  withOdds: boolean;
}

const CarouselRow = ({ item, theme, withOdds }: RowProps) => (
  <div className="lucky-row lucky-framed lucky-sheen" style={ROW_STYLE}>
    <FaceArt item={item} glyph={theme.emblem.glyph} size={ROW.focalPx} />
    <FittedLabel fit={fitCarouselLabel(item.label, withOdds, theme.font.display)} />
    {withOdds && item.oddsLabel && <span className="lucky-odds">{item.oddsLabel}</span>}
  </div>
);

/** A column of rows scrolls down, and stops with the winner in the window. */
export function WheelCarousel(props: LuckyDesignProps<'carousel'>) {
  const { play, plan, theme, reducedEffects } = props;
  const { rows } = plan.carousel;
  // One item with odds is enough to set this for all rows, so that their labels are fitted under
  // the same condition.
  const look = { theme, withOdds: play.items.some((item) => shownOdds(play, item)) };
  // Undefined if no item has the winner's id. The strip is drawn even so, without the highlighted
  // copy.
  const winner = luckyWinnerItem(play);
  // The rows have faded out where the viewers' lines begin.
  const bandHeight = BAND.height + 28 - luckyBottomStack(play).aboveBy;
  // The winner's copy has the same box as the landed row and lies outside the band, so the dimming
  // of the strip doesn't reach it. The blur is left out with reduced effects.
  return (
    <DesignRoot {...props} tracksOf={carouselTracks}>
      <div className="lucky-band lucky-carousel" style={{ ...BAND, height: bandHeight }}>
        <div className="lucky-band__strip">
          {stripItems(play, rows).map(({ place, item }) => (
            <div
              key={place}
              data-place={place}
              className="lucky-band__slot"
              style={rowBox(place, rows.length)}
            >
              <CarouselRow item={item} {...look} />
            </div>
          ))}
        </div>
        {!reducedEffects && <div className="lucky-band__blur" />}
      </div>
      <div className="lucky-carousel__window" style={WINDOW} />
      {winner && (
        <div className="lucky-band__win" style={boxAt(MARK, ROW.rowWidth, ROW.rowHeight)}>
          <CarouselRow item={winner} {...look} />
        </div>
      )}
      <StripMarker theme={theme} at={{ x: WINDOW.left - 12, y: MARK.y }} points="right" />
      <StripMarker theme={theme} at={{ x: WINDOW.left + WINDOW.width + 12, y: MARK.y }} points="left" />
      <TitleLine play={play} place={{ top: WINDOW.top - 112 }} />
      <ViewerLines play={play} />
    </DesignRoot>
  );
}
