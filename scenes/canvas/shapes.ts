import { TURN } from './math.ts';

type Context = CanvasRenderingContext2D;
type Paint = string | CanvasGradient;

export interface Box {
  x: number;
  y: number;
  w: number;
  h: number;
}

export interface Placement {
  x: number;
  y: number;
  rotation?: number;
  scale?: number;
  /** Multiplies the current one. */
  opacity?: number;
}

/** Draws around a moved origin, and restores the context afterwards. */
export function placed(
  c: Context,
  { x, y, rotation = 0, scale = 1, opacity = 1 }: Placement,
  draw: () => void,
) {
  if (opacity <= 0) return;
  c.save();
  c.translate(x, y);
  c.rotate(rotation);
  c.scale(scale, scale);
  c.globalAlpha *= opacity;
  draw();
  c.restore();
}

/** Draws inside the current path only. */
export function clipped(c: Context, draw: () => void): void {
  c.save();
  c.clip();
  draw();
  c.restore();
}

/** Spreads colours from end to end; of three, the second lies at `middle`. */
export function withStops(gradient: CanvasGradient, colors: readonly string[], middle = 0.5): CanvasGradient {
  const offsets = colors.length === 3 ? [0, middle, 1] : [0, 1];
  for (const [index, color] of colors.entries()) gradient.addColorStop(offsets[index] ?? 1, color);
  return gradient;
}

export function circle(c: Context, x: number, y: number, r: number): void {
  c.beginPath();
  c.arc(x, y, r, 0, TURN);
}

export function roundRect(c: Context, { x, y, w, h }: Box, radius = h / 2): void {
  c.beginPath();
  c.roundRect(x, y, w, h, radius);
}

export function polygon(c: Context, corners: readonly (readonly [x: number, y: number])[]): void {
  c.beginPath();
  for (const [x, y] of corners) c.lineTo(x, y);
  c.closePath();
}

export function fill(c: Context, paint: Paint): void {
  c.fillStyle = paint;
  c.fill();
}

/** A solid line has round ends; `dash` is the length of a dash and of a gap. */
export function stroke(c: Context, paint: Paint, width: number, dash = 0): void {
  c.strokeStyle = paint;
  c.lineWidth = width;
  c.lineJoin = 'round';
  c.lineCap = dash ? 'butt' : 'round';
  c.setLineDash(dash ? [dash, dash] : []);
  c.stroke();
}

export function disc(c: Context, x: number, y: number, r: number, paint: Paint): void {
  circle(c, x, y, r);
  fill(c, paint);
}
