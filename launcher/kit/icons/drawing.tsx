import type { ReactNode, SVGAttributes } from 'react';

/** On a grid of 24: path data, a circle (x, y, radius) or a box (x, y, width, height, corner radius). */
export type Shape =
  | string
  | readonly [x: number, y: number, radius: number]
  | readonly [x: number, y: number, width: number, height: number, corner: number]
  | { path: string; strokeWidth?: number; className?: string };
export type Drawing = string | readonly Shape[];
export type Drawings = Readonly<Record<string, Drawing>>;

function drawShape(shape: Shape): ReactNode {
  if (typeof shape === 'string') return <path key={shape} d={shape} />;
  if ('path' in shape) {
    const { path, ...look } = shape;
    return <path key={path} d={path} {...look} />;
  }
  const key = shape.join();
  if (shape.length === 3) return <circle key={key} cx={shape[0]} cy={shape[1]} r={shape[2]} />;
  const [x, y, width, height, corner] = shape;
  return <rect key={key} x={x} y={y} width={width} height={height} rx={corner} />;
}

const OUTLINE = {
  fill: 'none',
  stroke: 'currentColor',
  strokeWidth: 1.75,
  strokeLinecap: 'round',
  strokeLinejoin: 'round',
} as const;
const FILLED = { fill: 'currentColor' } as const;

interface GlyphProps extends SVGAttributes<SVGSVGElement> {
  drawing: Drawing | undefined;
  filled?: boolean;
  size?: number;
}

/** Decorative: the text beside it carries the meaning. Without a drawing it still takes up its space. */
export function Glyph({ drawing = [], filled, size, ...rest }: GlyphProps) {
  const shapes = typeof drawing === 'string' ? [drawing] : drawing;
  return (
    <svg
      viewBox="0 0 24 24"
      width={size}
      height={size}
      aria-hidden="true"
      focusable="false"
      {...(filled ? FILLED : OUTLINE)}
      {...rest}
    >
      {shapes.map(drawShape)}
    </svg>
  );
}

/** Own properties only: "constructor" is a legal name. */
export const drawingOf = (drawings: Drawings, name: string): Drawing | undefined =>
  Object.hasOwn(drawings, name) ? drawings[name] : undefined;

/** A page's own icon component: `iconSet({ add: shapes.plus })`. The names in `solid` are drawn filled. */
export function iconSet<Name extends string>(
  drawings: Readonly<Record<Name, Drawing>>,
  solid: readonly NoInfer<Name>[] = [],
) {
  // biome-ignore lint/correctness/noComponentHookFactories: sets are made once, at module level
  return function Icon({ name, size = 18, className }: { name: Name; size?: number; className?: string }) {
    return (
      <Glyph
        drawing={drawingOf(drawings, name)}
        filled={solid.includes(name)}
        size={size}
        className={className}
      />
    );
  };
}
