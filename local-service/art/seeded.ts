import { createHash } from 'node:crypto';
import type { Random } from '#shared/random.ts';
import { mulberry32 } from '#shared/random.ts';

/** The same numbers for the same text, from 0 up to, but not including, 1. */
export const seeded = (text: string): Random =>
  mulberry32(createHash('sha256').update(text).digest().readUInt32LE(0));

export type Color = readonly [hue: number, saturation: number, lightness: number];

export const hsl = ([hue, saturation, lightness]: Color): string =>
  `hsl(${Math.round(hue)} ${Math.round(saturation)}% ${Math.round(lightness)}%)`;

/** Light, middle and deep tone of one calm pair of neighbouring colours. */
export type Palette = readonly [light: Color, middle: Color, deep: Color];

/** From a hue towards its neighbours; a negative turn goes the other way round. */
export const paletteFrom = (hue: number, turn: number): Palette => [
  [(hue + 360) % 360, 68, 60],
  [(hue + turn + 360) % 360, 56, 41],
  [(hue + turn * 2 + 360) % 360, 48, 14],
];

export function paletteOf(seed: string): Palette {
  const random = seeded(seed);
  return paletteFrom(random() * 360, 18 + random() * 30);
}
