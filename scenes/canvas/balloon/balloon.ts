/*
 * Holds the balloon's measures and draws it with its string, the gifts inside, its highlights and
 * its knot. Nothing here changes a balloon: the caller owns radius and contents, and passes the
 * time and the strength of the tremble for each frame. Positions inside are shares of the radius,
 * so the gifts spread out as the balloon grows.
 */
import { mulberry32 } from '#shared/random.ts';
import { drawGift } from '../figures.ts';
import { between, clamp01, cycle, TURN } from '../math.ts';
import { STAGE_W } from '../scene.ts';
import { clipped, disc, fill, placed, polygon, stroke, withStops } from '../shapes.ts';

/** The centre at rest. */
export const CX = STAGE_W / 2;
export const CY = 262;

type Skin = { main: string; light: string; dark: string };

/**
 * The type demands at least one skin, so there is always a colour to pick.
 */
const COLORS: [Skin, ...Skin[]] = [
  { main: '#ff4f8b', light: '#ffb3cf', dark: '#9e1146' },
  { main: '#4f8bff', light: '#b8d0ff', dark: '#173a9e' },
  { main: '#ffc23f', light: '#fff0b8', dark: '#a8700a' },
  { main: '#a35bff', light: '#dcc2ff', dark: '#4e1a9e' },
  { main: '#22c98b', light: '#aaf2d6', dark: '#0a6e47' },
];

/** A gift's picture inside the balloon; `x` and `y` are shares of the half-axes. */
export interface Floater {
  image: string | null;
  x: number;
  y: number;
  /**
   * An offset in radians that keeps the gifts from bobbing in step.
   */
  phase: number;
  tilt: number;
}

export interface Balloon {
  /** How many popped before it, which decides its colour. */
  number: number;
  /**
   * The nominal radius in stage pixels. The drawn body is 0.9 of it to each side and 1.05 of it up
   * and down.
   */
  r: number;
  inside: Floater[];
}

export const skinOf = ({ number }: Balloon) => cycle(COLORS, number);

/**
 * The root makes the first gifts count the most: level 0 gives 46, 0.25 gives 130 and 1 gives 214.
 * Levels outside 0 to 1 are clamped.
 */
export const radiusFor = (level: number): number => 46 + 168 * Math.sqrt(clamp01(level));

/** Seeded by the event's number, so that a thumbnail looks the same after every render. */
export function floaterOf(seq: number, image: string | null): Floater {
  // The fields draw from one sequence, so changing their order would move every gift.
  const random = mulberry32(seq);
  return {
    image,
    x: between(-0.42, 0.42, random),
    y: between(-0.45, 0.35, random),
    phase: between(0, TURN, random),
    tilt: between(-0.5, 0.5, random),
  };
}

/**
 * The upper end follows the balloon and starts within the knot; the lower end stays fixed at 610.
 * The two bends sway at different speeds.
 */
function drawString(c: CanvasRenderingContext2D, x: number, y: number, t: number): void {
  c.beginPath();
  c.moveTo(x, y + 8);
  c.bezierCurveTo(x + 26 * Math.sin(2 * t), y + 90, CX - 22 * Math.sin(2.4 * t), 540, CX, 610);
  // White alone is lost on a bright picture.
  stroke(c, 'rgba(0,0,0,.18)', 4);
  // Strokes the same path again, narrower, which leaves the dark line as a rim.
  stroke(c, 'rgba(255,255,255,.75)', 2);
}

export function drawBalloon(c: CanvasRenderingContext2D, balloon: Balloon, tremble: number, t: number): void {
  const { r, inside } = balloon;
  // Just after a pop the radius is 0, and there is nothing to draw yet.
  if (r <= 2) return;
  const { main, light, dark } = skinOf(balloon);
  // The tremble is a new random offset on every frame, while the sine is a slow drift that never
  // stops.
  const x = CX + between(-tremble, tremble) + 6 * Math.sin(1.3 * t);
  const y = CY + between(-tremble, tremble) + 4 * Math.sin(1.7 * t);
  const rx = 0.9 * r;
  const ry = 1.05 * r;
  drawString(c, x, y + ry, t);
  placed(c, { x, y }, () => {
    // From here on the origin is the balloon's centre. The light spot sits at the upper left,
    // where the highlights follow.
    const skin = c.createRadialGradient(-0.35 * rx, -0.4 * ry, 0.05 * r, 0, 0, 1.15 * r);
    c.beginPath();
    c.ellipse(0, 0, rx, ry, 0, 0, TURN);
    c.globalAlpha = 0.93;
    fill(c, withStops(skin, [light, main, dark], 0.45));
    // Set back before the gifts, which bring their own opacity.
    c.globalAlpha = 1;
    // The ellipse is still the current path, so the gifts are cut off at the skin.
    clipped(c, () => {
      for (const floater of inside) {
        drawGift(c, floater.image, Math.max(16, 0.34 * r), {
          x: floater.x * rx + 5 * Math.sin(1.5 * t + floater.phase),
          y: floater.y * ry + 5 * Math.cos(1.2 * t + floater.phase),
          rotation: floater.tilt + 0.2 * Math.sin(t + floater.phase),
          opacity: 0.42,
        });
      }
    });
    c.beginPath();
    c.ellipse(-0.42 * rx, -0.45 * ry, 0.2 * rx, 0.11 * ry, -0.6, 0, TURN);
    fill(c, 'rgba(255,255,255,.45)');
    disc(c, -0.18 * rx, -0.66 * ry, 0.04 * r, 'rgba(255,255,255,.25)');
    polygon(c, [
      [0, ry - 2],
      [-9, ry + 11],
      [9, ry + 11],
    ]);
    fill(c, dark);
  });
}
