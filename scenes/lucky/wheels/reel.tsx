/*
 * Slides a strip of tiles through a full-width band until the winning tile rests between two
 * markers, then brings up a copy of that tile and the result plate. The plan's reel.tiles gives
 * the item ids in strip order, and an item may come up at several places, so tiles are keyed by
 * place. The reelTracks selectors must match the class names in the markup.
 */
import { LUCKY_STAGE_SIZE, LUCKY_REEL_GEOMETRY as REEL } from '#shared/lucky/geometry.ts';
import { LUCKY_TIMING } from '#shared/lucky/plan/timing.ts';
import type { LuckyDesignProps, LuckyScript } from '../design-props.ts';
import { DesignRoot } from '../design-root.tsx';
import type { LuckyTrack } from '../motion/frames.ts';
import { blurFrames, luckyFadeFrames, luckyRevealFrames, moveFrames } from '../motion/frames.ts';
import { CardFace } from '../parts/card-face.tsx';
import { luckyFacesLayout } from '../parts/face-layout.ts';
import { ResultPlate, ViewerLines } from '../parts/overlays.tsx';
import { boxAt, LUCKY_BY_HEIGHT } from '../parts/placement.ts';
import { luckyWinnerItem } from '../parts/play-texts.ts';
import { stripItems } from './strip-items.ts';
import { StripMarker } from './strip-marker.tsx';

/**
 * The band is 40px taller than a tile, which leaves 20px above and below.
 */
const BAND = boxAt({ x: REEL.markerX, y: REEL.centerY }, LUCKY_STAGE_SIZE, REEL.tileHeight + 40);
const BAND_BOTTOM = BAND.top + BAND.height;

/**
 * Gives the box in the band's coordinates. A tile is centred in its pitch, so place 3 has its
 * centre 3.5 pitches from the strip's start; stripX adds the distance the strip has moved.
 */
const tileBox = (place: number, stripX = 0) =>
  boxAt({ x: stripX + (place + 0.5) * REEL.pitch, y: BAND.height / 2 }, REEL.tileWidth, REEL.tileHeight);

function reelTracks({ plan: { reel, landMs } }: LuckyScript<'reel'>): LuckyTrack[] {
  const { scrollStartMs, scrollMs } = reel;
  // After landing the whole strip dims to 0.7, the winning tile included. The copy in the band's
  // win layer lies outside the strip, so it keeps its full strength as it fades in.
  const { settleMs } = LUCKY_TIMING.reel;
  return [
    [
      '.lucky-band__strip',
      moveFrames(
        scrollStartMs,
        scrollMs,
        `translateX(${reel.startX}px)`,
        `translateX(${reel.endX}px)`,
        reel.easing,
      ),
    ],
    ['.lucky-band__strip', luckyFadeFrames(landMs, settleMs, 1, 0.7)],
    ['.lucky-band__blur', blurFrames(reel.blur, scrollStartMs, scrollMs)],
    ['.lucky-band__win', luckyFadeFrames(landMs, settleMs)],
    ['.lucky-plate', luckyRevealFrames(landMs + LUCKY_TIMING.plateDelayMs)],
  ];
}

/** A strip of tiles slides to the left, and stops with the winner between two markers. */
export function WheelReel(props: LuckyDesignProps<'reel'>) {
  const {
    play,
    plan: { reel },
    theme,
    reducedEffects,
  } = props;
  // The layout is worked out once over the whole list of items, and the same props go to the
  // strip's tiles and to the winner's copy, so the copy covers its tile without a visible change.
  const face = {
    glyph: theme.emblem.glyph,
    layout: luckyFacesLayout(play.items, {
      variant: 'reel',
      showOdds: play.style.showOdds,
      font: theme.font.display,
    }),
  };
  // Without a winner the copy is left out. Otherwise it is placed with reel.endX, which is exactly
  // where the strip's final translateX leaves the tile at winnerIndex.
  const winner = luckyWinnerItem(play);
  return (
    <DesignRoot {...props} tracksOf={reelTracks}>
      <div className="lucky-band lucky-reel" style={BAND}>
        <div className="lucky-band__strip">
          {stripItems(play, reel.tiles).map(({ place, item }) => (
            <div key={place} className="lucky-band__slot" style={tileBox(place)}>
              <CardFace item={item} {...face} />
            </div>
          ))}
        </div>
        {!reducedEffects && <div className="lucky-band__blur" />}
        {winner && (
          <div className="lucky-band__win" style={tileBox(reel.winnerIndex, reel.endX)}>
            <div className="lucky-ring lucky-ring--won" />
            <CardFace item={winner} {...face} />
          </div>
        )}
      </div>
      <StripMarker theme={theme} at={{ x: REEL.markerX, y: BAND.top + 4 }} points="down" />
      <StripMarker theme={theme} at={{ x: REEL.markerX, y: BAND_BOTTOM - 4 }} points="up" />
      <ResultPlate play={play} place={{ top: BAND_BOTTOM + 56 }} glyph={face.glyph} withTitle />
      <ViewerLines play={play} byTop={BAND.top - 40 - LUCKY_BY_HEIGHT} />
    </DesignRoot>
  );
}
