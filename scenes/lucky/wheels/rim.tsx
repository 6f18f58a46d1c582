/*
 * Draws the still parts that lie over the turning slices: a rim with studs, and a hub with the
 * emblem. WheelRim picks a neon or a metal frame by the theme's finish, then paints the emblem
 * disc, glyph and gloss on top of it. SVG paints in document order, so the sequence of elements
 * decides what covers what. The root svg sets fill to none, which keeps the stroked rings hollow
 * unless a shape names its own fill.
 */
import { useId } from 'react';
import { LUCKY_WHEEL_GEOMETRY as WHEEL } from '#shared/lucky/geometry.ts';
import { sequence } from '#shared/lucky/plan/math.ts';
import { GlyphAt } from '../parts/glyph-at.tsx';
import type { LuckyTheme } from '../themes.ts';
import { Stops } from './gradient-stops.tsx';
import { RIM_OUTER, WHEEL_VIEW_BOX } from './wheel-art.ts';
import { wheelPoint } from './wheel-point.ts';

const RIM_WIDTH = 22;
/**
 * A stroke spreads evenly to both sides of its radius. With RIM_OUTER at the wheel's radius + 20
 * and a width of 22, the rim runs from radius - 2 to radius + 20 and hides the outer edge of the
 * slices.
 */
const RIM_MID = RIM_OUTER - RIM_WIDTH / 2;
const HUB_RADIUS = WHEEL.hubRadius + 6;
const HUB_DISC_RADIUS = HUB_RADIUS - 14;
const NEON_WHITE = '#fdf4ff';
/**
 * 24 studs at 15 degrees fill the circle. The half step puts the first at 7.5 and the last at
 * 352.5 degrees, so no stud sits at the very top.
 */
const STUDS = sequence(24, (index) => ({ index, ...wheelPoint((index + 0.5) * 15, RIM_MID) }));

const Ring = ({ r, color, width, alpha }: { r: number; color: string; width: number; alpha?: number }) => (
  <circle r={r} stroke={color} strokeWidth={width} opacity={alpha} />
);

/**
 * Reaches 2 further than the hub and sits 6 lower, so it shows mostly below. It has to come before
 * the hub's own circle.
 */
const HubShadow = () => <circle r={HUB_RADIUS + 2} cy={6} fill="#000" opacity={0.35} />;

/**
 * Three strokes on one radius, from a wide faint glow to a thin core. In the reverse order the
 * glow and the tube would cover the core.
 */
const NeonTube = ({ r, color, core }: { r: number; color: string; core: string }) => (
  <>
    <Ring r={r} color={color} width={10} alpha={0.3} />
    <Ring r={r} color={color} width={3.5} />
    <Ring r={r} color={core} width={1.2} alpha={0.85} />
  </>
);

function MetalFrame({ finish: { shadow, highlight, base, ink } }: LuckyTheme) {
  // Both gradient ids are built on this one prefix, so that several wheels on a page don't pick up
  // each other's paint.
  const id = useId();
  // One gradient serves as the rim's stroke and as the hub's fill. It is fitted to the box of the
  // shape it paints, so its bands run corner to corner on both.
  const metal = `url(#${id}metal)`;
  return (
    <>
      <linearGradient id={`${id}metal`} x2={1} y2={1}>
        <Stops
          stops={[
            [0, shadow],
            [0.16, highlight],
            [0.32, base],
            [0.5, shadow],
            [0.66, highlight],
            [0.82, base],
            [1, shadow],
          ]}
        />
      </linearGradient>
      <radialGradient id={`${id}stud`} cx={0.36} cy={0.3} r={0.75}>
        <Stops
          stops={[
            [0, highlight],
            [0.45, base],
            [1, shadow],
          ]}
        />
      </radialGradient>
      <Ring r={RIM_MID} color={metal} width={RIM_WIDTH} />
      <Ring r={RIM_OUTER - 1} color={ink} width={2} alpha={0.5} />
      <Ring r={RIM_OUTER - 4} color="#fff" width={1.5} alpha={0.4} />
      <Ring r={WHEEL.radius - 1} color={ink} width={3} alpha={0.55} />
      <Ring r={WHEEL.radius + 1.5} color="#fff" width={1} alpha={0.3} />
      {STUDS.map(({ index, x, y }) => (
        <g key={index}>
          <circle cx={x} cy={y + 1.5} r={6.5} fill={ink} opacity={0.35} />
          <circle cx={x} cy={y} r={6} fill={`url(#${id}stud)`} />
        </g>
      ))}
      <HubShadow />
      <circle r={HUB_RADIUS} fill={metal} />
      <Ring r={HUB_RADIUS - 1} color={ink} width={2} alpha={0.45} />
      <Ring r={HUB_DISC_RADIUS} color={ink} width={4} alpha={0.5} />
    </>
  );
}

