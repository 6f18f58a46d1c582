/*
 * Draws the part of the wheel that turns: coloured slices, a sheen, dividers and lettering. The
 * geometry and the fitted labels arrive ready-made as SliceArt, and the theme decides the paint.
 * Nothing here sets an angle for the whole; the wrapper's class name is what a motion can take
 * hold of.
 */
import { useId } from 'react';
import { LUCKY_WHEEL_GEOMETRY, LUCKY_WHEEL_OVERLAY } from '#shared/lucky/geometry.ts';
import { shownLine } from '#shared/text-wrap.ts';
import { LUCKY_LINE_HEIGHT } from '../labels/fit-label.ts';
import { luckyScheme } from '../theme-style.ts';
import type { LuckyTheme } from '../themes.ts';
import { Stops } from './gradient-stops.tsx';
import type { SliceArt } from './wheel-art.ts';
import { CHIP_HEIGHT, rimPoint, WHEEL_VIEW_BOX, wheelSlicePath } from './wheel-art.ts';

const stroke = (color: string, strokeWidth: number, strokeOpacity = 1) => ({
  stroke: color,
  strokeWidth,
  strokeOpacity,
});

/** From the lowest. Reduced effects have faint ones, which don't flicker as they pass. */
function dividerStrokes(theme: LuckyTheme, reducedEffects: boolean) {
  // WheelRotor uses the stroke widths as React keys, so the strokes returned together must differ
  // in width, as 9 and 2.5 do for neon.
  const { kind, base, highlight, ink } = theme.finish;
  const scheme = luckyScheme(theme);
  // Comes before the finish is looked at, so with reduced effects every finish gets one stroke,
  // and the scheme sets its opacity.
  if (reducedEffects)
    return [stroke(scheme === 'light' ? '#fff' : base, 3, LUCKY_WHEEL_OVERLAY.reducedDivider[scheme])];
  if (kind === 'neon') return [stroke(base, 9, 0.3), stroke(highlight, 2.5)];
  return kind === 'chrome'
    ? [stroke(ink, 7, 0.1), stroke('#fff', 4)]
    : [stroke(ink, 7, 0.55), stroke(base, 2.5)];
}

/** Reads from the hub outward. */
const SliceLettering = ({ slice, label, labelShift, odds }: SliceArt) => (
  <g transform={`rotate(${slice.midDeg - 90})`}>
    <g transform={`translate(${label.radiusEnd} ${labelShift}) scale(${label.squeeze ?? 1} 1)`}>
      {[...label.rows.entries()].map(([index, row]) => (
        <text
          key={index}
          className="lucky-wheel__label"
          y={(index - (label.lines - 1) / 2) * LUCKY_LINE_HEIGHT * label.fontPx}
          fontSize={label.fontPx}
        >
          {shownLine(row)}
        </text>
      ))}
    </g>
    {odds && (
      <g transform={`translate(${odds.centerRadius} ${odds.shift})`}>
        <rect
          className="lucky-wheel__chip"
          x={-odds.width / 2}
          y={-CHIP_HEIGHT / 2}
          width={odds.width}
          height={CHIP_HEIGHT}
          rx={CHIP_HEIGHT / 2}
        />
        <text className="lucky-wheel__chip-text">{odds.text}</text>
      </g>
    )}
  </g>
);

export function WheelRotor({
  art,
  theme,
  reducedEffects,
}: {
  /**
   * In the lettering, radii become x and shifts become y inside a group turned by midDeg - 90,
   * since text runs to the right and angles count from the top. A slice with midDeg 90 isn't
   * turned, and one with midDeg 0 reads straight up. Rows are spread about the middle line: three
   * of them stand at -1, 0 and 1 line heights.
   */
  art: readonly SliceArt[];
  theme: LuckyTheme;
  reducedEffects: boolean;
}) {
  const sheenId = useId();
  const { highlight, shade } = LUCKY_WHEEL_OVERLAY.sheen[luckyScheme(theme)];
  // One path holds all the dividers, a line from the hub to the rim for each slice's start. A
  // slice's end is the next one's start, so no edge is drawn twice.
  const dividers = art.map(({ slice }) => `M0 0L${rimPoint(slice.startDeg)}`).join('');
  // The sheen lies over the fills but under the dividers and lettering, which it therefore doesn't
  // tint. A lone slice gets no divider, as it would be a stray line from the centre to the rim.
  return (
    <div className="lucky-wheel__rotor">
      <svg viewBox={WHEEL_VIEW_BOX} aria-hidden="true">
        <radialGradient id={sheenId}>
          <Stops
            stops={[
              [0, '#000', shade * 0.8],
              [0.3, '#000', 0],
              [0.6, '#fff', highlight],
              [0.8, '#fff', 0],
              [1, '#000', shade],
            ]}
          />
        </radialGradient>
        {art.map(({ slice, color }) => (
          <path key={slice.index} d={wheelSlicePath(slice)} fill={color} />
        ))}
        <circle r={LUCKY_WHEEL_GEOMETRY.radius} fill={`url(#${sheenId})`} />
        {art.length > 1 &&
          dividerStrokes(theme, reducedEffects).map((paint) => (
            <path key={paint.strokeWidth} d={dividers} {...paint} />
          ))}
        {art.map((one) => (
          <SliceLettering key={one.slice.index} {...one} />
        ))}
      </svg>
    </div>
  );
}
