/*
 * Draws a wheel of coloured slices that turns beneath a fixed pin, with a plate and the viewer's
 * chip beside it. wheelGeometry derives the slices, the winning slice and the final angle from the
 * spin. Only Rotor receives the progress, so the memoized Slices and Housing need no redraw from
 * frame to frame. Landing changes just a flag, which marks the winning slice and is passed to
 * Plate.
 */
import { memo, useMemo } from 'react';
import { sequence, toRadians } from '#shared/lucky/plan/math.ts';
import { GlyphAt } from '../../lucky/parts/glyph-at.tsx';
import type { LuckyTheme } from '../../lucky/themes.ts';
import { getLuckyTheme } from '../../lucky/themes.ts';
import { Stops } from '../../lucky/wheels/gradient-stops.tsx';
import { fitSegment, labelAt } from '../labels.ts';
import { muteWheelLuckyPalette, useLettering } from '../look.ts';
import { Dots, Lettering, Rotor, Sheet, slicePath, usePaint } from '../parts/rotor.tsx';
import { LuckyTimer, Plate, ViewerChip } from '../parts/themed.tsx';
import styles from './classic-wheel.module.css';
import type { DesignDef, LandingProps, SpinnerProps } from './design.ts';
import type { WheelGeometry } from './geometry.ts';
import { slicesPassed, wheelGeometry } from './geometry.ts';

/**
 * Half of this, 230, is just where the pin's top ends: y -216 less the arc's height of 14. A
 * taller pin needs a larger sheet.
 */
const SIZE = 460;
const WHEEL_R = 200;
/** Between hub and rim. */
const LABEL_LENGTH = 128;
/** Where a slice has to be wide enough for its label's lines. */
const LABEL_START = 75;
/**
 * Drawn around the wheel's centre: the tip at y -188 reaches 12 units over the rim, which lies at
 * 200.
 */
const PIN = 'M-17 -216a17 14 0 0 1 34 0Q15 -205 0 -188Q-15 -205 -17 -216Z';

function labelSize(count: number): number {
  if (count <= 8) return 30;
  return count <= 10 ? 25 : 22;
}

/**
 * The memo compares props one by one, so spreading a fresh landing object does no harm as long as
 * style, spin, landed and wheel themselves stay the same.
 */
const Slices = memo(({ style, spin, landed, wheel }: LandingProps & { wheel: WheelGeometry }) => {
  // Colours go by segment, not by slice, so that both copies of a segment match: with 3 segments
  // on 6 slices, slices 1 and 4 both use entry 1 % palette.length.
  const palette = muteWheelLuckyPalette(style.theme, spin.action === 'demute');
  const shade = usePaint();
  const lettering = useLettering();
  // The height is the slice's chord at radius LABEL_START, its narrow end: 8 slices of 45 degrees
  // give 150 * sin(22.5°), about 57, and 12 slices about 39. Text that fits there also fits
  // further out.
  const box = {
    basePx: labelSize(wheel.count),
    widthPx: LABEL_LENGTH,
    heightPx: 2 * LABEL_START * Math.sin(toRadians(Math.min(wheel.slice, 180)) / 2),
  };
  return (
    <>
      <radialGradient id={shade.id}>
        <Stops
          stops={[
            [0.15, '#fff', 0.22],
            [0.62, '#fff', 0],
            [0.86, '#000', 0],
            [1, '#000', 0.28],
          ]}
        />
      </radialGradient>
      {sequence(wheel.count, (index) => (
        <path
          key={index}
          className={styles.slice}
          d={slicePath(index, wheel, WHEEL_R)}
          fill={palette[(index % spin.segments.length) % palette.length]}
        />
      ))}
      <circle r={WHEEL_R} fill={shade.url} />
      {sequence(wheel.count, (index) => {
        // The label runs along the radius: half a slice more turns it to the slice's middle, -90
        // makes the count start at the top, and the shift puts it 124 from the centre.
        const label = labelAt(spin, style, index);
        return (
          <Lettering
            key={index}
            className={styles.label}
            fit={fitSegment(label, box, lettering)}
            transform={`rotate(${(index + 0.5) * wheel.slice - 90}) translate(${0.62 * WHEEL_R})`}
          />
        );
      })}
      <path
        className={styles.winner}
        d={slicePath(wheel.visualWinner, wheel, WHEEL_R - 2)}
        data-on={landed}
      />
    </>
  );
});

/** What stands still: ring, studs, hub and pointer. */
const Housing = memo(({ theme: { finish, emblem }, count }: { theme: LuckyTheme; count: number }) => {
  // The id names the gradient defined below, and the url is how ring, hub edge and pin all point
  // to it.
  const foil = usePaint();
  return (
    <Sheet size={SIZE}>
      <linearGradient id={foil.id} x2={1} y2={1}>
        <Stops
          stops={[
            [0, finish.highlight],
            [0.3, finish.base],
            [0.6, finish.shadow],
            [0.85, finish.highlight],
            [1, finish.base],
          ]}
        />
      </linearGradient>
      <circle r={211} fill="none" stroke={foil.url} strokeWidth={20} />
      <circle r={222} className={styles.inked} fill="none" />
      <circle r={201} className={styles.inked} fill="none" />
      <Dots count={count} radius={211} size={5} className={styles.stud} />
      <circle r={38} className={styles.hub} />
      <circle r={34} fill="none" stroke={foil.url} strokeWidth={6} />
      <GlyphAt glyph={emblem.glyph} size={36} x={0} y={0} fill={emblem.ink} />
      <path d={PIN} className={styles.pin} fill={foil.url} />
      <circle cy={-215} r={6.5} className={styles.gem} />
    </Sheet>
  );
});

function ClassicWheelSpinner({ progress, ...landing }: SpinnerProps) {
  const { style, spin } = landing;
  // Slices compares wheel by identity, so a new object on every frame would defeat its memo.
  const wheel = useMemo(() => wheelGeometry(spin), [spin]);
  return (
    <div className={styles.design}>
      <div className={styles.wheel}>
        <Rotor size={SIZE} progress={progress} final={wheel.final} durationMs={spin.durationMs}>
          <Slices {...landing} wheel={wheel} />
        </Rotor>
        <Housing theme={getLuckyTheme(style.theme)} count={wheel.count} />
      </div>
      <Plate {...landing} />
      <ViewerChip viewer={spin.viewer} />
    </div>
  );
}

export const classicWheel: DesignDef = {
  Spinner: ClassicWheelSpinner,
  Timer: LuckyTimer,
  // Works out the same wheel as the spinner, since the seed decides everything. With 8 slices and
  // slice 3 winning, final / slice is 44.5 give or take 0.3, so 44 or 45.
  ticks: (spin) => slicesPassed(wheelGeometry(spin)),
};