function NeonFrame({ finish: { shadow, highlight, base }, wheel }: LuckyTheme) {
  const id = useId();
  // The glass is nearly clear, so it is laid over a shape of the same size in the rim's colour,
  // once for the rim and once for the hub. Studs alternate between two colours by their index; as
  // 24 is even, the pattern closes without two alike side by side.
  const glass = `url(#${id})`;
  return (
    <>
      <linearGradient id={id} x2={0} y2={1}>
        <Stops
          stops={[
            [0, '#fff', 0.16],
            [0.45, '#fff', 0],
            [1, '#fff', 0.05],
          ]}
        />
      </linearGradient>
      <Ring r={RIM_MID} color={wheel.rim} width={RIM_WIDTH} />
      <Ring r={RIM_MID} color={glass} width={RIM_WIDTH} />
      <NeonTube r={RIM_OUTER - 4} color={base} core={highlight} />
      <NeonTube r={WHEEL.radius} color={shadow} core={NEON_WHITE} />
      {STUDS.map(({ index, x, y }) => (
        <g key={index}>
          <circle cx={x} cy={y} r={4.5} fill={index % 2 ? shadow : base} opacity={0.35} />
          <circle cx={x} cy={y} r={2.6} fill={index % 2 ? NEON_WHITE : highlight} />
        </g>
      ))}
      <HubShadow />
      <circle r={HUB_RADIUS} fill={wheel.rim} />
      <circle r={HUB_RADIUS} fill={glass} />
      <NeonTube r={HUB_RADIUS - 3} color={base} core={highlight} />
      <Ring r={HUB_DISC_RADIUS} color={shadow} width={5} alpha={0.9} />
    </>
  );
}

/** What stands still over the slices: the rim with its studs, and the hub with the emblem. */
export function WheelRim({ theme }: { theme: LuckyTheme }) {
  const discId = useId();
  const { glyph, ink, disc, pip } = theme.emblem;
  const isNeon = theme.finish.kind === 'neon';
  // The disc has the same radius as the frame's last ring and is painted after it, so it covers
  // the inner half of that ring's stroke. On the dotted circle, pathLength makes the dashes count
  // in 360ths of the way round: a dash of 2 and a gap of 6 repeat exactly 45 times, with no odd
  // gap at the seam.
  return (
    <svg viewBox={WHEEL_VIEW_BOX} fill="none" aria-hidden="true">
      {isNeon ? <NeonFrame {...theme} /> : <MetalFrame {...theme} />}
      <radialGradient id={discId} cy={0.4} r={0.6}>
        <Stops
          stops={[
            [0, disc[0]],
            [1, disc[1]],
          ]}
        />
      </radialGradient>
      <circle r={HUB_DISC_RADIUS} fill={`url(#${discId})`} />
      <circle
        r={57}
        stroke={pip}
        opacity={0.55}
        strokeWidth={2.5}
        strokeDasharray="2 6"
        strokeLinecap="round"
        pathLength={360}
      />
      <GlyphAt glyph={glyph} x={0} y={0} size={62} fill={ink} />
      <ellipse
        cx={-16}
        cy={-26}
        rx={34}
        ry={16}
        fill="#fff"
        opacity={isNeon ? 0.08 : 0.16}
        transform="rotate(-8)"
      />
    </svg>
  );
}
