/*
 * Plays whole piles through the real physics and checks where they end up. Gifts come from a
 * seeded generator, so a failing case repeats exactly. Piles are filled either at once by a
 * rebuild or frame by frame through the queue, and one test swaps in a collider without shortcuts
 * as the reference.
 */
import { expect, test } from 'vitest';
import { mulberry32 } from '#shared/random.ts';
import type { JarBody } from './physics/body.ts';
import type { Collider } from './physics/collider.ts';
import { resolvePair, resolveWall } from './physics/contacts.ts';
import { distanceTo } from './physics/geometry.ts';
import { giftRadius, JAR_WALLS } from './physics/jar.ts';
import { Pile } from './pile.ts';

const NORMAL = { scale: 1, bigMax: 2 };
const LARGE = { scale: 1.3, bigMax: 2 };
const VALUES = [1, 1, 1, 1, 5, 10, 30, 99, 299, 1000, 30_000];

/**
 * The seed is part of each id, and the pile derives a gift's entry from its id, so lists with
 * different seeds also fall differently.
 */
function gifts(count: number, seed = 1) {
  const random = mulberry32(seed);
  return Array.from({ length: count }, (_, index) => ({
    id: `${seed}:${index + 1}`,
    seq: index + 1,
    image: `${index + 1}`,
    value: VALUES[Math.floor(random() * VALUES.length)] ?? 1,
  }));
}

function rebuilt(pile: Pile, drops: ReturnType<typeof gifts>): Pile {
  // A rebuild is a generator: nothing moves until it is drained.
  Array.from(pile.rebuild(drops));
  return pile;
}

/**
 * Stops after 6000 frames, 100 seconds of play, so a pile that never rests fails the expectation
 * instead of hanging.
 */
function playOut(pile: Pile, watch?: () => void): void {
  for (let frame = 0; frame < 6000 && pile.isBusy; frame++) {
    pile.advance(1 / 60);
    watch?.();
  }
  expect(pile.isBusy).toBe(false);
}

/** Skips nothing: every neighbour, every wall. */
const plainCollider = (cellSize: number): Collider => ({
  pass(bodies, first) {
    // Cells are taken once, before any push, because the grid also files its bodies only at the
    // start of a pass.
    const filed = bodies.map((body) => ({
      body,
      column: Math.floor(body.x / cellSize),
      row: Math.floor(body.y / cellSize),
    }));
    // Column, then row, is the order in which the grid visits neighbouring cells. The sort is
    // stable, so bodies within a cell stay in id order. Another order would give another pile.
    const byCell = filed.toSorted((a, b) => a.column - b.column || a.row - b.row);
    for (const a of filed) {
      for (const b of byCell) {
        const isNear = Math.abs(a.column - b.column) <= 1 && Math.abs(a.row - b.row) <= 1;
        if (isNear && b.body.id > a.body.id) resolvePair(a.body, b.body, first);
      }
    }
    for (const body of bodies) if (!body.asleep) for (const wall of JAR_WALLS) resolveWall(body, wall, first);
  },
});

function hanging({ world: { bodies } }: Pile): JarBody[] {
  // Held means within 2 pixels of a wall, or of a body whose centre is lower.
  const isHeld = ({ x, y, r }: JarBody) =>
    JAR_WALLS.some((wall) => distanceTo(wall, x, y) < r + 2) ||
    bodies.some((other) => other.y > y && Math.hypot(other.x - x, other.y - y) < other.r + r + 2);
  return bodies.filter((body) => !body.inJar && !isHeld(body));
}

/** The newest 34 stay beside the jar, but for a few that rolled out of sight. */
function keptBeside({ world: { bodies } }: Pile): boolean {
  const { length } = bodies.filter(({ inJar }) => !inJar);
  return length > 25 && length <= 34;
}

// From 199 coins on, a gift is enlarged by at least a fifth: 21.28 × 1.2 = 25.54. Values above
// 30,000 count as 30,000, hence 48 for a million.
test.each([
  [1, 14.4],
  [198, 21.28],
  [199, 25.54],
  [1000, 32.44],
  [1e6, 48],
])('a gift of %i coins has a radius of %d', (value, radius) => {
  expect(giftRadius(value, NORMAL)).toBeCloseTo(radius, 1);
});

test('a gift falls into the jar, is heard, and comes to rest on its floor', () => {
  const pile = new Pile(NORMAL);
  pile.enqueue(gifts(1));
  playOut(pile);
  const [body] = pile.world.bodies;
  expect(body).toMatchObject({ inJar: true, asleep: true, y: expect.closeTo(554 - (body?.r ?? 0)) });
  // Weaker hits than 2.2 are not noted at all.
  expect(body?.impact).toBeGreaterThan(2.2);
  expect(pile.isFull).toBe(false);
});

test('the shortcuts change nothing: body by body it is the plain pile', () => {
  const fast = rebuilt(new Pile(LARGE), gifts(100));
  const plain = rebuilt(new Pile(LARGE, plainCollider), gifts(100));
  // Fewer than were dropped, so the comparison covers removals too.
  expect(fast.world.bodies.length).toBeLessThan(100);
  expect(fast.world.bodies).toEqual(plain.world.bodies);
});

test.each([1, 2, 3])(
  'a rebuilt jar that overflows is silent and settled, with nothing in the air (%i)',
  (seed) => {
    const pile = rebuilt(new Pile(NORMAL), gifts(300, seed));
    expect(pile).toMatchObject({ isFull: true, isBusy: false });
    expect(keptBeside(pile)).toBe(true);
    expect(pile.world.bodies.filter(({ impact }) => impact > 0)).toEqual([]);
    expect(hanging(pile)).toEqual([]);
  },
);

test("live, a full jar's contents stay put while the oldest of the overflow fade", () => {
  const pile = rebuilt(new Pile(LARGE), gifts(100));
  const contents = () =>
    pile.world.bodies.filter(({ frozen }) => frozen).map(({ id, x, y }) => ({ id, x, y }));
  const before = contents();
  let hasFaded = false;
  pile.enqueue(gifts(60, 2));
  playOut(pile, () => {
    // Must be watched during play, since the pile stays busy until the last fade has ended.
    hasFaded ||= pile.fading.size > 0;
  });
  expect(hasFaded).toBe(true);
  // More bodies may freeze meanwhile, but each earlier one must keep its exact place.
  expect(contents()).toEqual(expect.arrayContaining(before));
  expect(keptBeside(pile)).toBe(true);
  expect(hanging(pile)).toEqual([]);
});

test('however long gifts come, the jar holds no more than can be seen', () => {
  const pile = rebuilt(new Pile(NORMAL), gifts(300));
  pile.enqueue(gifts(300, 2));
  let most = 0;
  playOut(pile, () => {
    // The peak matters here, as the surplus is gone again by the end.
    most = Math.max(most, pile.world.bodies.length);
  });
  expect(most).toBeLessThan(220);
});

test('of the gifts that a hidden page collects, the newest 300 drop, one at a time', () => {
  const pile = new Pile(NORMAL);
  for (const drop of gifts(1000)) pile.enqueue([drop]);
  // Gifts leave 0.085 seconds apart, starting with the first step, so 0.2 seconds let out three.
  pile.advance(0.2);
  expect(pile.world.bodies.map((body) => pile.images.get(body))).toEqual(['701', '702', '703']);
});
