/*
 * Draws a show wheel with pegs, a flapper and a ring of bulbs, then a burst with the result, and
 * has a timer of its own. ptGeometry gives the wheel, whose angle Rotor and the flapper both
 * derive from the same progress, so the knocks keep time with the pegs. Slices and Housing are
 * memoized and take no progress; only Rotor and the flapper move with it. Slices use the segments'
 * own colours rather than a theme's palette.
 */
import { memo, useMemo } from 'react';
import { sequence, toRadians } from '#shared/lucky/plan/math.ts';
import { formatClock } from '#shared/text.ts';
import { withoutMarks } from '#shared/text-breaks.ts';
import { joinLines } from '#shared/text-wrap.ts';
import type { GradientStop } from '../../lucky/wheels/gradient-stops.tsx';
import { Stops } from '../../lucky/wheels/gradient-stops.tsx';
import { fitSegment, labelAt, segmentAt, spinResult, spinTitle } from '../labels.ts';
import { useLettering } from '../look.ts';
import { Line, MicIcon, Rays, TimeBar } from '../parts/basics.tsx';
import { Dots, Lettering, Rotor, Sheet, slicePath, usePaint } from '../parts/rotor.tsx';
import type { DesignDef, LandingProps, SpinnerProps, TimerProps } from './design.ts';
import type { WheelGeometry } from './geometry.ts';
import { ptGeometry, slicesPassed } from './geometry.ts';
import styles from './prime-time.module.css';

const SIZE = 430;
const PT_R = 160;
const LABEL_R = 0.72 * PT_R;
const LABEL_HEIGHT = 56;
/**
 * With a stroke of 28 the ring covers radius 164 to 192 and so leaves the wheel's edge at 160
 * free.
 */
const RING_R = PT_R + 18;
const BURST = { basePx: 80, widthPx: 290, heightPx: 200 };
/**
 * The tip at y -158 reaches just inside the wheel's edge, over the outer part of the pegs, which
 * sit at radius 155.
 */
const FLAPPER = 'M-18 -210Q0 -218 18 -210L0 -158Z';

const GOLD: GradientStop[] = [
  [0, '#fff1b8'],
  [0.35, '#f2b705'],
  [0.7, '#a86b00'],
  [1, '#ffd966'],
];
/**
 * White turns to black between 0.45 and 0.46, where both are fully transparent, so the change of
 * colour leaves no visible seam.
 */
const SHINE: GradientStop[] = [
  [0, '#fff', 0.42],
  [0.45, '#fff', 0],
  [0.46, '#000', 0],
  [1, '#000', 0.38],
];

const Slices = memo(({ style, spin, landed, wheel }: LandingProps & { wheel: WheelGeometry }) => {
  const lettering = useLettering();
  // The slice's width per unit of radius. For 12 slices it is 2 * tan(15°), about 0.54, so a label
  // at radius 115 gets some 59 after the 5 percent margin. The tangent would fail at 180 degrees,
  // but even a single segment is drawn as three slices of 120.
  const taper = 2 * Math.tan(toRadians(wheel.slice) / 2);
  const box = {
    basePx: wheel.count <= 9 ? 25 : 22,
    widthPx: 0.95 * LABEL_R * taper,
    heightPx: LABEL_HEIGHT,
    taper,
  };
  return (
    <>
      {sequence(wheel.count, (index) => (
        <path
          key={index}
          className={styles.slice}
          d={slicePath(index, wheel, PT_R)}
          fill={segmentAt(spin, index)?.color}
        />
      ))}
      {sequence(wheel.count, (index) => {
        // Unlike a label along the radius, this one lies across its slice: it is turned to the
        // slice's middle and then moved outwards, so the winner's label stands nearly upright when
        // the wheel stops.
        const label = labelAt(spin, style, index);
        return (
          <Lettering
            key={index}
            className={styles.label}
            fit={fitSegment(label, box, lettering)}
            transform={`rotate(${(index + 0.5) * wheel.slice}) translate(0 ${-LABEL_R})`}
          />
        );
      })}
      <Dots count={wheel.count} radius={PT_R - 5} size={4.5} className={styles.peg} />
      <path className={styles.winner} d={slicePath(wheel.visualWinner, wheel, PT_R)} data-on={landed} />
    </>
  );
});

/**
 * The 24 sockets are 15 degrees apart, starting at 7.5. Each set of 12 bulbs has gaps of 30, so
 * turning the sets by 7.5 and 22.5 puts them on alternate sockets. Changing one of these angles
 * alone would move bulbs off their sockets.
 */
