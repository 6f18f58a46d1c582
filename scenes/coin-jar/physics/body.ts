import { inside } from './geometry.ts';
import { CENTRE_X, HEAP_HALF_WIDTH, INNER_REGION, MOUTH_Y } from './jar.ts';

export const STEP_S = 1 / 120;

const GRAVITY = 2600 * STEP_S * STEP_S;
const DAMPING = 0.996;
/** The outward push on a body that lies on the heap. */
const SPILL = 0.035;
const SLOW = 0.05;
const SLEEP_RADIUS = 0.9;
const SLEEP_STEPS = 40;
const WEDGED_RADIUS = 3;
const WEDGED_STEPS = 150;
const HEAPED_STEPS = 600;
/** A body may enter or leave the jar above this line; below it there is glass. */
const CROSSING_Y = MOUTH_Y + 6;

/** Several times faster than `Math.hypot`. */
export const length = (x: number, y: number): number => Math.sqrt(x * x + y * y);

/** Counts the steps that a body stays near one place. */
class Anchor {
  steps = 0;

  constructor(
    public x: number,
    public y: number,
  ) {}

  isNear({ x, y }: JarBody, radius: number): boolean {
    return length(x - this.x, y - this.y) <= radius;
  }

  moveTo({ x, y }: JarBody): void {
    this.x = x;
    this.y = y;
    this.steps = 0;
  }
}

/** A gift as a circle. Its velocity is the way from (`px`, `py`), where it was a step ago; speeds are pixels a step. */
export class JarBody {
  // Fields that begin as numbers are stored unboxed, which makes the collision passes faster.
  x = 0;
  y = 0;
  readonly r: number = 0;
  px = 0;
  py = 0;
  speed = 0;
  angle = 0;
  inJar = false;
  asleep = false;
  /** Asleep for good. */
  frozen = false;
  /** The hardest hit since the stage last listened. */
  impact = 0;
  readonly inverseMass: number = 0;
  private acceptedX = 0;
  private acceptedY = 0;
  private readonly rest: Anchor;
  private readonly wedge: Anchor;

  constructor(
    readonly id: number,
    x: number,
    y: number,
    r: number,
  ) {
    this.x = x;
    this.y = y;
    this.r = r;
    this.px = x;
    this.py = y;
    this.acceptedX = x;
    this.acceptedY = y;
    this.inverseMass = 1 / (r * r);
    this.inJar = inside(INNER_REGION, x, y);
    this.rest = new Anchor(x, y);
    this.wedge = new Anchor(x, y);
  }

  get heaped(): boolean {
    return !this.inJar && this.y < MOUTH_Y && Math.abs(this.x - CENTRE_X) < HEAP_HALF_WIDTH;
  }

  integrate(): void {
    let vx = (this.x - this.px) * DAMPING;
    let vy = (this.y - this.py) * DAMPING;
    // Any faster, it could pass through a wall within one step.
    const brake = Math.min(1, (0.5 * this.r) / length(vx, vy));
    vx *= brake;
    vy *= brake;
    if (this.heaped) vx += this.x >= CENTRE_X ? SPILL : -SPILL;
    this.stop();
    this.x += vx;
    this.y += vy + GRAVITY;
    this.speed = length(vx, vy);
  }

  /** Puts the body back if it was squeezed through the glass. */
  checkCrossing(): void {
    if (this.x === this.acceptedX && this.y === this.acceptedY) return;
    const isInside = inside(INNER_REGION, this.x, this.y);
    if (isInside !== this.inJar && (this.acceptedY + this.y) / 2 > CROSSING_Y) {
      this.x = this.acceptedX;
      this.y = this.acceptedY;
      this.stop();
      return;
    }
    this.inJar = isInside;
    this.acceptedX = this.x;
    this.acceptedY = this.y;
  }

  /** Rolls the picture, and falls asleep after lying still, or after trembling on the spot for long. */
  settle(): void {
    const { rest, wedge } = this;
    this.angle += (this.x - this.px) / this.r;
    if (this.heaped) {
      rest.steps = 0;
      if (++wedge.steps > HEAPED_STEPS) this.sleep();
      return;
    }
    const isResting = rest.isNear(this, SLEEP_RADIUS) || length(this.x - this.px, this.y - this.py) < SLOW;
    if (!isResting) rest.moveTo(this);
    else if (++rest.steps > SLEEP_STEPS) this.sleep();
    if (!wedge.isNear(this, WEDGED_RADIUS)) wedge.moveTo(this);
    else if (++wedge.steps > WEDGED_STEPS) this.sleep();
  }

  wake(): void {
    if (this.frozen) return;
    this.asleep = false;
    this.speed = 0;
    this.rest.moveTo(this);
    this.wedge.moveTo(this);
  }

  freeze(): void {
    this.frozen = true;
    this.sleep();
  }

  private sleep(): void {
    this.asleep = true;
    this.stop();
  }

  private stop(): void {
    this.px = this.x;
    this.py = this.y;
  }
}
