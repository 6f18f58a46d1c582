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

/**
 * Where a toast covers least: the lowest such place in the corner's column, else beside the toasts that are there.
 */
export function findPlace(
  { width, height }: Pick<Area, 'width' | 'height'>,
  room: Pick<Area, 'width' | 'height'>,
  toasts: readonly Obstacle[],
  others: readonly Obstacle[],
): Area {
  const obstacles = [...toasts, ...others];
  const columns = [0, ...toasts.map((toast) => toast.right + toast.width)];
  const rows = [0, ...obstacles.map((below) => below.bottom + below.height).toSorted((a, b) => a - b)];
  let best: Area = { right: 0, bottom: 0, width, height };
  let least = Number.POSITIVE_INFINITY;
  for (const right of columns) {
    for (const bottom of rows) {
      if (bottom < 0 || right + width > room.width || bottom + height > room.height) continue;
      const place = { right, bottom, width, height };
      const harm = obstacles.reduce((sum, obstacle) => sum + obstacle.weight * covered(place, obstacle), 0);
      if (harm >= least) continue;
      best = place;
      least = harm;
    }
  }
  return best;
}