const Housing = memo(({ gold }: { gold: string }) => {
  const shine = usePaint();
  return (
    <>
      <Sheet size={SIZE}>
        <radialGradient id={shine.id} cx={0.35} cy={0.25} r={0.85}>
          <Stops stops={SHINE} />
        </radialGradient>
        <circle r={PT_R} fill={shine.url} />
        <circle r={RING_R} fill="none" stroke={gold} strokeWidth={28} />
        <circle r={50} fill="#1d1235" stroke={gold} strokeWidth={7} />
        <g transform="rotate(7.5)">
          <Dots count={24} radius={RING_R} size={6.5} className={styles.socket} />
        </g>
      </Sheet>
      {/* Two sets of bulbs that take turns. */}
      {[7.5, 22.5].map((angle) => (
        <div key={angle} className={styles.bulbs} style={{ transform: `rotate(${angle}deg)` }} data-endless>
          <Sheet size={SIZE}>
            <Dots count={12} radius={RING_R} size={5} />
          </Sheet>
        </div>
      ))}
      <div className={styles.hub}>
        <MicIcon on={false} />
      </div>
    </>
  );
});

/** Each peg knocks the flapper back, less hard as the wheel slows. */
function flapperKick({ final, slice }: WheelGeometry, progress: number): number {
  // Keeps the flapper straight before the start and after the stop; otherwise it would hang
  // crooked at progress 0, where passed is 0 and the kick at its strongest.
  if (progress <= 0 || progress >= 1) return 0;
  // How far the wheel has gone since the last border, from 0 to 1. The kick is full at 0 and gone
  // at 0.35: halfway through the spin it begins at 26 * 0.7 = 18.2 degrees and is down to 9.1 at
  // 0.175.
  const passed = ((progress * final) % slice) / slice;
  return Math.max(0, 1 - passed / 0.35) * 26 * (1 - 0.6 * progress);
}

function Burst({ style, spin, landed }: LandingProps) {
  const { kind, big, small } = spinResult(spin, style);
  // The text is fitted from the start, as the burst is part of the tree during the whole spin.
  // Landing only turns on the rays and sets data-result.
  const { px, lines } = fitSegment(big, BURST, useLettering());
  return (
    <div
      className={styles.burst}
      data-cool={kind !== 'mute'}
      data-result={landed ? withoutMarks(big) : undefined}
    >
      <Rays on={landed} className={styles.rays} />
      <span className={styles.big} style={{ fontSize: px }}>
        {joinLines(lines)}
      </span>
      {small && (
        <Line className={styles.small} fit={[30, 16]}>
          {small}
        </Line>
      )}
    </div>
  );
}

function PrimeTimeSpinner({ progress, ...landing }: SpinnerProps) {
  const { style, spin, landed } = landing;
  // Kept per spin so that Slices sees the same object on every frame and its memo holds.
  const wheel = useMemo(() => ptGeometry(spin), [spin]);
  // The gradient is defined once, in the flapper's sheet, but Housing uses it too: a url reference
  // works across all SVGs of the page. Removing that definition would take the gold from the ring
  // and hub as well.
  const gold = usePaint();
  const title = spinTitle(spin, style);
  return (
    <div className={styles.design} data-landed={landed}>
      <div className={styles.wheel}>
        <Rotor size={SIZE} progress={progress} final={wheel.final} durationMs={spin.durationMs}>
          <Slices {...landing} wheel={wheel} />
        </Rotor>
        <Housing gold={gold.url} />
        <Sheet size={SIZE}>
          <linearGradient id={gold.id} x2={1} y2={1}>
            <Stops stops={GOLD} />
          </linearGradient>
          <g transform={`rotate(${-flapperKick(wheel, progress)} 0 -206)`}>
            <path d={FLAPPER} className={styles.flapper} stroke={gold.url} />
            <circle cy={-204} r={5} fill="#ffd966" />
          </g>
        </Sheet>
        <Burst {...landing} />
      </div>
      <div className={styles.ribbon} data-action={spin.action} data-empty={!title}>
        <Line fit={[27, 20]}>{title}</Line>
      </div>
      <Line className={styles.viewer}>{spin.viewer ?? ''}</Line>
    </div>
  );
}

/**
 * A null countdown swaps label, clock and bar for the unmuted text alone, which may then be much
 * larger.
 */
const PrimeTimeTimer = ({ style: { text }, countdown }: TimerProps) => (
  <div className={styles.timer} data-unmuted={!countdown}>
    {countdown ? (
      <>
        <Line className={styles.muted} fit={[24, 18]}>
          {text.mutedLabel}
        </Line>
        <Line className={styles.clock}>{formatClock(countdown.remainingMs)}</Line>
        <TimeBar countdown={countdown} className={styles.bar} />
      </>
    ) : (
      <Line className={styles.clock} fit={[64, 7]}>
        {text.unmutedLabel}
      </Line>
    )}
  </div>
);

export const primeTime: DesignDef = {
  Spinner: PrimeTimeSpinner,
  Timer: PrimeTimeTimer,
  // Counts the slices that go by, hence the pegs, on the same wheel the spinner draws: both calls
  // take the same seed and salt.
  ticks: (spin) => slicesPassed(ptGeometry(spin)),
};
