/*
 * Draws a small arrow for the edge of a strip, shaded from the theme's finish and pointer colour.
 * There is one drawing, which points down, and the other directions come from turning the whole
 * svg, shading included.
 */
import './strips.css';
import { useId } from 'react';
import { rotate } from '../motion/frames.ts';
import type { Point } from '../parts/placement.ts';
import { boxAt } from '../parts/placement.ts';
import type { LuckyTheme } from '../themes.ts';
import { Stops } from './gradient-stops.tsx';

/** Points down. */
const BODY = 'M11 3H53Q58 3 58 8Q58 12 55 15L36 38Q32 43 28 38L9 15Q6 12 6 8Q6 3 11 3Z';
/**
 * Clockwise degrees from the drawing's own direction, so a quarter turn from down points left.
 */
const TURNS = { down: 0, left: 90, up: 180, right: 270 };

/** An arrow at the edge of a strip, which shows where the winner will stop. */
export function StripMarker({
  theme,
  at,
  points,
}: {
  theme: LuckyTheme;
  /**
   * The centre of the 64 by 44 box. The turn goes about that centre, so a sideways arrow takes up
   * 44 by 64 around the same point.
   */
  at: Point;
  points: keyof typeof TURNS;
}) {
  const id = useId();
  const { kind, highlight, base, shadow, ink } = theme.finish;
  return (
    <div className="lucky-marker" style={boxAt(at, 64, 44)}>
      <svg
        viewBox="0 0 64 44"
        style={{ transform: rotate(TURNS[points]) }}
        strokeLinejoin="round"
        strokeLinecap="round"
        aria-hidden="true"
      >
        <linearGradient id={id} x2={0} y2={1}>
          <Stops
            stops={[
              [0, highlight],
              [0.5, theme.wheel.pointer],
              [1, kind === 'neon' ? base : shadow],
            ]}
          />
        </linearGradient>
        <path d={BODY} fill={`url(#${id})`} stroke={ink} strokeOpacity={0.9} strokeWidth={3.5} />
        <path d="M15 8H49" stroke="#fff" opacity={0.55} strokeWidth={2} />
      </svg>
    </div>
  );
}
