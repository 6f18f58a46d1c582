import type { MuteWheelSpin } from '#shared/mute-wheel/frame.ts';
import type { Random } from '#shared/random.ts';
import { seeded } from './draws.ts';

export interface WheelGeometry {
  count: number;
  /** In degrees, like `final`. */
  slice: number;
  /** The slice that the wheel stops on: one of the winner's copies. */
  visualWinner: number;
  final: number;
}

const FULL_TURNS = 5;

const winnerCopy = ({ winner, segments }: MuteWheelSpin, copies: number, random: Random) =>
  winner + segments.length * Math.floor(random() * copies);

function turnToWinner(spin: MuteWheelSpin, copies: number, random: Random): WheelGeometry {
  const count = spin.segments.length * copies;
  const slice = 360 / count;
  const visualWinner = winnerCopy(spin, copies, random);
  // Off the middle, but never near a border.
  const offset = (random() - 0.5) * slice * 0.6;
  return {
    count,
    slice,
    visualWinner,
    final: (FULL_TURNS + 1) * 360 - (visualWinner + 0.5) * slice + offset,
  };
}

export const wheelGeometry = (spin: MuteWheelSpin): WheelGeometry =>
  turnToWinner(spin, spin.segments.length <= 3 ? 2 : 1, seeded(spin, 1));

export function ptGeometry(spin: MuteWheelSpin): WheelGeometry {
  const copies = Math.min(3, Math.floor(12 / spin.segments.length));
  return turnToWinner(spin, copies, seeded(spin, 2));
}

export const slicesPassed = ({ final, slice }: WheelGeometry): number => Math.round(final / slice);

/** Three laps from `start`, then on to the winner. */
export function orbitGeometry(spin: MuteWheelSpin) {
  const copies = spin.segments.length < 5 ? 2 : 1;
  const count = spin.segments.length * copies;
  const random = seeded(spin, 4);
  const start = Math.floor(random() * count);
  return { count, start, steps: 3 * count + ((winnerCopy(spin, copies, random) - start + count) % count) };
}
