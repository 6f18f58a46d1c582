/*
 * Resolves one contact at a time, between two circles or between a circle and a wall, by moving
 * positions directly. A body's velocity is the gap between x, y and px, py, so shifting px, py
 * alone changes its speed without moving it.
 */
import type { JarBody } from './body.ts';
import { length } from './body.ts';
import type { JarWall } from './geometry.ts';
import { nearestOn } from './geometry.ts';

const RESTITUTION = 0.22;
const FRICTION = 0.32;
/** Overlap that is left alone, so that a pile comes to rest. */
const SLOP = 0.25;
const WAKE_DEPTH = 0.6;
const WAKE_SPEED = 0.6;
const IMPACT_FROM = 2.2;

function noteImpact(body: JarBody, closingSpeed: number): void {
  if (closingSpeed > IMPACT_FROM) body.impact = Math.max(body.impact, closingSpeed);
}

const wakes = (body: JarBody, depth: number) => depth > WAKE_DEPTH && !body.asleep && body.speed > WAKE_SPEED;

export function overlap(a: JarBody, b: JarBody): boolean {
  const dx = b.x - a.x;
  const dy = b.y - a.y;
  const reach = a.r + b.r;
  return dx * dx + dy * dy < reach * reach;
}

/** Parts two bodies; a sleeping one doesn't give way. Only a step's `first` pass changes velocities. */
export function resolvePair(a: JarBody, b: JarBody, first: boolean): void {
  const dx = b.x - a.x;
  const dy = b.y - a.y;
  const distance = length(dx, dy);
  // Radii 10 and 20 at distance 26 overlap by 4; less the slop that is 3.75, but the cap of 0.35 ×
  // 10 allows 3.5 in one call.
  const depth = Math.min(a.r + b.r - distance - SLOP, 0.35 * Math.min(a.r, b.r));
  // Coinciding centres give no direction to push in, and two sleepers would make the shares 0 / 0.
  if (distance === 0 || depth <= 0 || (a.asleep && b.asleep)) return;
  if (a.asleep && wakes(b, depth)) a.wake();
  if (b.asleep && wakes(a, depth)) b.wake();

  // Read after the waking above: a body just woken takes its share, while one still asleep gets 0
  // and the other moves the full depth.
  const inverseA = a.asleep ? 0 : a.inverseMass;
  const inverseB = b.asleep ? 0 : b.inverseMass;
  const shareA = inverseA / (inverseA + inverseB);
  const shareB = inverseB / (inverseA + inverseB);
  const nx = dx / distance;
  const ny = dy / distance;
  a.x -= nx * depth * shareA;
  a.y -= ny * depth * shareA;
  b.x += nx * depth * shareB;
  b.y += ny * depth * shareB;
  if (!first) return;

  // Measured after the push, so the parting counts as speed here. Negative along the normal means
  // closing.
  const vx = b.x - b.px - (a.x - a.px);
  const vy = b.y - b.py - (a.y - a.py);
  const normalSpeed = vx * nx + vy * ny;
  const slipX = (vx - normalSpeed * nx) * FRICTION;
  const slipY = (vy - normalSpeed * ny) * FRICTION;
  a.px -= slipX * shareA;
  a.py -= slipY * shareA;
  b.px += slipX * shareB;
  b.py += slipY * shareB;
  noteImpact(a, -normalSpeed);
  noteImpact(b, -normalSpeed);
}

/** Pushes a body off a wall, and tells whether it had to. */
export function resolveWall(body: JarBody, wall: JarWall, first: boolean): boolean {
  const { x, y, r } = body;
  const { nx, ny } = wall;
  const t = nearestOn(wall, x, y);
  const dx = x - (wall.ax + (wall.bx - wall.ax) * t);
  const dy = y - (wall.ay + (wall.by - wall.ay) * t);
  const side = dx * nx + dy * ny;
  // A centre up to r behind the wall is still brought back to the front; further behind, the wall
  // ignores it.
  if (side >= r || side < -r) return false;

  const vx = x - body.px;
  const vy = y - body.py;
  // Beside the wall the push follows its normal, beyond an end it points away from that end.
  if (t > 0 && t < 1) {
    body.x += nx * (r - side);
    body.y += ny * (r - side);
  } else {
    const distance = length(dx, dy);
    if (distance >= r || distance === 0) return false;
    body.x += dx * (r / distance - 1);
    body.y += dy * (r / distance - 1);
  }

  const normalSpeed = vx * nx + vy * ny;
  if (first && normalSpeed < 0) {
    // The velocity from before the push is rewritten: hitting at 5 leaves 1.1 outwards and 68% of
    // the slide.
    body.px = body.x - ((vx - normalSpeed * nx) * (1 - FRICTION) - normalSpeed * RESTITUTION * nx);
    body.py = body.y - ((vy - normalSpeed * ny) * (1 - FRICTION) - normalSpeed * RESTITUTION * ny);
    noteImpact(body, -normalSpeed);
  }
  return true;
}
