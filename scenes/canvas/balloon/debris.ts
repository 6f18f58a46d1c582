/*
 * Throws out the remains of a popped balloon and moves them until they are gone. A burst copies
 * what it needs from the balloon, so the caller may replace that right afterwards. Each frame then
 * calls step, which moves the pieces and drops the finished ones, and draw, which changes nothing.
 * Pieces of several bursts can be in the air together, but there is just one ring.
 */
import { Confetti } from '../confetti.ts';
import { drawGift } from '../figures.ts';
import { between, clamp01, pick, TURN } from '../math.ts';
import { STAGE_H } from '../scene.ts';
import { circle, placed, stroke } from '../shapes.ts';
import type { Balloon } from './balloon.ts';
import { CX, CY, skinOf } from './balloon.ts';

const SHARDS = 28;
const SHARD_S = 1.4;
const RING_S = 0.4;
const GIFT_SIZE = 52;

/**
 * Positions are in stage pixels, speeds in pixels per second, and rotation and spin in radians.
 */
interface Thrown {
  x: number;
  y: number;
  vx: number;
  vy: number;
  rotation: number;
  spin: number;
}

const velocity = (angle: number, speed: number) => ({
  vx: Math.cos(angle) * speed,
  vy: Math.sin(angle) * speed,
});

/**
 * Speed changes before position. Drag slows the sideways motion alone, and drag times dt has to
 * stay below 1, or a piece would stop or turn back.
 */
function move(piece: Thrown, gravity: number, drag: number, dt: number): void {
  piece.vy += gravity * dt;
  piece.vx *= 1 - drag * dt;
  piece.x += piece.vx * dt;
  piece.y += piece.vy * dt;
  piece.rotation += piece.spin * dt;
}

/** What a pop throws out: a ring, shreds of skin, the gifts that were inside, and confetti. */
export class Debris {
  private ring: { r: number; age: number } | null = null;
  private shards: (Thrown & { r: number; color: string; age: number })[] = [];
  private gifts: (Thrown & { image: string | null })[] = [];
  private readonly confetti = new Confetti();

  burst(balloon: Balloon): void {
    const { r, inside } = balloon;
    const { main, dark } = skinOf(balloon);
    for (let index = 0; index < SHARDS; index++) {
      // The shards are about 0.22 radians apart and stray by at most 0.1, so they leave on all
      // sides without swapping places.
      const angle = (index / SHARDS) * TURN + between(-0.1, 0.1);
      this.shards.push({
        x: CX + Math.cos(angle) * 0.9 * r,
        y: CY + Math.sin(angle) * r,
        ...velocity(angle, between(320, 720)),
        rotation: between(0, 6),
        spin: between(-12, 12),
        r: between(14, 30),
        color: pick([main, dark]),
        age: 0,
      });
    }
    for (const { image, x, y } of inside) {
      // Gifts fly in any direction, with 250 taken off their vertical speed below so that most go
      // up before they fall.
      const { vx, vy } = velocity(between(0, TURN), between(250, 600));
      this.gifts.push({
        image,
        x: CX + x * r,
        y: CY + y * r,
        vx,
        vy: vy - 250,
        rotation: 0,
        spin: between(-6, 6),
      });
    }
    this.confetti.burst({ x: CX, y: CY, count: 160, speed: [200, 800] });
    // A second burst replaces a ring that is still spreading.
    this.ring = { r, age: 0 };
  }

  step(dt: number): void {
    for (const shard of this.shards) {
      shard.age += dt;
      move(shard, 900, 2, dt);
    }
    this.shards = this.shards.filter(({ age }) => age <= SHARD_S);
    for (const gift of this.gifts) move(gift, 1100, 0, dt);
    // Gifts have no age. Gravity without drag brings each of them down in the end, and it goes
    // once it is a full gift size below the stage.
    this.gifts = this.gifts.filter(({ y }) => y - GIFT_SIZE <= STAGE_H);
    if (this.ring) this.ring.age += dt;
    if (this.ring && this.ring.age >= RING_S) this.ring = null;
    this.confetti.step(dt);
  }

  draw(c: CanvasRenderingContext2D): void {
    if (this.ring) {
      // Stays below 1, because step removes the ring at RING_S. Meanwhile the ring grows to 1.8
      // times its radius as its line thins and fades.
      const progress = this.ring.age / RING_S;
      circle(c, CX, CY, this.ring.r * (1 + 0.8 * progress));
      stroke(c, `rgba(255,255,255,${0.8 * (1 - progress)})`, 8 * (1 - progress));
    }
    for (const { x, y, rotation, r, color, age } of this.shards) {
      // Opaque for the first second, then fading over the last 0.4: at an age of 1.2 the opacity
      // is 0.5.
      placed(c, { x, y, rotation, opacity: clamp01((SHARD_S - age) / 0.4) }, () => {
        c.beginPath();
        // A shard is a piece of a circle's rim, 1.1 radians long, and not a filled shape.
        c.arc(0, 0, r, 0, 1.1);
        stroke(c, color, 6);
      });
    }
    for (const gift of this.gifts) drawGift(c, gift.image, GIFT_SIZE, gift);
    this.confetti.draw(c);
  }
}
