import { type ReactNode, useId } from 'react';
import { sequence } from '#shared/lucky/plan/math.ts';
import { truncateLuckyText } from '../../lucky/labels/text-units.ts';
import { wheelPoint } from '../../lucky/wheels/wheel-art.ts';
import type { WheelGeometry } from '../designs/geometry.ts';
import { wrapEvenly } from '../labels.ts';

// The pieces of both wheels. Their drawings have the origin at the centre, and angles run clockwise from the top.

const LINE_HEIGHT_EM = 1.05;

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
  /** Only the sheet that turns has one: it is composited, and the others are never painted again. */
  turn?: number;
  children: ReactNode;
}

export const Sheet = ({ size, turn, children }: SheetProps) => (
  <div
    style={{ position: 'absolute', inset: 0, transform: turn === undefined ? turn : `rotate(${turn}deg)` }}
    data-mover={turn === undefined ? turn : 'rotor'}
  >
    <svg viewBox={`${-size / 2} ${-size / 2} ${size} ${size}`} aria-hidden="true">
      {children}
    </svg>
  </div>
);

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
  label: string;
  fontSize: number;
  /** How many narrow characters a line holds. */
  perLine: number;
  maxLines: number;
  transform: string;
  className?: string;
}

/** SVG text neither wraps nor cuts itself. */
export function Lettering({ label, fontSize, perLine, maxLines, ...text }: LetteringProps) {
  const wrapped = wrapEvenly(label, perLine);
  const last = truncateLuckyText(wrapped.slice(maxLines - 1).join(' '), perLine, true);
  const lines = [...wrapped.slice(0, maxLines - 1), last].filter(Boolean);
  return (
    <text fontSize={fontSize} textAnchor="middle" dominantBaseline="central" {...text}>
      {[...lines.entries()].map(([index, line]) => (
        <tspan key={index} x={0} y={(index - (lines.length - 1) / 2) * LINE_HEIGHT_EM * fontSize}>
          {line}
        </tspan>
      ))}
    </text>
  );
}
