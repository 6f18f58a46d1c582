/** Part of the window, in pixels leftwards and upwards from the corner in which toasts begin. */
export interface Area {
  right: number;
  bottom: number;
  width: number;
  height: number;
}

export interface Obstacle extends Area {
  /** How bad it is to cover a pixel of it. */
  weight: number;
}

function covered(a: Area, b: Area): number {
  const width = Math.min(a.right + a.width, b.right + b.width) - Math.max(a.right, b.right);
  const height = Math.min(a.bottom + a.height, b.bottom + b.height) - Math.max(a.bottom, b.bottom);
  return Math.max(0, width) * Math.max(0, height);
}

export const isFree = (area: Area, obstacles: readonly Obstacle[]): boolean =>
  obstacles.every((obstacle) => !covered(area, obstacle));

/** For the whole of a control, of whatever size: a small one is lost sooner than a large one. */
export const CONTROL_WEIGHT = 1e4;
/** A toast is looked for in the corner: each such step away from there is as bad as covering a control. */
const STEP_PX = 400;

/** Where a toast covers least, near the corner. */
export function findPlace(
  { width, height }: Pick<Area, 'width' | 'height'>,
  room: Pick<Area, 'width' | 'height'>,
  obstacles: readonly Obstacle[],
): Area {
  const columns = [0, ...obstacles.map((beside) => beside.right + beside.width)];
  const rows = [0, ...obstacles.map((below) => below.bottom + below.height)];
  let best: Area = { right: 0, bottom: 0, width, height };
  let least = Number.POSITIVE_INFINITY;
  for (const right of columns) {
    for (const bottom of rows) {
      if (right < 0 || bottom < 0 || right + width > room.width || bottom + height > room.height) continue;
      const place = { right, bottom, width, height };
      const harm = obstacles.reduce(
        (sum, obstacle) => sum + obstacle.weight * covered(place, obstacle),
        (CONTROL_WEIGHT * (right + bottom)) / STEP_PX,
      );
      if (harm >= least) continue;
      best = place;
      least = harm;
    }
  }
  return best;
}
