import type { Random } from '#shared/random.ts';

export const TURN = 2 * Math.PI;

export const between = (from: number, to: number, random: Random = Math.random): number =>
  from + random() * (to - from);

export const clamp01 = (value: number): number => Math.max(0, Math.min(1, value));

/** The entry at `index`, counting round and round. */
export const cycle = <T>(list: readonly [T, ...T[]], index: number): T =>
  list[index % list.length] ?? list[0];

export const pick = <T>(list: readonly [T, ...T[]]): T => cycle(list, Math.floor(between(0, list.length)));

/** From 0 to 1, overshooting by a tenth on the way. */
export const easeOutBack = (t: number): number => 1 + 2.70158 * (t - 1) ** 3 + 1.70158 * (t - 1) ** 2;
