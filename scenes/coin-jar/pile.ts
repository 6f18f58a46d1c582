import { mulberry32 } from '#shared/random.ts';
import { COIN_JAR_LIMITS } from '#shared/stream-overlays/limits.ts';
import type { GiftDrop } from '../common/gift-drops.ts';
import type { JarBody } from './physics/body.ts';
import { STEP_S } from './physics/body.ts';
import type { Collider } from './physics/collider.ts';
import { GridCollider } from './physics/collider.ts';
import type { GiftSizing } from './physics/jar.ts';
import { GIFT_BODY, giftRadius } from './physics/jar.ts';
import { JarWorld } from './physics/world.ts';

/** Steps between two drops of a rebuild. */
const REPLAY_GAP = 18;
const SETTLE_STEPS = 900;
const RELEASE_GAP_S = 0.085;
/** Resting gifts that stay outside the jar. */
const OVERFLOW_KEEP = 34;
const FADE_S = 0.9;
const DROP_WINDOW = { left: 325, width: 150, y: -10 };

/** FNV-1a over UTF-16 units. */
function hashSeed(text: string): number {
  let hash = 0x811c9dc5;
  for (let index = 0; index < text.length; index++)
    hash = Math.imul(hash ^ text.charCodeAt(index), 0x01000193);
  return hash >>> 0;
}

const gridOf = (cellSize: number): Collider => new GridCollider(cellSize);

/** The gifts in and around the jar: how they come, and how the oldest of the overflow go. */
export class Pile {
  readonly world: JarWorld;
  readonly images = new WeakMap<JarBody, string | null>();
  /** The opacity of the gifts that are going. */
  readonly fading = new Map<JarBody, number>();
  /** It stays set. */
  isFull = false;
  private queue: GiftDrop[] = [];
  private owedS = 0;
  private releaseInS = 0;

  constructor(
    private readonly sizing: GiftSizing,
    makeCollider = gridOf,
  ) {
    this.world = new JarWorld(makeCollider(2 * this.radiusOf(Number.POSITIVE_INFINITY)));
  }

  get isBusy(): boolean {
    return this.queue.length > 0 || this.fading.size > 0 || this.world.awake;
  }

  /** Piles up gifts of the past, without a sound. It yields after every step, so that the caller can pause. */
  *rebuild(drops: readonly GiftDrop[]): Generator<void, void> {
    for (const drop of drops) {
      this.spawn(drop);
      for (let step = 0; step < REPLAY_GAP; step++) yield this.world.step();
      this.checkFull();
      this.trim();
    }
    do {
      for (let step = 0; step < SETTLE_STEPS && this.world.awake; step++) yield this.world.step();
    } while (this.trim());
    this.checkFull();
    for (const body of this.world.bodies) body.impact = 0;
  }

  /** A hidden page releases nothing, and a busy stream outruns the jar: only the newest gifts wait. */
  enqueue(drops: readonly GiftDrop[]): void {
    this.queue = [...this.queue, ...drops].slice(-COIN_JAR_LIMITS.drops);
  }

  advance(dt: number): void {
    for (this.owedS += dt; this.owedS >= STEP_S; this.owedS -= STEP_S) {
      this.release();
      this.world.step();
    }
    this.checkFull();
    for (const body of this.surplus()) this.fading.set(body, 1);
    for (const [body, opacity] of this.fading) {
      if (opacity > dt / FADE_S) {
        this.fading.set(body, opacity - dt / FADE_S);
      } else {
        this.fading.delete(body);
        this.world.remove(body);
      }
    }
  }

  private release(): void {
    this.releaseInS -= STEP_S;
    const drop = this.releaseInS <= 0 && this.queue.shift();
    if (!drop) return;
    this.spawn(drop);
    this.releaseInS = RELEASE_GAP_S;
  }

  private radiusOf(value: number): number {
    return giftRadius(value, this.sizing) * GIFT_BODY;
  }

  /** Seeded by its id, a gift enters in the same way on every page. */
  private spawn({ id, image, value }: GiftDrop): void {
    const random = mulberry32(hashSeed(id));
    const r = this.radiusOf(value);
    const { left, width, y } = DROP_WINDOW;
    const body = this.world.add(left + r + random() * Math.max(0, width - 2 * r), y - r, r);
    body.px -= (random() - 0.5) * 80 * STEP_S;
    body.py -= (60 + random() * 60) * STEP_S;
    body.angle = (random() - 0.5) * 0.8;
    this.images.set(body, image);
  }

  private checkFull(): void {
    this.isFull ||= this.world.isFull;
    if (this.isFull) this.world.freezeJar();
  }

  private surplus(): JarBody[] {
    return this.world.bodies
      .filter((body) => !body.inJar && body.asleep && !this.fading.has(body))
      .slice(0, -OVERFLOW_KEEP);
  }

  /** Removes the surplus at once, and tells whether there was any. */
  private trim(): boolean {
    const surplus = this.surplus();
    for (const body of surplus) this.world.remove(body);
    return surplus.length > 0;
  }
}
