import type { JarBody } from './body.ts';
import { overlap, resolvePair, resolveWall } from './contacts.ts';
import type { JarWall } from './geometry.ts';
import { distanceTo } from './geometry.ts';
import { JAR_WALLS } from './jar.ts';

/** One pass over all contacts: the pairs, then the walls. Their order is part of the result. */
export interface Collider {
  pass(bodies: readonly JarBody[], first: boolean): void;
}

interface Cell {
  column: number;
  row: number;
  /** In the order of their ids. */
  bodies: JarBody[];
  /** The nine cells around it, itself among them. */
  around?: Cell[];
  /** The last pass in which a body was awake in it. */
  awakeIn: number;
  /** The same for the nine cells around it. */
  stirredIn: number;
}

const OFFSETS = [-1, 0, 1];
const WALL_CELL = 16;

const keyOf = (column: number, row: number) => column * 1024 + row;

type NearWalls = readonly { index: number; wall: JarWall }[];

/** The walls that a body may touch, by its radius and place. The jar never changes, so all worlds share them. */
const nearbyWalls = new Map<number, NearWalls>();
/** Of most places, one list for them all. */
const NO_WALLS: NearWalls = [];

function wallsNear({ x, y, r }: JarBody): NearWalls {
  const column = Math.floor(x / WALL_CELL);
  const row = Math.floor(y / WALL_CELL);
  const size = Math.ceil(r / 4);
  const key = keyOf(column, row) * 32 + size;
  let walls = nearbyWalls.get(key);
  if (!walls) {
    const reach = size * 4 + 0.75 * WALL_CELL;
    const near = JAR_WALLS.flatMap((wall, index) =>
      distanceTo(wall, (column + 0.5) * WALL_CELL, (row + 0.5) * WALL_CELL) <= reach ? [{ index, wall }] : [],
    );
    walls = near.length ? near : NO_WALLS;
    nearbyWalls.set(key, walls);
  }
  return walls;
}

/** A push may bring other walls within reach, so the rest are looked up anew after each. */
function collideWalls(body: JarBody, first: boolean, after = -1): void {
  for (const { index, wall } of wallsNear(body)) {
    if (index > after && resolveWall(body, wall, first)) return collideWalls(body, first, index);
  }
}

/** Skips what cannot touch: walls out of reach, and sleepers with nobody awake nearby. */
export class GridCollider implements Collider {
  private readonly cells = new Map<number, Cell>();
  /** The bodies as last filed, and each one's cell. */
  private filed: readonly JarBody[] = [];
  private homes: Cell[] = [];
  private passes = 0;

  constructor(private readonly cellSize: number) {}

  /** `bodies` must be a new list whenever one came or went. */
  pass(bodies: readonly JarBody[], first: boolean): void {
    this.passes++;
    this.file(bodies);
    let index = 0;
    for (const body of bodies) {
      const home = this.homes[index++];
      if (home?.stirredIn === this.passes) this.collideNeighbours(body, home, first);
    }
    for (const body of bodies) if (!body.asleep) collideWalls(body, first);
  }

  private collideNeighbours(a: JarBody, home: Cell, first: boolean): void {
    for (const cell of this.around(home)) {
      if (a.asleep && cell.awakeIn !== this.passes) continue;
      for (const b of cell.bodies) {
        if (b.id <= a.id || (a.asleep && b.asleep) || !overlap(a, b)) continue;
        const sleeper = a.asleep ? a : b.asleep ? b : null;
        resolvePair(a, b, first);
        if (sleeper && !sleeper.asleep) this.stir(sleeper === a ? home : cell);
      }
    }
  }

  private file(bodies: readonly JarBody[]): void {
    if (bodies !== this.filed) {
      for (const home of this.homes) home.bodies = [];
      this.homes = [];
      this.filed = bodies;
    }
    let index = 0;
    for (const body of bodies) {
      const home = this.homeOf(body, this.homes[index]);
      this.homes[index++] = home;
      if (!body.asleep) this.stir(home);
    }
  }

  private homeOf(body: JarBody, last: Cell | undefined): Cell {
    const column = Math.floor(body.x / this.cellSize);
    const row = Math.floor(body.y / this.cellSize);
    if (last?.column === column && last.row === row) return last;
    last?.bodies.splice(last.bodies.indexOf(body), 1);
    const home = this.cellAt(column, row);
    home.bodies.splice(home.bodies.findLastIndex(({ id }) => id < body.id) + 1, 0, body);
    return home;
  }

  private stir(home: Cell): void {
    if (home.awakeIn === this.passes) return;
    home.awakeIn = this.passes;
    for (const cell of this.around(home)) cell.stirredIn = this.passes;
  }

  private around(home: Cell): Cell[] {
    home.around ??= OFFSETS.flatMap((dx) =>
      OFFSETS.map((dy) => this.cellAt(home.column + dx, home.row + dy)),
    );
    return home.around;
  }

  private cellAt(column: number, row: number): Cell {
    const cell = this.cells.get(keyOf(column, row)) ?? { column, row, bodies: [], awakeIn: 0, stirredIn: 0 };
    this.cells.set(keyOf(column, row), cell);
    return cell;
  }
}
