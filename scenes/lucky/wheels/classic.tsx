/*
 * Draws a wheel that spins to the winning slice under a fixed pointer. The component renders the
 * layers, and classicTracks animates them by class name from the times in the plan. The highlight
 * of the winner doesn't spin: it is drawn at the final angle from the start, and appears at the
 * landing. The result plate follows a little later.
 */
import './classic.css';
import { useId } from 'react';
import { LUCKY_WHEEL_OVERLAY, LUCKY_WHEEL_GEOMETRY as WHEEL } from '#shared/lucky/geometry.ts';
import { LUCKY_TIMING } from '#shared/lucky/plan/timing.ts';
import type { WheelSlice } from '#shared/lucky/plan/types.ts';
import type { LuckyDesignProps, LuckyScript } from '../design-props.ts';
import { DesignRoot } from '../design-root.tsx';
import type { LuckyTrack } from '../motion/frames.ts';
import { blurFrames, luckyFadeFrames, luckyRevealFrames, rotate } from '../motion/frames.ts';
import { ResultPlate, ViewerLines } from '../parts/overlays.tsx';
import { boxAt, luckyBottomStack } from '../parts/placement.ts';
import { luckyScheme } from '../theme-style.ts';
import { pointerFlickFrames, WheelPointer } from './pointer.tsx';
import { WheelRim } from './rim.tsx';
import { WheelRotor } from './rotor.tsx';
import { conicBlend, DISC_PATH, RIM_OUTER, WHEEL_VIEW_BOX, wheelArt, wheelSlicePath } from './wheel-art.ts';

/**
 * A square about the wheel's centre that reaches to the outer edge of the rim.
 */
const WHEEL_BOX = boxAt({ x: WHEEL.centerX, y: WHEEL.centerY }, 2 * RIM_OUTER);

function classicTracks({ plan: { wheel, landMs } }: LuckyScript<'classic'>): LuckyTrack[] {
  // Offsets are shares of the spin. With a start at 200 ms and a spin of 4000 ms, an offset of 0.5
  // comes at 2200 ms.
  const turn = wheel.keyframes.map(({ offset, rotateDeg, easing }) => ({
    at: wheel.spinStartMs + offset * wheel.spinMs,
    transform: rotate(rotateDeg),
    easing,
  }));
  // Rotor and blur share the same turn, so the blurred colours stay over their slices. The blur
  // has a second track of its own for how strongly it shows.
  return [
    ['.lucky-wheel__rotor, .lucky-wheel__blur', turn],
    ['.lucky-wheel__blur', blurFrames(wheel.blur, wheel.spinStartMs, wheel.spinMs)],
    ['.lucky-pointer', pointerFlickFrames(wheel.flicksMs)],
    ['.lucky-wheel__result', luckyFadeFrames(landMs, LUCKY_TIMING.wheel.settleMs)],
    ['.lucky-plate', luckyRevealFrames(landMs + LUCKY_TIMING.plateDelayMs)],
  ];
}

/** Dims the other slices and outlines the winner, where the wheel will stop. */
function WheelResult({ slice, rotationDeg }: { slice: WheelSlice; rotationDeg: number }) {
  // Ids count for the whole page, and a stage that fades out can be there beside a new one. With a
  // fixed id, one wheel could be clipped to the other's slice.
  const clipId = useId();
  const path = wheelSlicePath(slice);
  // The dimming path is the disc plus the winning slice. Under the even-odd rule the slice is
  // covered twice and becomes a hole, so it stays bright. The clip cuts off the outer half of the
  // winner's outline, which would otherwise spill onto its neighbours. It turns with the group,
  // because a clip path is applied in the coordinates of the element that refers to it.
  return (
    <div className="lucky-wheel__result">
      <svg viewBox={WHEEL_VIEW_BOX} aria-hidden="true">
        <clipPath id={clipId}>
          <path d={path} />
        </clipPath>
        <g transform={`rotate(${rotationDeg})`}>
          <path className="lucky-wheel__dim" d={DISC_PATH + path} fillRule="evenodd" />
          <path
            className="lucky-wheel__win"
            d={path}
            fillOpacity={LUCKY_WHEEL_OVERLAY.winTint}
            clipPath={`url(#${clipId})`}
          />
        </g>
      </svg>
    </div>
  );
}

/** A wheel whose slices are as wide as their chances. */
export function WheelClassic(props: LuckyDesignProps<'classic'>) {
  const {
    play,
    plan: { wheel },
    theme,
    reducedEffects,
  } = props;
  // Has to keep the order of the slices, as winnerIndex is used on it too.
  const art = wheelArt(play, wheel.slices, theme);
  const winner = art[wheel.winnerIndex];
  // The strength of the white gloss depends on whether the theme is light or dark.
  const gloss = LUCKY_WHEEL_OVERLAY.gloss[luckyScheme(theme)];
  // The plate ends above the viewer's lines, and is asked for the odds only if the winning slice's
  // art has none, so that they don't appear twice.
  return (
    <DesignRoot {...props} tracksOf={classicTracks}>
      <div className="lucky-wheel" style={WHEEL_BOX}>
        <div className="lucky-wheel__shadow" />
        <WheelRotor art={art} theme={theme} reducedEffects={reducedEffects} />
        {!reducedEffects && <div className="lucky-wheel__blur" style={{ background: conicBlend(art) }} />}
        {winner && <WheelResult slice={winner.slice} rotationDeg={wheel.rotationDeg} />}
        <div className="lucky-wheel__gloss" style={{ color: `rgb(255 255 255 / ${gloss})` }} />
        <WheelRim theme={theme} />
      </div>
      <WheelPointer theme={theme} accent={play.style.accent} />
      <ResultPlate
        play={play}
        place={{ bottom: luckyBottomStack(play).aboveBy }}
        glyph={theme.emblem.glyph}
        withTitle
        withOdds={!winner?.odds}
      />
      <ViewerLines play={play} />
    </DesignRoot>
  );
}
