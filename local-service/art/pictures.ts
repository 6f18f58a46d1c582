/*
 * Writes complete SVG pictures whose colours and choices follow from a text, so the same arguments
 * give the same picture. `picture` stacks a gradient, a glow, one motif and a darker lower part; a
 * look can replace its colours, motif and size. Gifts and avatars are fixed 96 by 96 drawings that
 * take just the hues from the palette and set their own saturation and lightness.
 */
import { initialOf } from '#shared/text.ts';
import type { MotifName } from './motifs.ts';
import { MOTIFS } from './motifs.ts';
import { hsl, paletteFrom, paletteOf, seeded } from './seeded.ts';

const SIZES = { icon: [512, 512], poster: [800, 1000], banner: [1536, 600], news: [1280, 720] } as const;
export type PictureKind = keyof typeof SIZES;

export interface Look {
  hue: number;
  /**
   * Degrees from the light hue to the middle one, and again from the middle to the deep one.
   */
  turn: number;
  motif: MotifName;
  /** For art that doesn't have the usual size. */
  sizes?: Partial<Record<PictureKind, readonly [width: number, height: number]>>;
}

/**
 * One pass over the text, so the `&` of a replacement such as `&#60;` isn't replaced again.
 */
const escapeXml = (text: string) => text.replace(/[<>&"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/** A calm gradient with one large motif: the same for the same seed. */
export function picture(seed: string, kind: PictureKind, look?: Look): string {
  const [width, height] = look?.sizes?.[kind] ?? SIZES[kind];
  // Numbers are taken in a fixed order: the motif, the place of the glow, then whatever the motif
  // needs. `paletteOf` has a generator of its own and doesn't advance this one.
  const random = seeded(seed);
  const names = Object.keys(MOTIFS) as MotifName[];
  const palette = look ? paletteFrom(look.hue, look.turn) : paletteOf(seed);
  // A look's motif skips the random call, so the glow then gets the first number. Without one, 0.5
  // of seven names picks index 3.
  const motif = MOTIFS[look?.motif ?? names[Math.floor(random() * names.length)] ?? 'hills'];
  const [light, middle, deep] = palette.map(hsl);
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">
<defs>
<linearGradient id="sky" x1="0" y1="0" x2=".7" y2="1"><stop offset="0" stop-color="${light}"/><stop offset=".55" stop-color="${middle}"/><stop offset="1" stop-color="${deep}"/></linearGradient>
<radialGradient id="glow" cx="${0.15 + random() * 0.7}" cy=".12" r=".75"><stop offset="0" stop-color="#fff" stop-opacity=".34"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>
<linearGradient id="dusk" x1="0" y1="0" x2="0" y2="1"><stop offset=".55" stop-color="${deep}" stop-opacity="0"/><stop offset="1" stop-color="${deep}" stop-opacity=".75"/></linearGradient>
</defs>
<rect width="100%" height="100%" fill="url(#sky)"/>
<rect width="100%" height="100%" fill="url(#glow)"/>
${motif({ width, height, random, palette })}
<rect width="100%" height="100%" fill="url(#dusk)"/>
</svg>`;
}

/**
 * The shapes name no fill, so they inherit the gradient of the group around them. A stroke width
 * of 6 on a shape wins over the group's 2 and, with round joins, softens the corners.
 */
const GIFT_SHAPES = [
  '<circle cx="48" cy="48" r="34"/>',
  '<rect x="16" y="16" width="64" height="64" rx="20"/>',
  '<path d="M48 84C20 64 10 48 14 32 18 16 38 14 48 30 58 14 78 16 82 32 86 48 76 64 48 84Z"/>',
  '<path d="M48 10 60 36 88 40 67 59 73 87 48 73 23 87 29 59 8 40 36 36Z" stroke-linejoin="round" stroke-width="6"/>',
  '<path d="M48 10C64 30 78 44 78 58A30 30 0 0 1 18 58C18 44 32 30 48 10Z"/>',
  '<path d="M28 16H68L86 40 48 86 10 40Z" stroke-linejoin="round" stroke-width="6"/>',
];

export function giftPicture(seed: string): string {
  const random = seeded(seed);
  const [light, middle] = paletteOf(seed);
  const shape = GIFT_SHAPES[Math.floor(random() * GIFT_SHAPES.length)];
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96" width="96" height="96">
<defs><linearGradient id="fill" x1="0" y1="0" x2=".6" y2="1"><stop offset="0" stop-color="${hsl([light[0], 90, 72])}"/><stop offset="1" stop-color="${hsl([middle[0], 78, 48])}"/></linearGradient></defs>
<g fill="url(#fill)" stroke="url(#fill)" stroke-width="2">${shape}</g>
<ellipse cx="38" cy="34" rx="11" ry="7" fill="#fff" opacity=".45" transform="rotate(-28 38 34)"/>
</svg>`;
}

export function avatarPicture(name: string): string {
  // `avatarPng` uses the same prefix, so both kinds of avatar share their hues for a name.
  const [light, middle] = paletteOf(`avatar ${name}`);
  const initial = escapeXml(initialOf(name.replace(/^[^\p{L}\p{N}]+/u, '')));
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96" width="96" height="96">
<defs><linearGradient id="fill" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="${hsl([light[0], 60, 58])}"/><stop offset="1" stop-color="${hsl([middle[0], 55, 36])}"/></linearGradient></defs>
<rect width="96" height="96" fill="url(#fill)"/>
<text x="48" y="50" font-family="Inter, system-ui, sans-serif" font-size="44" font-weight="700" fill="#fff" text-anchor="middle" dominant-baseline="central">${initial}</text>
</svg>`;
}
