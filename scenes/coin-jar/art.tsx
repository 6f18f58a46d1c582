/*
 * Draws the glass jar as separate SVG layers, so that other things can be shown between its back
 * and its front. The layers share one 800 by 600 coordinate system. The body and the wall follow
 * `INNER_PATH` from the physics, but the lip, the lights and the ellipses have coordinates of
 * their own, which have to be adapted by hand when the jar changes its shape.
 */
import type { ReactNode, SVGProps } from 'react';
import { useId } from 'react';
import { INNER_PATH } from './physics/jar.ts';

type Stop = [offset: number, color: string, opacity: number];

const WHITE = '#fff';
/**
 * `Z` adds a straight line back to the start of the path. The wall strokes `INNER_PATH` itself,
 * without that line.
 */
export const BODY = `${INNER_PATH} Z`;
/**
 * An SVG gradient runs from left to right unless told otherwise; these values turn it from top to
 * bottom.
 */
const DOWNWARDS = { x2: 0, y2: 1 };

/**
 * The offset serves as the key, so it must be unique within a list.
 */
const stops = (list: Stop[]) =>
  list.map(([offset, color, opacity]) => (
    <stop key={offset} offset={offset} stopColor={color} stopOpacity={opacity} />
  ));

const Gradient = ({ of, ...props }: { of: Stop[] } & SVGProps<SVGLinearGradientElement>) => (
  <linearGradient {...props}>{stops(of)}</linearGradient>
);

/**
 * The shapes inherit these settings. Without `fill="none"`, SVG would fill the stroked curves with
 * black.
 */
const Layer = ({ children }: { children: ReactNode }) => (
  <svg viewBox="0 0 800 600" fill="none" strokeLinecap="round" strokeLinejoin="round" aria-hidden="true">
    {children}
  </svg>
);

const SHADOW: Stop[] = [
  [0, '#000', 0.42],
  [1, '#000', 0],
];
const BACK: Stop[] = [
  [0, '#bfe6ff', 0.34],
  [0.22, WHITE, 0.07],
  [0.78, WHITE, 0.05],
  [1, '#bfe6ff', 0.3],
];
/**
 * Stretched over x = 240 to 560, so the stops at 0.06 and 0.94 lie at 259.2 and 540.8.
 */
const WALL: Stop[] = [
  [0, WHITE, 0.75],
  [0.06, '#a9dcff', 0.45],
  [0.5, WHITE, 0.16],
  [0.94, '#a9dcff', 0.45],
  [1, WHITE, 0.7],
];
const STREAK: Stop[] = [
  [0, WHITE, 0],
  [0.25, WHITE, 0.55],
  [0.75, WHITE, 0.38],
  [1, WHITE, 0],
];
const LIP: Stop[] = [
  [0, WHITE, 0.95],
  [0.5, '#cfeeff', 0.6],
  [1, WHITE, 0.85],
];

export function JarBack() {
  // Gradient ids count for the whole document, so each layer needs a prefix of its own.
  const id = useId();
  return (
    <Layer>
      <radialGradient id={`${id}-shadow`}>{stops(SHADOW)}</radialGradient>
      <Gradient id={`${id}-back`} of={BACK} />
      <ellipse cx={400} cy={566} rx={196} ry={18} fill={`url(#${id}-shadow)`} />
      <path d={BODY} fill={`url(#${id}-back)`} />
      <ellipse cx={400} cy={92} rx={108} ry={12} stroke="#e8f6ff" strokeOpacity={0.45} strokeWidth={3} />
      <ellipse cx={400} cy={546} rx={138} ry={9} fill={WHITE} opacity={0.08} />
    </Layer>
  );
}

/**
 * The dark stroke of 19 lies under the light one of 13, which leaves a rim of 3 on either side.
 */
export function JarWall() {
  const id = useId();
  return (
    <Layer>
      <Gradient id={`${id}-wall`} of={WALL} gradientUnits="userSpaceOnUse" x1={240} x2={560} />
      <path d={BODY} fill="#cdeaff" opacity={0.07} />
      <path d={INNER_PATH} stroke="#1d3b55" strokeOpacity={0.3} strokeWidth={19} />
      <path d={INNER_PATH} stroke={`url(#${id}-wall)`} strokeWidth={13} />
    </Layer>
  );
}

/** The lights on the glass, and its lip. */
export function JarFront() {
  const id = useId();
  // Gradient units are relative to the shape by default, so each rectangle shows the whole fade
  // over its own height.
  const streak = `url(#${id}-streak)`;
  return (
    <Layer>
      <Gradient id={`${id}-streak`} of={STREAK} {...DOWNWARDS} />
      <Gradient id={`${id}-lip`} of={LIP} {...DOWNWARDS} />
      {/* Rectangles, because an upright line has no width for a gradient to span. */}
      <rect x={254.5} y={228.5} width={15} height={273} rx={7.5} fill={streak} />
      <rect x={285} y={250} width={4} height={204} rx={2} fill={streak} opacity={0.7} />
      <rect x={536.5} y={242.5} width={7} height={91} rx={3.5} fill={streak} opacity={0.6} />
      <path d="M298 138C296 168 262 178 254 212" stroke={WHITE} strokeOpacity={0.5} strokeWidth={5} />
      <path d="M268 558Q400 574 532 558" stroke={WHITE} strokeOpacity={0.35} strokeWidth={6} />
      <rect
        x={279}
        y={78}
        width={242}
        height={22}
        rx={11}
        fill={`url(#${id}-lip)`}
        stroke="#9fd2f2"
        strokeOpacity={0.7}
        strokeWidth={2}
      />
      <path d="M292 100A108 12 0 0 0 508 100" stroke={WHITE} strokeOpacity={0.7} strokeWidth={3} />
      <path d="M288 124Q400 140 512 124" stroke="#a87a4a" strokeWidth={4} />
      <path d="M288 128Q400 144 512 128" stroke="#c99b66" strokeWidth={2} />
    </Layer>
  );
}
