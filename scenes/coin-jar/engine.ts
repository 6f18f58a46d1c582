import { beginFrame, fitBackingStore, ratioOf } from '../canvas/backing-store.ts';
import { onPictureLoad } from '../canvas/pictures.ts';
import type { GiftDrop } from '../common/gift-drops.ts';
import { clink } from './clink.ts';
import { Fountain } from './fountain.ts';
import type { GiftSizing } from './physics/jar.ts';
import { Pile } from './pile.ts';
import { SpriteCache } from './sprites.ts';

/** Time beyond it is dropped, not caught up. */
const MAX_FRAME_S = 0.5;
const CLINK_GAP_MS = 60;
const LOUDEST_IMPACT = 14;

export interface JarHost {
  /** Between the back and the front of the glass. */
  inner: CanvasRenderingContext2D;
  /** In front of everything. */
  outer: CanvasRenderingContext2D;
  /** Read at the moment of use. Rebuilding takes `rebuildMs` of each frame. */
  settings(): { volume: number; still: boolean; rebuildMs: number };
  /** The jar filled before the viewers' eyes. */
  onFull(): void;
}

/** Runs, draws and sounds a pile. It asks for frames only while there is work. */
export class Engine {
  private readonly pile: Pile;
  private readonly sprites = new SpriteCache();
  private readonly fountain = new Fountain();
  /** While one is pending, the canvases keep their last picture. */
  private readonly rebuilds: Generator<void, void>[] = [];
  private readonly stopListening: () => void;
  private seen: number | null = null;
  private request: number | null = null;
  private lastFrameAt = 0;
  private lastClinkAt = 0;

  constructor(
    sizing: GiftSizing,
    private readonly host: JarHost,
  ) {
    this.pile = new Pile(sizing);
    this.stopListening = onPictureLoad(this.kick);
    window.addEventListener('resize', this.redrawResized);
  }

  /** The first drops are history, and so are all of a still stage; the others fall one by one. */
  take(drops: readonly GiftDrop[]): void {
    const seen = this.seen ?? 0;
    const fresh = drops.filter(({ seq }) => seq > seen);
    if (this.seen === null || this.host.settings().still) this.rebuilds.push(this.pile.rebuild(fresh));
    else this.pile.enqueue(fresh);
    this.seen = fresh.at(-1)?.seq ?? seen;
    this.kick();
  }

  dispose(): void {
    if (this.request !== null) cancelAnimationFrame(this.request);
    this.stopListening();
    window.removeEventListener('resize', this.redrawResized);
  }

  private readonly kick = (): void => {
    if (this.request !== null) return;
    this.lastFrameAt = performance.now();
    this.request = requestAnimationFrame(this.frame);
  };

  /** A frame later, when the host has scaled the stage. */
  private readonly redrawResized = (): void => {
    this.request ??= requestAnimationFrame(() => {
      this.request = null;
      this.kick();
    });
  };

  private readonly frame = (): void => {
    const now = performance.now();
    const dt = Math.min(MAX_FRAME_S, (now - this.lastFrameAt) / 1000);
    this.lastFrameAt = now;
    if (this.rebuilds.length > 0) this.rebuildUntil(now + this.host.settings().rebuildMs);
    else this.advance(dt, now);
    if (this.rebuilds.length === 0) this.draw();
    const hasWork = this.rebuilds.length > 0 || this.pile.isBusy || this.fountain.isPlaying;
    this.request = hasWork ? requestAnimationFrame(this.frame) : null;
  };

  private rebuildUntil(deadline: number): void {
    while (this.rebuilds.length > 0 && performance.now() < deadline) {
      if (this.rebuilds[0]?.next().done) this.rebuilds.shift();
    }
  }

  private advance(dt: number, now: number): void {
    const { pile, host } = this;
    const wasFull = pile.isFull;
    pile.advance(dt);
    this.playImpacts(now);
    if (pile.isFull && !wasFull && !host.settings().still) {
      this.fountain.burst(pile.world.bodies.length + 7);
      host.onFull();
    }
    this.fountain.step(dt);
  }

  private playImpacts(now: number): void {
    const { bodies } = this.pile.world;
    const hit = bodies.find(({ impact }) => impact > 0);
    if (hit && now - this.lastClinkAt > CLINK_GAP_MS) {
      clink(this.host.settings().volume * Math.min(1, hit.impact / LOUDEST_IMPACT), hit.r);
      this.lastClinkAt = now;
    }
    for (const body of bodies) body.impact = 0;
  }

  private draw(): void {
    const { inner, outer } = this.host;
    for (const c of [inner, outer]) {
      fitBackingStore(c.canvas);
      beginFrame(c);
      // Sprites have the right size already, and finer smoothing would cost at every copy.
      c.imageSmoothingQuality = 'low';
    }
    const ratio = ratioOf(inner.canvas);
    const { world, images, fading } = this.pile;
    for (const body of world.bodies) {
      const c = body.inJar ? inner : outer;
      const sprite = this.sprites.get(images.get(body) ?? null, body.r, ratio);
      // Saving and restoring the context would leave garbage for each gift at each frame.
      const cos = Math.cos(body.angle);
      const sin = Math.sin(body.angle);
      c.setTransform(cos, sin, -sin, cos, body.x * ratio, body.y * ratio);
      c.globalAlpha = fading.get(body) ?? 1;
      c.drawImage(sprite, -sprite.width / 2, -sprite.height / 2);
    }
    outer.setTransform(ratio, 0, 0, ratio, 0, 0);
    outer.globalAlpha = 1;
    this.fountain.draw(outer);
  }
}
