import type { ReactNode } from 'react';
import { useId, useLayoutEffect, useRef, useState } from 'react';
import { sequence } from '#shared/lucky/plan/math.ts';
import type { FittedLabel } from '#shared/text-wrap.ts';
import { shownLine } from '#shared/text-wrap.ts';
import { wheelPoint } from '../../lucky/wheels/wheel-point.ts';
import type { WheelGeometry } from '../designs/geometry.ts';
import { SEGMENT_LINE_HEIGHT } from '../labels.ts';
import { muteSpinEase, muteSpinElapsed } from '../timeline.ts';
import styles from './rotor.module.css';

// The pieces of both wheels. Their drawings have the origin at the centre, and angles run clockwise from the top.

export function slicePath(index: number, { slice }: WheelGeometry, radius: number): string {
  const [from, to] = [index, index + 1].map((border) => {
    const { x, y } = wheelPoint(border * slice, radius);
    return `${x.toFixed(2)} ${y.toFixed(2)}`;
  });
  return `M0 0L${from}A${radius} ${radius} 0 0 1 ${to}Z`;
}

interface SheetProps {
  /** The side of the drawing's square, in its own units. */
  size: number;
  children: ReactNode;
}

const Drawing = ({ size, children }: SheetProps) => (
  <svg viewBox={`${-size / 2} ${-size / 2} ${size} ${size}`} aria-hidden="true">
    {children}
  </svg>
);

export const Sheet = (drawing: SheetProps) => (
  <div className={styles.sheet}>
    <Drawing {...drawing} />
  </div>
);

const EASE_STEPS = 60;
const easedTurn = (final: number): Keyframe[] =>
  sequence(EASE_STEPS + 1, (step) => ({
    transform: `rotate(${muteSpinEase(step / EASE_STEPS) * final}deg)`,
  }));

interface RotorProps extends SheetProps {
  progress: number;
  /** In degrees, at the landing. */
  final: number;
  durationMs: number;
}

/**
 * The one sheet that turns. Its animation shows what the inline transform says, but leaves the turning to the compositor:
 * each turn on the main thread would make the browser sort the layers of the whole page again.
 */
export function Rotor({ progress, final, durationMs, ...drawing }: RotorProps) {
  const rotor = useRef<HTMLDivElement>(null);
  const [startedAt] = useState(() => performance.now() - muteSpinElapsed(progress) * durationMs);
  useLayoutEffect(() => {
    for (const animation of rotor.current?.getAnimations?.() ?? []) {
      if (animation.effect instanceof KeyframeEffect) animation.effect.setKeyframes(easedTurn(final));
      // Otherwise it starts with the compositor's next free moment, and a busy machine's wheel lags behind its ticks.
      animation.startTime = startedAt;
    }
  }, [startedAt, final]);
  return (
    <div
      ref={rotor}
      className={styles.rotor}
      style={{ animationDuration: `${durationMs}ms`, transform: `rotate(${progress * final}deg)` }}
      data-mover="rotor"
    >
      <Drawing {...drawing} />
    </div>
  );
}

/** A gradient id of the caller's own, since several wheels share a page, and the paint that refers to it. */
export function usePaint() {
  const id = useId();
  return { id, url: `url(#${id})` };
}

interface DotsProps {
  count: number;
  radius: number;
  size: number;
  className?: string;
}

/** Evenly spaced, the first at the top. */
export const Dots = ({ count, radius, size, className }: DotsProps) =>
  sequence(count, (index) => {
    const { x, y } = wheelPoint((index * 360) / count, radius);
    return <circle key={index} className={className} cx={x} cy={y} r={size} />;
  });

interface LetteringProps {
  fit: FittedLabel;
  transform: string;
  className?: string;
}

/** SVG text neither wraps nor cuts itself. */
export const Lettering = ({ fit: { px, lines }, ...text }: LetteringProps) => (
  <text fontSize={px} textAnchor="middle" dominantBaseline="central" {...text}>
    {[...lines.entries()].map(([index, line]) => (
      <tspan key={index} x={0} y={(index - (lines.length - 1) / 2) * SEGMENT_LINE_HEIGHT * px}>
        {shownLine(line)}
      </tspan>
    ))}
  </text>
);
