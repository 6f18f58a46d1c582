/*
 * Draws the pointer that stands above the wheel, and builds the keyframes that make it flick as
 * slice edges pass. The two meet outside this module: WheelPointer renders a still drawing, and
 * pointerFlickFrames needs just the times of the flicks, in ascending order.
 */
import { useId } from 'react';
import { LUCKY_WHEEL_GEOMETRY } from '#shared/lucky/geometry.ts';
import { clamp01 } from '#shared/lucky/plan/math.ts';
import { mixHex } from '../colors.ts';
import type { LuckyFrame } from '../motion/frames.ts';
import { rotate } from '../motion/frames.ts';
import type { LuckyTheme } from '../themes.ts';
import { Stops } from './gradient-stops.tsx';

const WIDTH = 128;
/**
 * The outline is symmetric about x = 64, half of WIDTH, so the tip lies on the wheel's centre line
 * once the box is moved left by WIDTH / 2.
 */
const BODY =
  'M24 4H104A12 12 0 0 1 116 16Q116 26 109 32L70 60Q64 65 58 60L19 32Q12 26 12 16A12 12 0 0 1 24 4Z';

/** The slower the wheel, the further each edge pushes the pointer; it is back before the next one. */
export const pointerFlickFrames = (flicksMs: readonly number[]): LuckyFrame[] =>
  flicksMs.flatMap((at, index) => {
    // The last flick has no successor and counts as having 400ms. The floor of 30 keeps the three
    // frames apart when edges come very close together.
    const gap = Math.max(30, (flicksMs[index + 1] ?? at + 400) - at);
    // The kick grows from 6 degrees at gaps up to 67ms to 14 degrees from 227ms on; a gap of 147ms
    // gives 10.
    const kick = 6 + 8 * clamp01((gap - 67) / 160);
    // Rest, push, rest: with a gap of 100ms the push peaks after 35ms and ends at 100ms, while
    // with 400ms it peaks after 45ms and ends at 260ms.
    return [
      { at, transform: rotate(0), easing: 'cubic-bezier(0.2, 0.8, 0.3, 1)' },
      { at: at + Math.min(45, 0.35 * gap), transform: rotate(-kick), easing: 'cubic-bezier(0.4, 0, 0.3, 1)' },
      { at: at + Math.min(gap, 260), transform: rotate(0) },
    ];
  });

const Shading = ({ color, middle }: { color: string; middle: number }) => (
  <Stops
    stops={[
      [0, mixHex(color, '#ffffff', 0.55)],
      [middle, color],
      [1, mixHex(color, '#000000', 0.38)],
    ]}
  />
);

export function WheelPointer({ theme, accent }: { theme: LuckyTheme; accent: string | null }) {
  const id = useId();
  const { finish, wheel, win } = theme;
  // A gem in the pointer's own colour wouldn't show.
  const gem = wheel.pointer === win ? (accent ?? theme.accent) : win;
  return (
    <div className="lucky-pointer" style={{ left: LUCKY_WHEEL_GEOMETRY.centerX - WIDTH / 2 }}>
      <svg width={WIDTH} height={76} strokeLinejoin="round" strokeLinecap="round" aria-hidden="true">
        <linearGradient id={`${id}body`} x2={0} y2={1}>
          <Shading color={wheel.pointer} middle={0.45} />
        </linearGradient>
        <radialGradient id={`${id}gem`} cx={0.38} cy={0.32} r={0.7}>
          <Shading color={gem} middle={0.55} />
        </radialGradient>
        <path d={BODY} transform="translate(0 5)" opacity={0.4} />
        {finish.kind === 'neon' && (
          <path d={BODY} fill="none" stroke={finish.base} opacity={0.35} strokeWidth={10} />
        )}
        <path d={BODY} fill={`url(#${id}body)`} stroke={finish.ink} strokeOpacity={0.9} strokeWidth={4} />
        <path d="M26 10H102" stroke="#fff" opacity={0.55} strokeWidth={2.5} />
        <circle cx={64} cy={23} r={12} fill={`url(#${id}gem)`} stroke={finish.ink} strokeWidth={2.5} />
        <circle cx={60} cy={19} r={3.5} fill="#fff" opacity={0.8} />
      </svg>
    </div>
  );
}
