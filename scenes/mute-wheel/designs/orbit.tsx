/*
 * Places bubbles on a circle and sends a light round them, while the frame in the middle names
 * whatever is lit. orbitGeometry fixes where the light starts and how many steps it takes, so that
 * the last step falls on one of the winner's bubbles. The light's place is worked out from
 * progress alone, and nothing is kept between frames.
 */
import { useMemo } from 'react';
import { sequence } from '#shared/lucky/plan/math.ts';
import { withoutMarks } from '#shared/text-breaks.ts';
import { wheelPoint } from '../../lucky/wheels/wheel-point.ts';
import { labelAt, spinResult, spinTitle } from '../labels.ts';
import type { StyleWithVars } from '../look.ts';
import { Frame, LuckyTimer, ViewerChip, WrappedCaption, WrappedLabel } from '../parts/themed.tsx';
import type { DesignDef, SpinnerProps } from './design.ts';
import { orbitGeometry } from './geometry.ts';
import styles from './orbit.module.css';

const ORBIT_BOX = 480;
/** Above the label in the middle. */
const TITLE_BOX = { basePx: 12, widthPx: 104, heightPx: 40 };

function bubbleSize(count: number): number {
  if (count <= 7) return 94;
  return count <= 9 ? 84 : 74;
}

function OrbitSpinner({ style, spin, progress, landed }: SpinnerProps) {
  const { count, start, steps } = useMemo(() => orbitGeometry(spin), [spin]);
  // With 8 bubbles, a start at 6 and a goal at 2, steps is 24 + 4, and 6 + 28 = 34 comes round to
  // 2. The floor holds the goal back until progress is 1.
  const lit = (start + Math.floor(progress * steps)) % count;
  const size = bubbleSize(count);
  // Leaves 8 px between a bubble's outer edge and the box: at size 94 the centres lie at 185 and
  // the edges at 232 of 240.
  const radius = (ORBIT_BOX - size) / 2 - 8;
  // Passing the lit bubble makes the middle text change with each step. It is the result only once
  // landed, so data-result stays unset until then.
  const { big, small } = spinResult(spin, style, lit);

  return (
    <div className={styles.design} data-landed={landed}>
      <div className={styles.ring} style={{ width: ORBIT_BOX, height: ORBIT_BOX }}>
        <div className={styles.path} style={{ width: 2 * radius }} />
        {sequence(count, (index) => {
          // Bubbles are spread evenly by angle. The coordinates go out as CSS variables, leaving
          // the actual positioning to the stylesheet.
          const { x, y } = wheelPoint((index * 360) / count, radius);
          const placed: StyleWithVars = { width: size, height: size, '--x': `${x}px`, '--y': `${y}px` };
          return (
            <Frame key={index} hot={index === lit} className={styles.bubble} style={placed}>
              <WrappedLabel basePx={size > 80 ? 24 : 20} widthPx={0.82 * size}>
                {labelAt(spin, style, index)}
              </WrappedLabel>
            </Frame>
          );
        })}
        <Frame pips className={styles.centre} data-result={landed ? withoutMarks(big) : undefined}>
          <WrappedCaption box={TITLE_BOX}>{(landed && small) || spinTitle(spin, style)}</WrappedCaption>
          <WrappedLabel basePx={44} widthPx={136} popsIn={landed}>
            {big}
          </WrappedLabel>
        </Frame>
      </div>
      <ViewerChip viewer={spin.viewer} />
    </div>
  );
}

export const orbit: DesignDef = {
  Spinner: OrbitSpinner,
  Timer: LuckyTimer,
  ticks: (spin) => orbitGeometry(spin).steps,
};
