import { createHash } from 'node:crypto';

/** The same numbers for the same text, from 0 up to, but not including, 1. */
export function seeded(text: string): () => number {
  let state = createHash('sha256').update(text).digest().readUInt32LE(0);
  return () => {
    state = (state + 0x6d2b79f5) >>> 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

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
