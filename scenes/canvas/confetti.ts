/*
 * Keeps a set of paper pieces that fly off from a point, slow down, fall and fade. burst() adds
 * pieces, step() moves them and drops the spent ones, and draw() only reads them. The owner has to
 * call step() with the seconds that have passed, as nothing here runs by itself.
 */
import { between, clamp01, pick, TURN } from './math.ts';
import { STAGE_H } from './scene.ts';
import { placed } from './shapes.ts';

const CONFETTI = ['#ff3b6b', '#ffd23f', '#3bceac', '#5b8cff', '#c06bff', '#ff8a3b', '#ffffff'] as const;
/** A hidden page gets bursts but no frames that would use them up. */
const MAX_PIECES = 600;

interface ConfettiPiece {
  x: number;
  y: number;
  vx: number;
  vy: number;
  rotation: number;
  spin: number;
  w: number;
  h: number;
  color: string;
  secondsLeft: number;
}

interface Burst {
  x: number;
  y: number;
  count: number;
  speed: readonly [from: number, to: number];
  direction?: number;
  spread?: number;
}

export class Confetti {
  private pieces: ConfettiPiece[] = [];

  get isFlying(): boolean {
    return this.pieces.length > 0;
  }

  /**
   * The angle lies within half of `spread` to either side of `direction`, so the defaults throw
   * pieces all round. Y grows downwards: a direction of -TURN / 4 points up.
   */
  burst({ x, y, count, speed, direction = 0, spread = TURN }: Burst): void {
    const fresh = Array.from({ length: count }, () => {
      const angle = direction + between(-0.5, 0.5) * spread;
      const pace = between(...speed);
      return {
        x,
        y,
        vx: Math.cos(angle) * pace,
        vy: Math.sin(angle) * pace,
        rotation: between(0, TURN),
        spin: between(-10, 10),
        w: between(7, 12),
        h: between(3.5, 6),
        color: pick(CONFETTI),
        secondsLeft: between(1.6, 2.8),
      };
    });
    // The oldest go first: 500 pieces and a burst of 130 leave the newest 600, without the first
    // 30.
    this.pieces = [...this.pieces, ...fresh].slice(-MAX_PIECES);
  }

  step(dt: number): void {
    for (const piece of this.pieces) {
      piece.vx *= 1 - 1.4 * dt;
      // Gravity against drag: the fall levels off near 720 / 0.9 = 800 pixels a second.
      piece.vy = (piece.vy + 720 * dt) * (1 - 0.9 * dt);
      piece.x += piece.vx * dt;
      piece.y += piece.vy * dt;
      piece.rotation += piece.spin * dt;
      piece.secondsLeft -= dt;
    }
    this.pieces = this.pieces.filter(({ secondsLeft, y }) => secondsLeft >= 0 && y <= STAGE_H + 40);
  }

  draw(c: CanvasRenderingContext2D): void {
    for (const { x, y, rotation, w, h, color, secondsLeft } of this.pieces) {
      // Opaque until the last half second; with 0.25 s left the opacity is 0.5.
      placed(c, { x, y, rotation, opacity: clamp01(secondsLeft / 0.5) }, () => {
        // The flutter.
        c.scale(1, Math.cos(1.7 * rotation));
        c.fillStyle = color;
        c.fillRect(-w / 2, -h / 2, w, h);
      });
    }
  }
}
