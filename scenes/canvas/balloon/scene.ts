/*
 * Plays a stream's drops as flights into a balloon that swells, trembles and pops. An update turns
 * drops with a newer sequence number into flights; step moves them, lets them land, and drives the
 * tremble, the balloon's spring and the debris; draw only reads. The level and the pops come with
 * the drops, so a landing applies what the state has already decided. The first update, and every
 * one while `still` is set, skips the motion and shows the state as it is.
 */
import { bigGiftScale } from '#shared/stream-overlays/gift-worth.ts';
import { BALLOON_POP_LIMITS } from '#shared/stream-overlays/limits.ts';
import type { BalloonPopState } from '#shared/stream-overlays/states.ts';
import { drawGift, drawHeart } from '../figures.ts';
import { between, clamp01 } from '../math.ts';
import type { CanvasScene } from '../scene.ts';
import type { Balloon, Floater } from './balloon.ts';
import { CX, CY, drawBalloon, floaterOf, radiusFor } from './balloon.ts';
import { boom } from './boom.ts';
import { Debris } from './debris.ts';

export interface BalloonProps {
  state: BalloonPopState;
  scale: number;
  /** From 0 to 1. */
  volume: number;
  still?: boolean;
}

const INSIDE_MAX = 16;
const TREMBLE_S = 0.5;
/**
 * Measured in flight progress, which runs at 1.5 a second, so landings are about 0.05 s apart.
 */
const STAGGER = 0.07;

interface Flight {
  /** Null for likes, which fly as a heart and leave nothing inside. */
  floater: Floater | null;
  /** From 0 to 1; below 0 while it waits. */
  progress: number;
  fromX: number;
  size: number;
  /**
   * The fill once this drop has landed, from 0 to 1; the state has it in thousandths.
   */
  levelAfter: number;
  pops: boolean;
}

/**
 * Each drop is a sequence number, an index into the gifts, the level and a pop mark. A negative
 * index means a like. A gift that isn't in the list counts as value 1 and has no image.
 */
function flightsOf({ state, scale }: BalloonProps, after: number): Flight[] {
  return state.drops
    .filter(([seq]) => seq > after)
    .map(([seq, index, level, popped]) => {
      const gift = state.gifts[index];
      return {
        floater: index < 0 ? null : floaterOf(seq, gift?.image ?? null),
        progress: 0,
        fromX: between(110, 690),
        size: 46 * scale * bigGiftScale(gift?.value ?? 1, 1.6),
        levelAfter: level / 1000,
        pops: popped === 1,
      };
    });
}

function drawFlight(c: CanvasRenderingContext2D, { floater, progress: k, fromX, size }: Flight): void {
  const x = fromX + k * k * (CX - fromX);
  // A quadratic curve from 630 below the stage's middle over 422 to the balloon's centre. Halfway,
  // at k = 0.5, y is 157.5 + 211 + 65.5 = 434. Sideways motion starts slowly, since it grows with
  // the square of k.
  const y = (1 - k) ** 2 * 630 + 2 * (1 - k) * k * 422 + k * k * CY;
  if (!floater) drawHeart(c, 16 * (1 - 0.4 * k), '#ff4f8b', { x, y });
  else
    drawGift(c, floater.image, size * (1 - 0.5 * k * k), { x, y, rotation: 3 * k, opacity: clamp01(5 * k) });
}

/** Turns changes of the state into motion; it never counts air itself. */
export class BalloonScene implements CanvasScene<BalloonProps> {
  balloon: Balloon = { number: 0, r: 0, inside: [] };
  /**
   * Oldest first; launch and land both rely on this order.
   */
  flights: Flight[] = [];
  /**
   * The highest sequence number taken over so far.
   */
  private seen = 0;
  /** The fill to settle at, from 0 to 1. During a tremble it is the next balloon's. */
  private level = 0;
  /**
   * In pixels per second.
   */
  private swellSpeed = 0;
  /** Seconds since a pop became due. */
  private trembling: number | null = null;
  private readonly debris = new Debris();

  constructor(private props: BalloonProps) {}

  update(props: BalloonProps, first: boolean): void {
    this.props = props;
    if (first || props.still) this.jumpToState();
    else this.launch(flightsOf(props, this.seen));
    // Raised after the flights are made, as they are chosen by the old value. An older state can't
    // lower it, so no drop flies twice.
    this.seen = Math.max(this.seen, props.state.seq);
  }

