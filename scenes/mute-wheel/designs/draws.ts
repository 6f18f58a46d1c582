import type { MuteWheelSpin } from '#shared/mute-wheel/frame.ts';
import type { Random } from '#shared/random.ts';
import { mulberry32 } from '#shared/random.ts';

export const TRACK_LENGTH = 40;
/** The cell of a strip that holds the winner. */
export const WIN_AT = TRACK_LENGTH - 5;

const GOLDEN_PRIME = 2_654_435_761;
const MAX_REDRAWS = 20;

/** Each use takes its own salt, so that its draws never shift another's. */
export const seeded = ({ seed }: MuteWheelSpin, salt: number): Random =>
  mulberry32((seed ^ Math.imul(salt + 1, GOLDEN_PRIME)) >>> 0);

export const stepAt = (path: readonly number[], progress: number): number =>
  path[Math.floor(progress * (path.length - 1))] ?? 0;

/** The segment of each cell of a strip. No drawn cell repeats the one before it. */
export function buildMuteTrack({ segments: { length }, winner, seed }: MuteWheelSpin): number[] {
  const random = mulberry32(seed);
  const track: number[] = [];
  const draw = () => {
    const index = Math.floor(random() * length);
    return index === track.at(-1) ? (index + 1) % length : index;
  };
  while (track.length < TRACK_LENGTH) track.push(track.length === WIN_AT ? winner : draw());
  return track;
}

/** A walk over `count` cells that ends on `end`. It never stays on a cell, and avoids going straight back. */
export function hopPath(random: Random, count: number, end: number, steps: number): number[] {
  const path = [end];
  const draw = () => Math.floor(random() * count);
  while (path.length <= steps) {
    const [next, afterNext] = path;
    const isDull = (cell: number) => cell === next || (count > 2 && cell === afterNext);
    let cell = draw();
    for (let redraws = 0; count > 1 && redraws < MAX_REDRAWS && isDull(cell); redraws++) cell = draw();
    path.unshift(cell === next ? (cell + 1) % count : cell);
  }
  return path;
}
