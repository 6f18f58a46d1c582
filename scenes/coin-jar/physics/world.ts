import { JarBody, length } from './body.ts';
import type { Collider } from './collider.ts';
import { CENTRE_X, MOUTH_Y } from './jar.ts';

const ITERATIONS = 10;
const LOST_Y = 900;
/** From the jar's middle, and out of sight with the whole of the largest picture. */
const LOST_SIDEWAYS = 500;
const MAX_LIFTS = 40;
const TOUCH = 0.5;
const FULL_Y = 120;
const FREEZE_Y = 150;
const JAR_LEFT = 279;
const JAR_RIGHT = 521;

const gap = (a: JarBody, x: number, y: number, r: number) => length(a.x - x, a.y - y) - a.r - r;

/** Circles in and around the jar, in fixed steps. The same calls in the same order give the same pile. */
export class JarWorld {
  /** Oldest first. */
  bodies: readonly JarBody[] = [];
  private nextId = 1;

  constructor(private readonly collider: Collider) {}

  get awake(): boolean {
    return this.bodies.some(({ asleep }) => !asleep);
  }

  /** Two settled gifts reach into the neck, or three lie almost still above the mouth. */
  get isFull(): boolean {
    const high = this.bodies.filter(({ x, y, r }) => x >= JAR_LEFT && x <= JAR_RIGHT && y - r < FULL_Y);
    const resting = high.filter(({ asleep, x, y, px, py }) => asleep || length(x - px, y - py) < 0.5);
    const above = high.filter(({ y, py }) => y < MOUTH_Y && Math.abs(y - py) < 2);
    return resting.length >= 2 || above.length >= 3;
  }

  /** A new body starts above whatever is in its way. */
  add(x: number, startY: number, r: number): JarBody {
    let y = startY;
    for (let lifts = 0; lifts < MAX_LIFTS && this.bodies.some((other) => gap(other, x, y, r) < 0); lifts++)
      y -= r;
    const body = new JarBody(this.nextId++, x, y, r);
    this.bodies = [...this.bodies, body];
    return body;
  }

  /** What lay on the body wakes up, or it would hang in the air. */
  remove(body: JarBody): void {
    this.bodies = this.bodies.filter((other) => other !== body);
    for (const neighbour of this.sleepersTouching(body)) this.wakeWithLoad(neighbour);
  }

  step(): void {
    const { bodies } = this;
    for (const body of bodies) if (!body.asleep) body.integrate();
    for (let pass = 0; pass < ITERATIONS; pass++) this.collider.pass(bodies, pass === 0);
    for (const body of bodies) {
      body.checkCrossing();
      if (!body.asleep) body.settle();
      if (body.y > LOST_Y || Math.abs(body.x - CENTRE_X) > LOST_SIDEWAYS) this.remove(body);
    }
  }

  /** A full jar's contents stay put, however much lands on them. */
  freezeJar(): void {
    for (const body of this.bodies) if (body.inJar && body.y >= FREEZE_Y) body.freeze();
  }

  private sleepersTouching({ x, y, r }: JarBody): JarBody[] {
    return this.bodies.filter((other) => other.asleep && !other.frozen && gap(other, x, y, r) <= TOUCH);
  }

  private wakeWithLoad(body: JarBody): void {
    if (!body.asleep) return;
    body.wake();
    for (const other of this.sleepersTouching(body)) if (other.y < body.y) this.wakeWithLoad(other);
  }
}
