/*
 * Draws the large shapes of a picture as strings of SVG elements, without an enclosing svg tag.
 * The drawings share one canvas type, which brings the pixel size, a random source and a palette
 * read by position: 0 light, 1 middle, 2 deep. Positions are mostly shares of the width and
 * height, so a drawing fits wide and tall pictures alike. Some drawings take numbers from the
 * random source, so the count and order of those calls decide what a seed looks like. The table at
 * the end collects the drawings by name.
 */
import type { Palette } from './seeded.ts';
import { hsl } from './seeded.ts';

export interface Canvas {
  width: number;
  height: number;
  random(): number;
  palette: Palette;
}
export type Motif = (canvas: Canvas) => string;

/**
 * Rounds to whole pixels: the pair 12.4 and 7.6 becomes "12,8".
 */
const points = (list: readonly (readonly [number, number])[]) =>
  list.map(([x, y]) => `${Math.round(x)},${Math.round(y)}`).join(' ');

/** A soft ridge from edge to edge. */
function ridge({ width, height, random }: Canvas, top: number, swing: number): string {
  const steps = 5;
  // Five curves need six heights. With top 0.52 and swing 0.16 they lie between 0.44 and 0.60 of
  // the height.
  const heights = Array.from({ length: steps + 1 }, () => height * (top + (random() - 0.5) * swing));
  const step = width / steps;
  const curves = heights.slice(1).map((y, index) => {
    const x = (index + 1) * step;
    // Both control points keep the height of their own end, so the line is level at every joint
    // and has no kinks. `heights[index]` is the previous height, because `slice(1)` moved the list
    // by one.
    return `C ${x - step * 0.55} ${heights[index]} ${x - step * 0.45} ${y} ${x} ${y}`;
  });
  return `M 0 ${heights[0]} ${curves.join(' ')} V ${height} H 0 Z`;
}

const hills: Motif = (canvas) =>
  [0.52, 0.66, 0.82]
    .map((top, index) => {
      const [hue, saturation, lightness] = canvas.palette[index === 0 ? 1 : 2];
      // Lightness changes by +6 on the middle tone, then by +2 and -4 on the deep one. From 41 and
      // 14 that makes 47, 16 and 10: darker towards the front.
      const tone = hsl([hue, saturation, lightness + (index === 0 ? 6 : 8 - index * 6)]);
      return `<path d="${ridge(canvas, top, 0.16)}" fill="${tone}" opacity="${0.75 + index * 0.1}"/>`;
    })
    .join('');

/** Islands that float: a flat top and a rocky underside. */
const islands: Motif = ({ width, height, random, palette }) => {
  const size = Math.min(width, height);
  return [
    [0.3, 0.6, 0.3],
    [0.72, 0.42, 0.2],
    [0.62, 0.78, 0.13],
  ]
    .map(([x = 0, y = 0, radius = 0]) => {
      const [cx, cy, r] = [width * x, height * y, size * radius];
      const depth = r * (0.8 + random() * 0.3);
      const rock = points([
        [cx - r, cy],
        [cx - r * 0.45, cy + depth * 0.62],
        [cx + r * 0.08, cy + depth],
        [cx + r * 0.52, cy + depth * 0.5],
        [cx + r, cy],
      ]);
      // The ellipse comes second, so that it covers the straight upper edge of the rock.
      return `<polygon points="${rock}" fill="${hsl(palette[2])}" opacity=".8"/>
<ellipse cx="${cx}" cy="${cy}" rx="${r}" ry="${r * 0.17}" fill="${hsl(palette[0])}"/>`;
    })
    .join('');
};

const rings: Motif = ({ width, height, palette }) => {
  const size = Math.min(width, height);
  return [0.62, 0.47, 0.33, 0.2]
    .map(
      (radius, index) =>
        `<circle cx="${width * 0.64}" cy="${height * 0.46}" r="${size * radius}" fill="${hsl(palette[0])}" opacity="${0.1 + index * 0.09}"/>`,
    )
    .join('');
};

