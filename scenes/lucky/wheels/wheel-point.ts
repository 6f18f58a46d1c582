import { toRadians } from '#shared/lucky/plan/math.ts';
import type { Point } from '../parts/placement.ts';

/** Angles run clockwise from the top. */
export const wheelPoint = (angleDeg: number, radius: number, centre: Point = { x: 0, y: 0 }): Point => ({
  x: centre.x + radius * Math.sin(toRadians(angleDeg)),
  y: centre.y - radius * Math.cos(toRadians(angleDeg)),
});