  step(dt: number): void {
    for (const flight of this.flights) flight.progress += 1.5 * dt;
    // Landings come before the tremble and the spring, so a new level already counts in this
    // frame.
    for (const flight of this.flights.filter(({ progress }) => progress >= 1)) this.land(flight);
    this.flights = this.flights.filter(({ progress }) => progress < 1);
    if (this.trembling !== null) {
      this.trembling += dt;
      if (this.trembling > TREMBLE_S) this.pop();
    }
    // Read after the pop, which puts a new balloon in place of the old one.
    const { balloon, trembling } = this;
    // While it trembles, the balloon strains past its full size, from 214 towards 221, whatever
    // the level says.
    const target = trembling === null ? radiusFor(this.level) : radiusFor(1) + 14 * trembling;
    // A damped spring: 120 pulls towards the target and 11 brakes. The braking is weak enough that
    // the balloon overshoots a little and wobbles into place.
    this.swellSpeed += ((target - balloon.r) * 120 - this.swellSpeed * 11) * dt;
    balloon.r = Math.max(0, balloon.r + this.swellSpeed * dt);
    this.debris.step(dt);
  }

  draw(c: CanvasRenderingContext2D, clock: number): void {
    // The shake grows with the time, up to about 4.5 px at the pop.
    drawBalloon(c, this.balloon, 9 * (this.trembling ?? 0), clock);
    for (const flight of this.flights) if (flight.progress >= 0) drawFlight(c, flight);
    this.debris.draw(c);
  }

  private jumpToState(): void {
    const { level, pops, drops } = this.props.state;
    // Gifts from before the last pop are no longer inside. Without a pop in the list, 0 lets every
    // drop count.
    const [lastPop = 0] = drops.findLast(([, , , popped]) => popped === 1) ?? [];
    this.level = level / 1000;
    this.balloon = { number: pops, r: radiusFor(this.level), inside: [] };
    // These flights are never launched; they serve to make the same floaters that a landing would
    // add.
    for (const flight of flightsOf(this.props, lastPop)) this.addInside(flight);
  }

  /** Each flight starts behind the one before it, so they land in the order of their events. */
  private launch(fresh: readonly Flight[]): void {
    for (const flight of fresh) {
      // With nothing in the air, or the last flight at 0.3, this gives 0 and the flight starts at
      // once. Behind one that waits at -0.5 it gives -0.57.
      flight.progress = Math.min(0, (this.flights.at(-1)?.progress ?? 1) - STAGGER);
      this.flights.push(flight);
    }
    // A hidden page gets no frames. What it missed counts, but doesn't fly any more.
    const missed = this.flights.splice(0, this.flights.length - BALLOON_POP_LIMITS.drops);
    // Below the limit the delete count is negative, which splice takes as 0, so nothing is missed.
    if (missed.length === 0) return;
    const pops = missed.filter((flight) => flight.pops).length;
    if (pops > 0) this.balloon = { ...this.balloon, number: this.balloon.number + pops, inside: [] };
    // The oldest flight left may still be waiting for ones that were just removed. Moving all of
    // them forward by its wait starts it now and keeps the gaps.
    const wait = Math.max(0, -(this.flights[0]?.progress ?? 0));
    for (const flight of this.flights) flight.progress += wait;
  }

  private land(flight: Flight): void {
    this.level = flight.levelAfter;
    // A pop that lands during a tremble joins the one that is due and doesn't restart the clock.
    if (flight.pops) this.trembling ??= 0;
    // Each landing gives a push, so the balloon jolts even when the level hardly changes.
    this.swellSpeed += 120;
    this.addInside(flight);
  }

  private addInside({ floater }: Flight): void {
    // Makes a new array and keeps its newest 16; a like has no floater and changes nothing.
    if (floater) this.balloon.inside = [...this.balloon.inside, floater].slice(-INSIDE_MAX);
  }

  private pop(): void {
    // The debris needs the old balloon's radius, colour and gifts, so it goes first. The level
    // stays as the last landing set it, and the new balloon grows from 0 towards that.
    this.debris.burst(this.balloon);
    this.balloon = { number: this.balloon.number + 1, r: 0, inside: [] };
    this.swellSpeed = 0;
    this.trembling = null;
    boom(this.props.volume);
  }
}
