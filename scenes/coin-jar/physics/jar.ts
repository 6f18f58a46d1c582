import type { Leg, Point } from './geometry.ts';
import { facing, mirror, toPath, toPoints } from './geometry.ts';

export const CENTRE_X = 400;
export const MOUTH_Y = 80;
/** Half the opening, and the lip beside it. */
export const HEAP_HALF_WIDTH = 108 + 16;

const CENTRE: Point = [CENTRE_X, 360];
const FLOOR_Y = 568;
const INNER_WIDTH = 320;
const BIG_FROM = 199;
const BIGGEST_VALUE = 30_000;
/** Bodies are smaller than their pictures, which have empty corners. */
export const GIFT_BODY = 0.84;

const line = (x: number, y: number): Leg => ({ to: [x, y] });
const curve = (first: Point, second: Point, to: Point): Leg => ({ via: [first, second], to });

const INNER = mirror(
  [
    line(292, MOUTH_Y),
    line(292, 132),
    curve([292, 170], [240, 176], [240, 222]),
    line(240, 508),
    curve([240, 538], [256, 554], [286, 554]),
    line(CENTRE_X, 554),
  ],
  CENTRE_X,
);

const OUTER = mirror(
  [
    line(279, 76),
    line(279, 101),
    line(282, 104),
    line(282, 132),
    curve([282, 176], [228, 182], [228, 224]),
    line(228, 512),
    curve([228, 548], [248, FLOOR_Y], [286, FLOOR_Y]),
    line(CENTRE_X, FLOOR_Y),
  ],
  CENTRE_X,
);

/** The glass as it is drawn: on both sides it begins under the lip. */
export const INNER_PATH = toPath([line(292, 92), ...INNER.slice(1, -1), line(508, 92)]);

export const INNER_REGION = toPoints(INNER);

const slope = (from: Point, to: Point) => facing([from, to], [(from[0] + to[0]) / 2, 0]);

/** Their order is part of the result. The rims slope inwards, so that a gift that clips the lip slides in. */
export const JAR_WALLS = [
  ...facing(INNER_REGION, CENTRE),
  ...facing(toPoints(OUTER), CENTRE, true),
  ...slope([279, 76], [292, 86]),
  ...slope([521, 76], [508, 86]),
  ...slope([-3000, FLOOR_Y], [3800, FLOOR_Y]),
];

export interface GiftSizing {
  scale: number;
  /** How much larger the biggest gifts are. */
  bigMax: number;
}

/** The radius of a gift's picture. */
export function giftRadius(value: number, { scale, bigMax }: GiftSizing): number {
  const magnitude = Math.log10(Math.min(BIGGEST_VALUE, Math.max(1, value)));
  const top = Math.log10(BIGGEST_VALUE);
  const base = ((0.09 + 0.06 * Math.sqrt(magnitude / top)) * INNER_WIDTH * scale) / 2;
  if (value < BIG_FROM) return base;
  const bigness = (magnitude - Math.log10(BIG_FROM)) / (top - Math.log10(BIG_FROM));
  return base * (1 + (bigMax - 1) * (0.2 + 0.8 * bigness));
}
