const COLUMNS = 2;

/**
 * How many of `count` voices show in a grid of two columns; when some are left out, the last cell says so. The current
 * voice, if it is among them, comes first and takes a whole row where another row is left.
 */
export function fitMixTiles(
  count: number,
  hasCurrent: boolean,
  rows: number,
): { shown: number; isWide: boolean } {
  const isWide = hasCurrent && rows > 1;
  const room = rows * COLUMNS - Number(isWide);
  return { shown: count <= room ? count : room - 1, isWide };
}
