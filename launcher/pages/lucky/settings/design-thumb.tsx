/*
 * Draws a small picture of each design in the colours of a theme. The component paints the
 * backdrop, derives the shared inks from the theme and passes both to the drawing for the design.
 * Coordinates are fixed numbers in a 120 by 76 box, so the pictures scale with the space they get.
 */
import type { ReactNode } from 'react';
import { luckySegmentColor } from '#scenes/lucky/theme-style.ts';
import type { LuckyTheme } from '#scenes/lucky/themes.ts';
import { wheelPoint } from '#scenes/lucky/wheels/wheel-point.ts';
import type { LuckyDesign } from '#shared/lucky/designs.ts';

const upTo = (count: number) => Array.from({ length: count }, (_, index) => index);
/**
 * Steps away from the middle item, so that a row can be placed around a centre: 0 is the middle,
 * negative is left or above.
 */
const AROUND_MIDDLE = [-2, -1, 0, 1, 2];

/**
 * `winner` has no fill. Spread after `face` or `back`, it replaces the outline and keeps the fill.
 */
function inksOf({ surface, finish, cardBack, win }: LuckyTheme) {
  return {
    face: { fill: surface[0], stroke: finish.base },
    back: { fill: cardBack.base[0], stroke: finish.base },
    winner: { stroke: win, strokeWidth: 2 },
  };
}

type Draw = (theme: LuckyTheme, inks: ReturnType<typeof inksOf>) => ReactNode;

/**
 * One of eight slices of 45 degrees: slice 0 spans 0 to 45, slice 7 spans 315 to 360. The path
 * goes from the centre to one edge, along the arc and back. The centre (60, 41) and radius 28 also
 * appear in the path text and in the rim of `classic`, so they must change together.
 */
function slicePath(index: number): string {
  const [from, to] = [index, index + 1].map((edge) => {
    const { x, y } = wheelPoint(edge * 45, 28, { x: 60, y: 41 });
    return `${x} ${y}`;
  });
  return `M60 41L${from}A28 28 0 0 1 ${to}Z`;
}

/**
 * Returns `cx` and `cy`, so the place can be spread straight onto a circle.
 */
function orbitPlace(index: number) {
  const { x, y } = wheelPoint(index * 45, 26, { x: 60, y: 38 });
  return { cx: x, cy: y };
}

/**
 * The record type demands a drawing for each design.
 */
