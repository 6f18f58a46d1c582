import { clamp } from '#shared/limits.ts';
import { STAGE_H, STAGE_W } from './scene.ts';

const PIXEL_RATIO = { min: 0.5, max: 4 };

/** Canvas pixels to a stage pixel. */
export const ratioOf = ({ width }: HTMLCanvasElement): number => width / STAGE_W;

/** Gives a stage's canvas as many pixels as it covers on the screen. A change empties it. */
export function fitBackingStore(canvas: HTMLCanvasElement): void {
  const scale = canvas.getBoundingClientRect().width / STAGE_W || 1;
  const ratio = clamp(scale * (window.devicePixelRatio || 1), PIXEL_RATIO);
  if (Math.abs(ratio - ratioOf(canvas)) < 0.01) return;
  canvas.width = Math.round(STAGE_W * ratio);
  canvas.height = Math.round(STAGE_H * ratio);
}

/** Empties the canvas, and scales it to stage pixels. */
export function beginFrame(c: CanvasRenderingContext2D): void {
  const ratio = ratioOf(c.canvas);
  c.resetTransform();
  c.clearRect(0, 0, c.canvas.width, c.canvas.height);
  c.scale(ratio, ratio);
  c.imageSmoothingQuality = 'high';
}
