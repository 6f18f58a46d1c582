export type Point = readonly [x: number, y: number];

/** One-sided: it pushes bodies to the side that its normal points to. */
export interface JarWall {
  ax: number;
  ay: number;
  bx: number;
  by: number;
  nx: number;
  ny: number;
}

/** A line, or with `via` a cubic curve. An outline's first leg is its starting point. */
export interface Leg {
  to: Point;
  via?: readonly [Point, Point];
}

const CURVE_POINTS = 14;

const pairs = <T>(list: readonly T[]): [T, T][] =>
  list.flatMap((from, index) => list.slice(index + 1, index + 2).map((to): [T, T] => [from, to]));

/** A left half, followed by its mirror image walked backwards. */
export function mirror(left: readonly Leg[], centreX: number): Leg[] {
  const flip = ([x, y]: Point): Point => [2 * centreX - x, y];
  const right = pairs(left).map(
    ([from, { via }]): Leg => ({ to: flip(from.to), via: via && [flip(via[1]), flip(via[0])] }),
  );
  return [...left, ...right.reverse()];
}

function flatten(from: Point, { to, via }: Leg): Point[] {
  if (!via) return [to];
  return Array.from({ length: CURVE_POINTS }, (_, index) => {
    const t = (index + 1) / CURVE_POINTS;
    const u = 1 - t;
    const along = (axis: 0 | 1) =>
      u * u * u * from[axis] +
      3 * u * u * t * via[0][axis] +
      3 * u * t * t * via[1][axis] +
      t * t * t * to[axis];
    return [along(0), along(1)];
  });
}

export const toPoints = (legs: readonly Leg[]): Point[] =>
  legs.flatMap((leg, index) => flatten((legs[index - 1] ?? leg).to, leg));

/** SVG path data. */
export const toPath = (legs: readonly Leg[]): string =>
  legs
    .map(({ to, via }, index) =>
      via ? `C${[...via, to].flat().join(' ')}` : `${index ? 'L' : 'M'}${to.join(' ')}`,
    )
    .join(' ');

/** Walls between consecutive points, which push toward a point or away from it. */
export const facing = (points: readonly Point[], [x, y]: Point, away = false): JarWall[] =>
  pairs(points).map(([[ax, ay], [bx, by]]) => {
    const length = Math.hypot(bx - ax, by - ay) || 1;
    const nx = (by - ay) / length;
    const ny = (ax - bx) / length;
    const pointsAway = nx * (x - (ax + bx) / 2) + ny * (y - (ay + by) / 2) < 0;
    const sign = pointsAway === away ? 1 : -1;
    return { ax, ay, bx, by, nx: sign * nx, ny: sign * ny };
  });

/** Where on the wall, from 0 to 1, its nearest point lies. */
export function nearestOn({ ax, ay, bx, by }: JarWall, x: number, y: number): number {
  const ex = bx - ax;
  const ey = by - ay;
  return Math.max(0, Math.min(1, ((x - ax) * ex + (y - ay) * ey) / (ex * ex + ey * ey || 1)));
}

export function distanceTo(wall: JarWall, x: number, y: number): number {
  const t = nearestOn(wall, x, y);
  return Math.hypot(x - wall.ax - (wall.bx - wall.ax) * t, y - wall.ay - (wall.by - wall.ay) * t);
}

/** By the even-odd rule. */
export function inside(polygon: readonly Point[], x: number, y: number): boolean {
  let isInside = false;
  let last = polygon.at(-1);
  for (const point of polygon) {
    if (last && point[1] > y !== last[1] > y) {
      if (x < ((last[0] - point[0]) * (y - point[1])) / (last[1] - point[1]) + point[0]) isInside = !isInside;
    }
    last = point;
  }
  return isInside;
}
