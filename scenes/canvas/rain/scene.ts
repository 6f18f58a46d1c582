/*
 * Turns incoming gift drops into pictures that fall down the canvas. An update only notes the
 * drops whose `seq` is higher than those seen before. The next step gives them staggered start
 * times in a queue, releases those whose time has come into `falls`, and moves these until they
 * have left the stage. A costly gift adds a flash, confetti and a shower of small copies. A still
 * stage skips the queue and lays out its last drops at once.
 */
import type { Random } from '#shared/random.ts';
import { mulberry32 } from '#shared/random.ts';
import { bigGiftScale } from '#shared/stream-overlays/gift-worth.ts';
import { GIFT_RAIN_LIMITS } from '#shared/stream-overlays/limits.ts';
import type { GiftDrop } from '../../common/gift-drops.ts';
import { Confetti } from '../confetti.ts';
import { drawGift, glow } from '../figures.ts';
import { between, clamp01, TURN } from '../math.ts';
import type { CanvasScene } from '../scene.ts';
import { STAGE_H, STAGE_W } from '../scene.ts';
import { placed } from '../shapes.ts';

export interface GiftRainProps {
  drops: readonly GiftDrop[];
  scale: number;
  /** How much larger the biggest gifts are. */
  bigMax: number;
  speed: number;
  still?: boolean;
}

const BASE = 58;
const MAX_IN_AIR = 140;
const GLOW_FROM = 199;
const SHOWER_FROM = 1000;
const SHOWER_COPIES = 20;
const STAGGER_S = 0.07;
const STILL_DROPS = 12;
const FLASH_H = 260;

interface Waiting {
  drop: GiftDrop;
  /** Seconds until it may start. */
  at: number;
  isCopy: boolean;
}

interface Fall {
  image: string | null;
  glows: boolean;
  size: number;
  x: number;
  y: number;
  vy: number;
  swayPhase: number;
  swaySpeed: number;
  rotation: number;
  spin: number;
}

export class GiftRainScene implements CanvasScene<GiftRainProps> {
  falls: Fall[] = [];
  private seen = 0;
  /** Drops since the last frame. They are timed by the next one, which on a hidden page may be an hour away. */
  private arrived: GiftDrop[] = [];
  private queue: Waiting[] = [];
  private flash = 0;
  private readonly confetti = new Confetti();

  constructor(private props: GiftRainProps) {}

  update(props: GiftRainProps, first: boolean): void {
    this.props = props;
    const fresh = props.drops.filter(({ seq }) => seq > this.seen);
    // The last fresh drop sets the mark, so `drops` must be in ascending order of `seq`. Without a
    // fresh one the mark stays.
    this.seen = fresh.at(-1)?.seq ?? this.seen;
    // On a moving stage the first inputs only set the mark: old gifts do not fall again.
    if (props.still) this.scatter(props.drops.slice(-STILL_DROPS));
    else if (!first) this.receive(fresh);
  }

  isBusy(): boolean {
    const gifts = this.arrived.length + this.queue.length + this.falls.length;
    return gifts > 0 || this.flash > 0 || this.confetti.isFlying;
  }

  step(dt: number): void {
    this.schedule();
    this.release(dt);
    const { speed } = this.props;
    for (const fall of this.falls) {
      fall.swayPhase += 1.8 * dt;
      fall.vy = Math.min(fall.vy + 40 * speed * dt, 360 * speed);
      fall.y += fall.vy * dt;
      fall.x += Math.cos(fall.swayPhase) * fall.swaySpeed * dt;
      fall.rotation += fall.spin * dt;
    }
    // `y` is the centre, so a gift goes once its upper edge has passed the bottom. That also makes
    // room under `MAX_IN_AIR`.
    this.falls = this.falls.filter(({ y, size }) => y - size / 2 <= STAGE_H);
    this.confetti.step(dt);
    this.flash = Math.max(0, this.flash - 1.2 * dt);
  }

