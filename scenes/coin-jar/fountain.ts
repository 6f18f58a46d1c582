/*
 * Plays a burst of confetti strips from the mouth of the jar. A burst replaces whatever is still
 * flying; each step then moves the strips and removes the finished ones, until `isPlaying` turns
 * false and the engine needs no more frames for them.
 */
import { mulberry32 } from '#shared/random.ts';
import { between, cycle } from '../canvas/math.ts';
import { STAGE_H } from '../canvas/scene.ts';
import { placed } from '../canvas/shapes.ts';
import { CENTRE_X, MOUTH_Y } from './physics/jar.ts';

const FX_COLORS = ['#ffd34d', '#5bd2ff', '#ff6fae', '#8affc1', '#ffffff'] as const;
const STRIPS = 90;

function stripsOf(seed: number) {
  // The strips draw from one sequence, so an added or moved `between` call changes the whole burst
  // of a seed.
  const random = mulberry32(seed);
  return Array.from({ length: STRIPS }, (_, index) => {
    // Up is negative: up to 0.95 radians, about 54 degrees, to either side of straight up.
    const angle = -Math.PI / 2 + between(-0.95, 0.95, random);
    const speed = between(520, 1160, random);
    return {
      x: CENTRE_X + between(-40, 40, random),
      y: MOUTH_Y + 10,
      vx: Math.cos(angle) * speed,
      vy: Math.sin(angle) * speed,
      rotation: between(0, Math.PI, random),
      spin: between(-7, 7, random),
      secondsLeft: between(1.6, 2.5, random),
      size: between(6, 13, random),
      color: cycle(FX_COLORS, index),
    };
  });
}

/** The confetti that shoots out of a jar as it fills. */
export class Fountain {
  private strips: ReturnType<typeof stripsOf> = [];

  get isPlaying(): boolean {
    return this.strips.length > 0;
  }

  burst(seed: number): void {
    this.strips = stripsOf(seed);
  }

  step(dt: number): void {
    for (const strip of this.strips) {
      strip.vy += 1500 * dt;
      // Drag for short steps: 0.02 seconds keep 97.2% of the sideways speed, 0.5 seconds 30%.
      strip.vx *= 1 - 1.4 * dt;
      strip.x += strip.vx * dt;
      strip.y += strip.vy * dt;
      strip.rotation += strip.spin * dt;
      strip.secondsLeft -= dt;
    }
    this.strips = this.strips.filter(({ secondsLeft, y }) => secondsLeft > 0 && y < STAGE_H + 40);
  }

  draw(c: CanvasRenderingContext2D): void {
    for (const { x, y, rotation, secondsLeft, size, color } of this.strips) {
      // Fading begins with 1 / 1.6 = 0.625 seconds left.
      placed(c, { x, y, rotation, opacity: Math.min(1, 1.6 * secondsLeft) }, () => {
        c.fillStyle = color;
        c.fillRect(-size / 2, -size / 4, size, size / 2);
      });
    }
  }
}