const DRAWINGS: Record<LuckyDesign, Draw> = {
  classic: (theme) => (
    <>
      {upTo(8).map((slice) => (
        <path key={slice} d={slicePath(slice)} fill={luckySegmentColor(theme, slice, 8)} />
      ))}
      <circle cx={60} cy={41} r={28} stroke={theme.finish.base} strokeWidth={3} />
      <circle cx={60} cy={41} r={5} fill={theme.finish.base} />
      <path d="M54 6h12l-6 10z" fill={theme.win} stroke={theme.finish.ink} />
    </>
  ),
  // Tiles start at x 2, 26, 50, 74 and 98; the middle one spans 50 to 70, centred under the
  // markers at 60.
  reel: ({ win, finish }, { face }) => (
    <>
      <rect x={4} y={22} width={112} height={34} fill={face.fill} />
      {AROUND_MIDDLE.map((k) => (
        <rect key={k} x={50 + 24 * k} y={26} width={20} height={26} rx={3} {...face} strokeWidth={1.5} />
      ))}
      <path d="M4 20h112v2.5H4zM4 55.5h112V58H4z" fill={finish.base} />
      <path d="M54 12h12l-6 9zM54 66h12l-6-9z" fill={win} />
    </>
  ),
  // Opacity follows the distance from the middle row: 1, then 0.7, then 0.35 on both sides.
  carousel: ({ win }, { face, winner }) => (
    <>
      <rect x={30} y={2} width={60} height={72} rx={5} fill={face.fill} />
      {AROUND_MIDDLE.map((k) => (
        <rect
          key={k}
          x={36}
          y={33 + 15 * k}
          width={48}
          height={11}
          rx={3}
          {...face}
          opacity={[1, 0.7, 0.35][Math.abs(k)]}
        />
      ))}
      <rect x={32} y={30} width={56} height={17} rx={4} {...winner} />
      <path d="M22 33v11l8-5.5zM98 33v11l-8-5.5z" fill={win} />
    </>
  ),
  // The larger ring shares the place of chip 1, so it circles that chip.
  orbit: ({ accent }, { face }) => (
    <>
      <circle cx={60} cy={38} r={14} {...face} strokeWidth={2} />
      {upTo(8).map((chip) => (
        <circle key={chip} {...orbitPlace(chip)} r={6.5} {...face} strokeWidth={1.2} />
      ))}
      <circle {...orbitPlace(1)} r={9.5} stroke={accent} strokeWidth={2} />
    </>
  ),
  // Two rows of three. Card 1 sits at x 51, y 10, and the frame at 48, 7 surrounds it with 3 units
  // on each side.
  spotlight: ({ accent }, { face }) => (
    <>
      {upTo(6).map((card) => (
        <rect
          key={card}
          x={30 + 21 * (card % 3)}
          y={card < 3 ? 10 : 39}
          width={18}
          height={25}
          rx={2.5}
          {...face}
          strokeWidth={1.2}
        />
      ))}
      <rect x={48} y={7} width={24} height={31} rx={4} stroke={accent} strokeWidth={2} />
    </>
  ),
  // Later shapes cover earlier ones, so the two backs come first and the turned card lies on top
  // of the pile.
  topcard: ({ win, text }, { face, back, winner }) => {
    const card = { width: 30, height: 42, rx: 3, strokeWidth: 1.2 };
    return (
      <>
        <rect x={44} y={22} {...card} {...back} />
        <rect x={46} y={18} {...card} {...back} />
        <rect x={52} y={8} {...card} {...face} {...winner} />
        <circle cx={67} cy={24} r={6} fill={win} opacity={0.85} />
        <rect x={58} y={36} width={18} height={3.5} rx={1.75} fill={text} opacity={0.75} />
      </>
    );
  },
  // The cards turn around a point below the picture, in steps of 13 degrees from -26 to 26. Card 1
  // is raised by 6 units before turning, and the marker turns by the same 13 degrees to stay above
  // it.
  fan: ({ accent }, { back, winner }) => (
    <>
      {AROUND_MIDDLE.map((k) => (
        <rect
          key={k}
          x={51}
          y={k === 1 ? 18 : 24}
          width={18}
          height={26}
          rx={2.5}
          transform={`rotate(${13 * k} 60 98)`}
          {...back}
          {...(k === 1 && winner)}
        />
      ))}
      <path d="M66 6l5 5-5 5-5-5z" transform="rotate(13 60 98)" fill={accent} />
    </>
  ),
  // Tile 5 is the turned one: 5 % 4 puts it in the second column at x 43, and 5 is past 3, so in
  // the lower row. The winner's outline comes last and overrides the width of 1.1.
  tiles: (_, { face, back, winner }) =>
    upTo(8).map((tile) => (
      <rect
        key={tile}
        x={24 + 19 * (tile % 4)}
        y={tile < 4 ? 14 : 39}
        width={16}
        height={16}
        rx={2.5}
        strokeWidth={1.1}
        {...(tile === 5 ? { ...face, ...winner } : back)}
      />
    )),
};

/**
 * Purely decorative, so it is hidden from assistive technology; the design's name has to be given
 * as text beside it.
 */
export const LuckyDesignThumb = ({ design, theme }: { design: LuckyDesign; theme: LuckyTheme }) => (
  <svg viewBox="0 0 120 76" fill="none" display="block" aria-hidden="true">
    <rect width={120} height={76} fill={theme.surface[1]} opacity={0.55} />
    {DRAWINGS[design](theme, inksOf(theme))}
  </svg>
);