  draw(c: CanvasRenderingContext2D): void {
    if (this.flash > 0) this.drawFlash(c);
    for (const { image, glows, size, x, y, rotation } of this.falls) {
      // Fades in at the top and out near the bottom. A gift of size 58 is invisible at y = -58,
      // full from 2 to 440, and gone at 570.
      const opacity = this.props.still ? 1 : clamp01(Math.min((y + size) / 60, (570 - y) / 130));
      if (glows) placed(c, { x, y, opacity }, () => glow(c, 0.9 * size, 0.55));
      drawGift(c, image, size, { x, y, rotation, opacity });
    }
    this.confetti.draw(c);
  }

  /** Nothing of it reaches the stage's edges, which viewers would see as a box. */
  private drawFlash(c: CanvasRenderingContext2D): void {
    c.save();
    c.translate(STAGE_W / 2, FLASH_H / 2);
    // Squashes the round glow: 400 across becomes 400 * 260 / 800 = 130 downwards, the distance
    // from the moved origin to the top edge.
    c.scale(1, FLASH_H / STAGE_W);
    glow(c, STAGE_W / 2, 0.65 * this.flash);
    c.restore();
  }

  /** Seeded, so that a thumbnail looks the same after every render. */
  private scatter(drops: readonly GiftDrop[]): void {
    const random = mulberry32(1);
    // Fixed strides replace the random position. Index 3 lands at x = 70 + 789 % 660 = 199 and y =
    // 70 + 471 % 430 = 111.
    this.falls = drops.map((drop, index) => ({
      ...this.make(drop, false, random),
      x: 70 + ((263 * index) % 660),
      y: 70 + ((157 * index) % 430),
    }));
  }

  private receive(fresh: readonly GiftDrop[]): void {
    this.arrived.push(...fresh);
    if (this.arrived.length <= GIFT_RAIN_LIMITS.drops) return;
    this.arrived = this.arrived.slice(-GIFT_RAIN_LIMITS.drops);
    // What hangs in the air is older still.
    this.falls = [];
  }

  private schedule(): void {
    if (this.arrived.length === 0) return;
    for (const [index, drop] of this.arrived.entries()) {
      this.queue.push({ drop, at: index * STAGGER_S, isCopy: false });
      // The copies follow their gift: for the first drop they start between 0.17 and 1.12 seconds.
      if (drop.value >= SHOWER_FROM) this.shower(drop, (index + 1) * STAGGER_S + 0.1);
    }
    this.arrived = [];
    // While the air is full the queue cannot drain, so entries too far behind the newest `seq` are
    // given up, copies included.
    this.queue = this.queue.filter(({ drop }) => drop.seq > this.seen - GIFT_RAIN_LIMITS.drops);
  }

  private shower(drop: GiftDrop, from: number): void {
    this.flash = 1;
    const downwards = { direction: Math.PI / 2, spread: 0.95 * Math.PI };
    this.confetti.burst({ x: STAGE_W / 2, y: -10, count: 110, speed: [120, 520], ...downwards });
    for (let copy = 0; copy < SHOWER_COPIES; copy++) {
      this.queue.push({ drop, at: from + 0.05 * copy, isCopy: true });
    }
  }

  private release(dt: number): void {
    const waiting: Waiting[] = [];
    for (const entry of this.queue) {
      // Time runs on for entries held back by a full air, so they start in queue order as soon as
      // there is room.
      entry.at -= dt;
      if (entry.at > 0 || this.falls.length >= MAX_IN_AIR) waiting.push(entry);
      else this.falls.push(this.make(entry.drop, entry.isCopy));
    }
    this.queue = waiting;
  }

  private make({ image, value }: GiftDrop, isCopy: boolean, random: Random = Math.random): Fall {
    const { scale, bigMax, speed } = this.props;
    const size = BASE * scale * (isCopy ? 0.55 : bigGiftScale(value, bigMax));
    // A glowing gift also starts slower: at speed 1 with 112.5 to 172.5 pixels a second instead of
    // 150 to 230.
    const glows = !isCopy && value >= GLOW_FROM;
    return {
      image,
      glows,
      size,
      x: between(50, 750, random),
      y: -size,
      vy: between(150, 230, random) * speed * (glows ? 0.75 : 1),
      swayPhase: between(0, TURN, random),
      swaySpeed: between(14, 32, random),
      rotation: between(-0.4, 0.4, random),
      spin: between(-1.2, 1.2, random),
    };
  }
}
