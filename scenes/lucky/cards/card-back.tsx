/*
 * Draws the back of a card as one SVG: a themed pattern, a double frame, four corner glyphs and a
 * central disc with the emblem. The theme picks the pattern and the trim colours, and a neon
 * finish adds wide, faint strokes under the sharp ones. Everything is placed from the height, so
 * tall and square cards share the same code.
 */
import { sequence } from '#shared/lucky/plan/math.ts';
import { GlyphAt } from '../parts/glyph-at.tsx';
import type { LuckyTheme } from '../themes.ts';

// The back is drawn 100 units wide.

function sunburstPath(cy: number): string {
  // A point on a circle of radius 110, which lies beyond the corners of the tallest back: they are
  // about 86 from the centre.
  const edge = (sector: number) => {
    const angle = (sector * Math.PI) / 16;
    return `${(50 + 110 * Math.cos(angle)).toFixed(2)} ${(cy + 110 * Math.sin(angle)).toFixed(2)}`;
  };
  // The circle has 32 sectors of 11.25 degrees. Ray 0 fills sector 0 to 1, ray 1 sector 2 to 3,
  // and the odd ones stay empty, so rays and gaps are equally wide.
  return sequence(16, (ray) => `M50 ${cy}L${edge(2 * ray)}L${edge(2 * ray + 1)}Z`).join('');
}

/**
 * Lines stand 8 apart from 2 on, so the 13 upright ones end at 98. A height of 140 gives 18 level
 * lines, the last at 138.
 */
const gridPath = (height: number) =>
  [
    ...sequence(13, (line) => `M${2 + 8 * line} 0V${height}`),
    ...sequence(Math.ceil(height / 8), (line) => `M0 ${2 + 8 * line}H100`),
  ].join('');

/**
 * From 14 to 86, which just about reaches the corners of a tall back.
 */
const FROST_RADII = sequence(9, (ring) => 14 + 9 * ring);

/**
 * The grid and the rings have no fill of their own and inherit "none" from the svg. Any pattern
 * other than the two named ones is drawn as rings.
 */
function Pattern({ cardBack: { pattern, ink }, height }: Pick<LuckyTheme, 'cardBack'> & { height: number }) {
  if (pattern === 'sunburst') return <path d={sunburstPath(height / 2)} fill={ink} opacity={0.9} />;
  if (pattern === 'grid') return <path d={gridPath(height)} stroke={ink} strokeWidth={0.9} />;
  return FROST_RADII.map((r) => (
    <circle key={r} cx={50} cy={height / 2} r={r} stroke={ink} strokeWidth={1.4} />
  ));
}

/**
 * Only neon gives the ring a colour other than the frame's. Chrome takes its shadow tone for both,
 * other finishes their base.
 */
function backTrim({ finish, emblem, win }: LuckyTheme) {
  if (finish.kind === 'neon') return { frame: finish.base, ring: win, glyph: emblem.ink };
  const metal = finish.kind === 'chrome' ? finish.shadow : finish.base;
  return { frame: metal, ring: metal, glyph: emblem.pip };
}

export function CardBack({ theme, square }: { theme: LuckyTheme; square?: boolean }) {
  const height = square ? 100 : 140;
  const { glyph, pip, disc } = theme.emblem;
  const trim = backTrim(theme);
  const isNeon = theme.finish.kind === 'neon';
  // Shared by the sharp frame and its neon glow, so that they stay aligned. The margin is 7 on all
  // sides: 86 wide, and 126 high on a tall card.
  const frame = { x: 7, y: 7, width: 86, height: height - 14, rx: 7, stroke: trim.frame };
  const centre = { cx: 50, cy: height / 2 };
  return (
    <div className="lucky-back lucky-framed">
      <svg viewBox={`0 0 100 ${height}`} preserveAspectRatio="xMidYMid slice" fill="none" aria-hidden="true">
        <Pattern cardBack={theme.cardBack} height={height} />
        {isNeon && <rect {...frame} opacity={0.28} strokeWidth={4} />}
        <rect {...frame} opacity={0.8} strokeWidth={1.3} />
        <rect
          x={10.5}
          y={10.5}
          width={79}
          height={height - 21}
          rx={4.5}
          stroke={pip}
          opacity={0.35}
          strokeWidth={0.7}
        />
        {[16, 84].flatMap((x) =>
          [16, height - 16].map((y) => (
            <GlyphAt key={`${x} ${y}`} glyph={glyph} x={x} y={y} size={7} fill={pip} opacity={0.7} />
          )),
        )}
        <circle {...centre} r={17} fill={disc[1]} />
        {isNeon && <circle {...centre} r={17} stroke={trim.ring} opacity={0.3} strokeWidth={5} />}
        <circle {...centre} r={17} stroke={trim.ring} strokeWidth={1.6} />
        <circle
          {...centre}
          r={13.5}
          stroke={pip}
          opacity={0.45}
          strokeWidth={0.7}
          strokeDasharray="1.2 1.8"
        />
        <GlyphAt glyph={glyph} x={50} y={height / 2} size={17} fill={trim.glyph} />
      </svg>
    </div>
  );
}