const towers: Motif = ({ width, height, random, palette }) => {
  // Wide pictures get more towers: 1536 by 600 gives 18, 800 by 1000 gives 6, and 5 is the least.
  const count = Math.max(5, Math.round((width / height) * 7));
  const step = width / count;
  return Array.from({ length: count }, (_, index) => {
    const top = height * (0.3 + random() * 0.45);
    return `<rect x="${index * step + step * 0.1}" y="${top}" width="${step * 0.8}" height="${height}" rx="${step * 0.12}" fill="${hsl(palette[index % 2 ? 2 : 1])}" opacity=".75"/>`;
  }).join('');
};

const waves: Motif = ({ width, height, palette }) =>
  [0.44, 0.56, 0.68, 0.8]
    .map((top, index) => {
      const length = width / (2 + index * 0.5);
      const swing = height * 0.045;
      // `t` mirrors the control point of `q`, so each crest is followed by an equal trough.
      const crests = Array.from(
        { length: 5 },
        () => `q ${length / 4} ${-swing * 2} ${length / 2} 0 t ${length / 2} 0`,
      );
      // Rows start further left one by one. Five waves still pass the right edge: in the last row
      // they end at about 1.17 widths.
      const d = `M ${-index * length * 0.3} ${height * top} ${crests.join(' ')} V ${height} H 0 Z`;
      return `<path d="${d}" fill="${hsl(palette[index < 2 ? 1 : 2])}" opacity="${0.35 + index * 0.15}"/>`;
    })
    .join('');

/** Cubes seen from above, in a loose heap. */
const blocks: Motif = ({ width, height, palette }) => {
  const size = Math.min(width, height) * 0.2;
  const cube = (x: number, y: number) => {
    const [cx, cy] = [width * 0.5 + x * size, height * 0.5 + y * size];
    // Vertical steps are half as long as horizontal ones, which makes the top face a diamond twice
    // as wide as high.
    const half = size * 0.5;
    const side = (list: [number, number][], tone: string) =>
      `<polygon points="${points(list.map(([a, b]) => [cx + a * size, cy + b * half]))}" fill="${tone}"/>`;
    return [
      side(
        [
          [0, -1],
          [1, 0],
          [0, 1],
          [-1, 0],
        ],
        hsl(palette[0]),
      ),
      side(
        [
          [-1, 0],
          [0, 1],
          [0, 3],
          [-1, 2],
        ],
        hsl(palette[1]),
      ),
      side(
        [
          [1, 0],
          [0, 1],
          [0, 3],
          [1, 2],
        ],
        hsl(palette[2]),
      ),
    ].join('');
  };
  // From back to front, as later cubes paint over earlier ones.
  return [cube(0, -0.9), cube(-1, -0.4), cube(1, -0.4), cube(0, 0.1)].join('');
};

const orb: Motif = ({ width, height, palette }) => {
  const r = Math.min(width, height) * 0.28;
  const [x, y] = [width * 0.5, height * 0.46];
  return `<ellipse cx="${x}" cy="${y + r * 1.35}" rx="${r * 0.9}" ry="${r * 0.13}" fill="${hsl(palette[2])}" opacity=".6"/>
<circle cx="${x}" cy="${y}" r="${r}" fill="${hsl(palette[1])}"/>
<circle cx="${x - r * 0.14}" cy="${y - r * 0.14}" r="${r * 0.82}" fill="${hsl(palette[0])}" opacity=".55"/>
<circle cx="${x - r * 0.3}" cy="${y - r * 0.32}" r="${r * 0.34}" fill="#fff" opacity=".5"/>`;
};

/**
 * `satisfies` checks the drawings but keeps the exact keys for `MotifName`. `picture` picks by
 * position in this table, so a new or moved entry gives existing seeds another motif.
 */
export const MOTIFS = { hills, islands, rings, towers, waves, blocks, orb } satisfies Record<string, Motif>;
export type MotifName = keyof typeof MOTIFS;
