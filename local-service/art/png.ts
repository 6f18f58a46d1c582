/*
 * Makes PNG files from functions that give the colour of a point. `draw` asks such a function once
 * per pixel, packs the answers into rows and wraps them in chunks. The exported functions pick
 * colours and variations before drawing starts, so painting itself uses no random numbers. Cards
 * and ghosts describe shapes by signed distances and turn these into soft edges.
 */
import { crc32, deflateSync } from 'node:zlib';
import type { Color } from './seeded.ts';
import { paletteOf, seeded } from './seeded.ts';

type Pixel = readonly [red: number, green: number, blue: number, alpha: number];

function chunk(type: string, content: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), content]);
  const [length, check] = [Buffer.alloc(4), Buffer.alloc(4)];
  length.writeUInt32BE(content.length);
  // The checksum covers type and content, whereas the length counts the content alone.
  check.writeUInt32BE(crc32(body));
  return Buffer.concat([length, body, check]);
}

/** A square picture, drawn pixel by pixel; positions run from -1 to 1. */
function draw(size: number, paint: (x: number, y: number) => Pixel): Buffer {
  // Each row starts with a filter byte. `alloc` leaves it 0, which means unfiltered, hence the `+
  // 1` in the offsets below.
  const rows = Buffer.alloc(size * (size * 4 + 1));
  for (let row = 0; row < size; row++) {
    for (let column = 0; column < size; column++) {
      // Samples the middle of a pixel: at size 256 the first column is -0.996 and the last 0.996.
      // y grows downwards.
      const pixel = paint((column + 0.5) / (size / 2) - 1, (row + 0.5) / (size / 2) - 1);
      // Bytes wrap around beyond 255, so `paint` has to stay between 0 and 255.
      rows.set(pixel, row * (size * 4 + 1) + 1 + column * 4);
    }
  }
  const header = Buffer.alloc(13);
  header.writeUInt32BE(size, 0);
  header.writeUInt32BE(size, 4);
  // Eight bits per channel, colour with alpha, then the standard compression and filter methods
  // and no interlacing.
  header.set([8, 6, 0, 0, 0], 8);
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

function toRgb([hue, saturation, lightness]: Color): [number, number, number] {
  const part = (offset: number) => {
    // Hue 0, saturation 100 and lightness 50 give places 0, 8 and 4, and so 255, 0 and 0.
    const place = (offset + hue / 30) % 12;
    const reach = (saturation / 100) * Math.min(lightness / 100, 1 - lightness / 100);
    return (lightness / 100 - reach * Math.max(-1, Math.min(place - 3, 9 - place, 1))) * 255;
  };
  return [part(0), part(8), part(4)];
}

/**
 * The share is clamped, so callers may pass values outside 0 to 1.
 */
const mix = (a: number, b: number, share: number) => a + (b - a) * Math.min(1, Math.max(0, share));

/** How far a point lies outside a shape: below 0 is inside. */
const SHAPES: readonly ((x: number, y: number) => number)[] = [
  (x, y) => Math.hypot(x, y) - 0.56,
  (x, y) => Math.abs(x) + Math.abs(y) - 0.7,
  (x, y) => Math.abs(Math.hypot(x, y) - 0.44) - 0.15,
  (x, y) => Math.hypot(Math.max(Math.abs(x) - 0.32, 0), Math.max(Math.abs(y) - 0.32, 0)) - 0.2,
  (x, y) => Math.hypot(x, y) - 0.46 - 0.12 * Math.cos(5 * Math.atan2(y, x)),
  (x, y) => Math.max(Math.hypot(x, y) - 0.58, 0.46 - Math.hypot(x - 0.26, y + 0.14)),
];

const SIZE = 256;

/** A bright shape on a deep round ground: the card of one game event. */
export function cardPicture(seed: string): Buffer {
  const random = seeded(seed);
  const [light, middle, deep] = paletteOf(seed);
  const tones = { light: toRgb(light), middle: toRgb(middle), deep: toRgb(deep) };
  const shape = SHAPES[Math.floor(random() * SHAPES.length)] ?? Math.hypot;
  // The width of one pixel, as positions span 2.
  const edge = 2 / SIZE;
  return draw(SIZE, (x, y) => {
    // 0.5 on the outline, 1 from half a pixel inside, 0 from half a pixel outside.
    const inside = -shape(x, y) / edge + 0.5;
    const shine = (1 - y) / 2;
    const channel = (index: 0 | 1 | 2) => {
      const ground = mix(tones.deep[index], tones.middle[index], shine * 0.8);
      const figure = mix(tones.light[index], 255, shine * 0.35);
      return Math.round(mix(ground, figure, inside));
    };
    const alpha = Math.round(mix(0, 255, (0.96 - Math.hypot(x, y)) / edge + 0.5));
    return [channel(0), channel(1), channel(2), alpha];
  });
}

/** A plain disc in a viewer's colours. */
export function avatarPng(name: string): Buffer {
  const [light, middle] = paletteOf(`avatar ${name}`);
  const [from, to] = [toRgb(middle), toRgb(light)];
  return draw(96, (x, y) => {
    // 1 in the upper left corner, which is the light tone, and 0 in the lower right.
    const channel = (index: 0 | 1 | 2) => Math.round(mix(from[index], to[index], (2 - x - y) / 4));
    return [channel(0), channel(1), channel(2), 255];
  });
}

/** A pale face in the dark, for a good fright. */
export function ghostPicture(seed: string): Buffer {
  const random = seeded(seed);
  const [eyes, mouth, lean] = [0.1 + random() * 0.06, 0.14 + random() * 0.12, (random() - 0.5) * 0.3];
  return draw(512, (px, y) => {
    // Shifts each row in proportion to its height, which makes the figure lean.
    const x = px - lean * y;
    const hem = 0.72 + 0.07 * Math.cos(x * 14);
    // A round head above, straight sides and a wavy hem below. Both formulas give the same sides
    // at y = -0.1, so no step shows.
    const body = y < -0.1 ? Math.hypot(x, y + 0.1) - 0.62 : Math.max(Math.abs(x) - 0.62, y - hem);
    const holes = Math.min(
      Math.hypot(Math.abs(x) - 0.24, (y + 0.18) * 0.7) - eyes,
      Math.hypot(x * 1.2, (y - 0.24) * 0.7) - mouth,
    );
    // Eyes and mouth keep 6% of the opacity. The factor 40 spreads an edge over 0.025.
    const alpha = mix(0, 255, -body * 40) * mix(0.06, 1, holes * 40);
    const tone = Math.round(mix(150, 250, 0.9 - Math.abs(x) - y * 0.3));
    return [tone, tone, Math.min(255, tone + 12), Math.round(alpha)];
  });
}
