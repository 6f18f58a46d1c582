/*
 * Draws coins, gifts, hearts, avatars, crowns and a progress bar for canvas scenes. Figures that
 * take a Placement are drawn around the origin inside placed(), so that a caller can move, turn,
 * scale or fade them as one. Pictures are asked for again at each draw, so a coin or an initial
 * gives way to the picture as soon as it has loaded.
 */
import type { OverlayViewer } from '#shared/stream-overlays/clean.ts';
import { initialOf } from '#shared/text.ts';
import { hexAlpha, shade } from '../common/hex-color.ts';
import { cycle } from './math.ts';
import { picture } from './pictures.ts';
import type { Box, Placement } from './shapes.ts';
import { circle, clipped, disc, fill, placed, polygon, roundRect, stroke, withStops } from './shapes.ts';
import { setFont } from './text.ts';

type Context = CanvasRenderingContext2D;

const AVATAR_COLORS = [
  '#ff4f8b',
  '#4f8bff',
  '#a35bff',
  '#2fd196',
  '#ff8a3b',
  '#3bc0ff',
  '#ffb02e',
  '#7bd13b',
] as const;
/** From the middle, in even steps. A plain yellow would be green over a blue sky, and olive at night. */
const GLOW = [
  ['#ffe2b0', 1],
  ['#ffd99a', 0.84],
  ['#ffd085', 0.5],
  ['#ffc770', 0.16],
  ['#ffbe5a', 0],
] as const;

/**
 * Hashes the code points, so a name keeps its colour. `>>> 0` holds the hash in 32 unsigned bits
 * at each step, which keeps the index from going negative. "Al" gives 65 * 31 + 108 = 2123, and
 * 2123 % 8 = 3 picks the fourth colour; an empty name gets the first.
 */
export const colorOf = (name: string): string =>
  cycle(
    AVATAR_COLORS,
    [...name].reduce((hash, point) => (hash * 31 + (point.codePointAt(0) ?? 0)) >>> 0, 0),
  );

/** Around the origin. It fades to clear gold, since clear black would leave a grey rim on a bright picture. */
export function glow(c: Context, r: number, strength: number): void {
  const gradient = c.createRadialGradient(0, 0, 0, 0, 0, r);
  for (const [step, [color, share]] of GLOW.entries()) {
    gradient.addColorStop(step / (GLOW.length - 1), hexAlpha(color, share * strength));
  }
  disc(c, 0, 0, r, gradient);
}

export function drawCoin(c: Context, x: number, y: number, r: number): void {
  // The small inner circle lies up and to the left but still within the outer one; otherwise the
  // gradient would leave part of the disc unpainted.
  const gradient = c.createRadialGradient(x - 0.35 * r, y - 0.35 * r, 0.1 * r, x, y, r);
  disc(c, x, y, r, withStops(gradient, ['#fff3b0', '#f5b81c', '#c98a0e'], 0.55));
}

/** A coin stands in while there is no picture. */
export function drawGift(c: Context, address: string | null, size: number, at: Placement): void {
  const image = picture(address);
  placed(c, at, () => {
    if (image) c.drawImage(image, -size / 2, -size / 2, size, size);
    else drawCoin(c, 0, 0, 0.36 * size);
  });
}

export function drawHeart(c: Context, s: number, color: string, at: Placement): void {
  placed(c, at, () => {
    c.beginPath();
    c.moveTo(0, 0.35 * s);
    c.bezierCurveTo(-s, -0.3 * s, -0.45 * s, -s, 0, -0.45 * s);
    c.bezierCurveTo(0.45 * s, -s, s, -0.3 * s, 0, 0.35 * s);
    fill(c, color);
  });
}

/**
 * Fills the path that is current, so the caller must have traced the circle just before.
 */
function drawInitial(c: Context, name: string, r: number): void {
  const color = colorOf(name);
  fill(c, withStops(c.createLinearGradient(0, -r, 0, r), [color, shade(color, -0.45)]));
  setFont(c, `800 ${Math.round(0.95 * r)}px`);
  c.fillStyle = '#fff';
  c.textAlign = 'center';
  c.textBaseline = 'middle';
  c.fillText(initialOf(name), 0, 0.05 * r);
}

export function drawAvatar(c: Context, viewer: OverlayViewer, r: number, at: Placement, ring = false): void {
  const image = picture(viewer.avatar);
  placed(c, at, () => {
    if (ring) {
      const gold = withStops(c.createLinearGradient(-r, -r, r, r), ['#ffe08a', '#c88a1c', '#ffe08a']);
      // At least 3 wide, so that small avatars keep a visible ring; at a radius of 80 it is 7.2.
      // It comes first, as the avatar covers its middle.
      disc(c, 0, 0, r + Math.max(3, 0.09 * r), gold);
    }
    circle(c, 0, 0, r);
    if (image) clipped(c, () => c.drawImage(image, -r, -r, 2 * r, 2 * r));
    else drawInitial(c, viewer.name, r);
  });
}

export function drawCrown(c: Context, w: number, at: Placement): void {
  const h = 0.62 * w;
  const left = [-w / 2, -0.1 * h] as const;
  const peak = [0, -h / 2] as const;
  const right = [w / 2, -0.1 * h] as const;
  placed(c, at, () => {
    glow(c, 0.9 * w, 0.35);
    polygon(c, [
      [-w / 2, h / 2],
      left,
      [-0.27 * w, 0.12 * h],
      peak,
      [0.27 * w, 0.12 * h],
      right,
      [w / 2, h / 2],
    ]);
    fill(c, withStops(c.createLinearGradient(0, -h / 2, 0, h / 2), ['#fff0a0', '#f2b628', '#a86a08']));
    stroke(c, '#7a4a06', 2);
    c.fillStyle = '#c98a12';
    c.fillRect(-w / 2, 0.3 * h, w, 0.2 * h);
    for (const [index, gem] of ['#3bc0ff', '#ff3b6b', '#2fd196'].entries()) {
      // The gems sit at -0.3 w, 0 and 0.3 w, halfway down the band, which runs from 0.3 h to 0.5
      // h.
      disc(c, (index - 1) * 0.3 * w, 0.4 * h, 0.055 * w, gem);
    }
    for (const [x, y] of [left, peak, right]) disc(c, x, y, 0.05 * w, '#fff6c8');
  });
}

/** A progress bar; at 0 it still shows a dot. */
export function bar(c: Context, box: Box, ratio: number): void {
  const { x, w, h } = box;
  roundRect(c, box);
  fill(c, 'rgba(255,255,255,.12)');
  roundRect(c, { ...box, w: Math.max(h, w * ratio) });
  // The colours span the whole bar, not the filled part, so a low ratio stays red and the warm end
  // shows only as the bar fills.
  fill(c, withStops(c.createLinearGradient(x, 0, x + w, 0), ['#ff3b6b', '#ffb347']));
}
