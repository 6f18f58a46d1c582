/*
 * Draws the entries as chips in a ring around a hub, with an arm that turns about the hub and
 * stops over the winner's chip. The markup is laid out once from the plan and the theme, while
 * change over time comes from orbitTracks, which pairs CSS selectors with keyframes and is handed
 * to DesignRoot. The class names and data-loses attributes in the markup must therefore stay in
 * step with the selectors in the tracks. Chips and arm take their size from the same orbitChipSize
 * call, so the light fits the chip it covers.
 */
import './orbit.css';
import { Fragment } from 'react';
import { LUCKY_ORBIT_GEOMETRY as ORBIT } from '#shared/lucky/geometry.ts';
import { orbitStepDeg } from '#shared/lucky/plan/orbit.ts';
import { LUCKY_TIMING } from '#shared/lucky/plan/timing.ts';
import type { LuckyDesignProps, LuckyScript } from '../design-props.ts';
import { DesignRoot } from '../design-root.tsx';
import {
  fitOrbitHubLabel,
  fitOrbitLabel,
  fitOrbitTitle,
  orbitChipSize,
  orbitHubSize,
} from '../labels/boxes.ts';
import type { LuckyTrack } from '../motion/frames.ts';
import { luckyFadeFrames, luckyRevealFrames, moveFrames, REDUCED_FADE_MS, rotate } from '../motion/frames.ts';
import { LuckyMedallion } from '../parts/emblem.tsx';
import { FittedLabel } from '../parts/fitted-label.tsx';
import { ViewerLines } from '../parts/overlays.tsx';
import { boxAt } from '../parts/placement.ts';
import { luckyWinnerItem, luckyWrappedTitle, shownOdds } from '../parts/play-texts.ts';
import { wheelPoint } from './wheel-point.ts';

const CENTRE = { x: ORBIT.centerX, y: ORBIT.centerY };
const HUB_EMBLEM_PX = 150;

function orbitTracks({ plan: { orbit, landMs }, reducedEffects }: LuckyScript<'orbit'>): LuckyTrack[] {
  const { spinStartMs, settleMs, endDeg } = orbit;
  const { plateDelayMs } = LUCKY_TIMING;
  // With reduced effects both ends of the move are endDeg, so the arm doesn't circle but stands
  // over the winner from the start. Its fade then has to wait until REDUCED_FADE_MS before landMs,
  // or the result would show early.
  const fromDeg = reducedEffects ? endDeg : orbit.startDeg;
  // The arm has two tracks, one for its transform and one for its fade. The rest hang on landMs:
  // the seeking ring gives way to the won rings during settleMs, while the hub's idle face is gone
  // after plateDelayMs, just when the result starts to appear, so the two don't overlap.
  return [
    [
      '.lucky-orbit__arm',
      moveFrames(spinStartMs, orbit.spinMs, rotate(fromDeg), rotate(endDeg), orbit.easing),
    ],
    [
      '.lucky-orbit__arm',
      reducedEffects
        ? luckyFadeFrames(landMs - REDUCED_FADE_MS, REDUCED_FADE_MS)
        : luckyFadeFrames(0, spinStartMs),
    ],
    ['.lucky-ring--seeking', luckyFadeFrames(landMs, settleMs, 1, 0)],
    ['.lucky-ring--won', luckyFadeFrames(landMs, settleMs)],
    ['[data-loses="true"]', luckyFadeFrames(landMs, settleMs, 1, 0.4)],
    ['.lucky-orbit__hub-idle', luckyFadeFrames(landMs, plateDelayMs, 1, 0)],
    ['.lucky-orbit__hub-result', luckyRevealFrames(landMs + plateDelayMs)],
  ];
}

function Hub({ play, theme }: LuckyDesignProps) {
  const count = play.items.length;
  const winner = luckyWinnerItem(play);
  const odds = shownOdds(play, winner);
  // The wrapped title stands on both faces of the hub, and its line count goes into
  // fitOrbitHubLabel, so the winner's name is fitted with the title's height in mind.
  const title = fitOrbitTitle(luckyWrappedTitle(play), count, theme.font.body);
  const kicker = !title.hidden && (
    <span className="lucky-kicker">
      <FittedLabel fit={title} />
    </span>
  );
  return (
    <div className="lucky-orbit__hub lucky-framed" style={boxAt(CENTRE, orbitHubSize(count))}>
      <div className="lucky-orbit__hub-idle">
        {kicker}
        <LuckyMedallion label="" glyph={theme.emblem.glyph} size={HUB_EMBLEM_PX} />
      </div>
      <div className="lucky-orbit__hub-result">
        {kicker}
        <FittedLabel fit={fitOrbitHubLabel(winner?.label ?? '', count, theme.font.display, title.lines)} />
        {odds && <span className="lucky-odds lucky-odds--win">{odds}</span>}
      </div>
    </div>
  );
}

/** Drawn over the top chip; its track turns it about the hub. */
function Arm({ chipSize }: { chipSize: number }) {
  // The box is centred on the top chip and is wider by ringPad on each side. A transform origin
  // counts from the box's own corner, so box.top is taken off the hub's y: a radius of 300 and a
  // box of 120 would put the pivot 360px below the box's top.
  const box = boxAt(wheelPoint(0, ORBIT.radius, CENTRE), chipSize + 2 * ORBIT.ringPad);
  const line = { borderWidth: ORBIT.ringStroke };
  return (
    <div className="lucky-orbit__arm" style={{ ...box, transformOrigin: `50% ${CENTRE.y - box.top}px` }}>
      <div className="lucky-ring lucky-ring--seeking" style={line} />
      <div className="lucky-ring lucky-ring--won" style={line} />
      <div className="lucky-orbit__notch" />
    </div>
  );
}

/** The entries in a ring; a light circles them, and the hub names the one on which it stops. */
export function WheelOrbit(props: LuckyDesignProps<'orbit'>) {
  const { play, plan, theme } = props;
  const { count, winnerIndex } = plan.orbit;
  const size = orbitChipSize(count);
  return (
    <DesignRoot {...props} tracksOf={orbitTracks}>
      <div className="lucky-orbit__halo" style={boxAt(CENTRE, 2 * (ORBIT.radius + 24) + size)} />
      <Hub {...props} />
      <Arm chipSize={size} />
      {play.items.map((item, index) => {
        // Entry 0 sits at the top, under the arm at 0 degrees, and the others follow clockwise.
        // The arm's endDeg has to agree with this order.
        const box = boxAt(wheelPoint(index * orbitStepDeg(count), ORBIT.radius, CENTRE), size);
        // React writes the boolean out as "true" or "false", which the dimming selector relies on.
        // The odds lie beside the chip in the markup, not inside it, so they carry the attribute
        // too.
        const loses = index !== winnerIndex;
        const odds = shownOdds(play, item);
        return (
          <Fragment key={item.id}>
            <div className="lucky-orbit__chip lucky-framed lucky-sheen" data-loses={loses} style={box}>
              <FittedLabel fit={fitOrbitLabel(item.label, count, theme.font.display)} />
              {!loses && <div className="lucky-ring lucky-ring--won" />}
            </div>
            {odds && (
              <span
                className="lucky-orbit__odds lucky-odds"
                data-loses={loses}
                style={{ left: box.left + size / 2, top: box.top + size - 22 }}
              >
                {odds}
              </span>
            )}
          </Fragment>
        );
      })}
      <ViewerLines play={play} />
    </DesignRoot>
  );
}
