/*
 * Checks the planned times against fixed numbers, then plays every design over many seeds and
 * works out from the motion alone where it stops. The same runs check the speed limits and that
 * reduced effects leave the timing alone. The remaining tests cover fallbacks, the selector's path
 * and laps, cue thinning and pace.
 */
import { expect, test } from 'vitest';
import type { LuckyDesign } from '../designs.ts';
import {
  isLuckyCardDesign,
  LUCKY_CARD_DESIGNS,
  LUCKY_DECK_MAX_CARDS,
  LUCKY_WHEEL_DESIGNS,
} from '../designs.ts';
import { thinTimes } from './cues.ts';
import { gridFor } from './grid.ts';
import { mod, sequence } from './math.ts';
import { planTimeline } from './plan-timeline.ts';
import { chooseLaps, loopPath } from './spotlight.ts';
import { luckyPace } from './timing.ts';
import type { LuckyPlan, LuckyPlanInput } from './types.ts';

/**
 * Each id is the item's index as text, so a slot number read from a plan can be compared with
 * winnerId directly. The weights differ, which gives the classic wheel slices of unequal size.
 */
const inputOf = (design: LuckyDesign, count: number, more: Partial<LuckyPlanInput> = {}): LuckyPlanInput => ({
  kind: isLuckyCardDesign(design) ? 'cards' : 'wheel',
  design,
  items: sequence(count, (index) => ({ id: `${index}`, weight: 1 + ((index * 7) % 30) })),
  winnerId: '0',
  seed: 42,
  ...more,
});

const timesOf = (plan: LuckyPlan | null) =>
  plan && [plan.landMs, plan.revealEndMs, plan.fireMs, plan.durationMs];

// The times are in the order of timesOf. For orbit, 300 + 5000 lands at 5300, the plate ends 500
// later, and firing comes 400 after landing. A hold of 1000 is raised to 1200, one of 9000 cut to
// 6000, and a pace of 0.2 counts as 0.45.
test.each<[LuckyDesign, number, Partial<LuckyPlanInput>, number[]]>([
  ['classic', 8, {}, [5500, 6000, 5900, 8600]],
  ['classic', 8, { fireOn: 'start', holdMs: 1000 }, [5500, 6000, 0, 7600]],
  ['reel', 8, { pace: 0.2 }, [2640, 3140, 3040, 5740]],
  ['carousel', 8, { holdMs: 9000 }, [5500, 6000, 5900, 12_400]],
  ['orbit', 8, {}, [5300, 5800, 5700, 8400]],
  ['spotlight', 1, {}, [2250, 2850, 3250, 4850]],
  ['spotlight', 9, {}, [6570, 7170, 7570, 9170]],
  ['topcard', 1, {}, [3050, 3350, 3450, 5350]],
  ['topcard', 1, { pace: 0.45 }, [2200, 2500, 2600, 4500]],
  ['fan', 7, {}, [5320, 6020, 6420, 8020]],
  ['tiles', 12, {}, [3300, 3900, 3700, 5900]],
  ['tiles', 1, {}, [1500, 2100, 1900, 4100]],
])('%s of %i with %o lands, reveals, fires and ends at %j', (design, count, more, times) => {
  expect(timesOf(planTimeline(inputOf(design, count, more)))).toEqual(times);
});

/** The item at which a viewer sees the motion stop, worked out from the motion alone. */
function stopsAt(plan: LuckyPlan): string | undefined {
  switch (plan.design) {
    case 'classic': {
      // Turning the wheel one way moves the pointer the other way over its slices, hence the minus
      // sign.
      const underPointer = mod(-plan.wheel.rotationDeg, 360);
      return plan.wheel.slices.find(({ endDeg }) => underPointer < endDeg)?.id;
    }
    case 'reel':
      // Undoes reelTranslateFor: 540 less the offset is the place on the strip under the marker,
      // and a tile takes 216 px of it.
      return plan.reel.tiles[Math.floor((540 - plan.reel.endX) / 216)];
    case 'carousel':
      // Row 0 is the lowest, so the rows are reversed to count from the top as the offset does.
      return plan.carousel.rows.toReversed()[Math.floor((520 - plan.carousel.endY) / 140)];
    case 'orbit':
      // The remainder drops the full laps that endDeg still contains.
      return `${Math.round((plan.orbit.endDeg / 360) * plan.orbit.count) % plan.orbit.count}`;
    case 'spotlight':
      return `${plan.spotlight.selectorKeyframes.at(-1)?.slot}`;
    case 'fan': {
      const deg = plan.fan.pendulum.at(-1)?.deg ?? 0;
      return `${plan.fan.slots.findIndex(({ angleDeg }) => Math.abs(angleDeg - deg) < 0.01)}`;
    }
    case 'tiles':
      // A single tile has no passes, which leaves slot 0.
      return `${plan.tiles.passes.at(-1)?.[plan.tiles.winnerSlot] ?? 0}`;
    case 'topcard':
      return plan.winnerId;
  }
}

function expectPhotosafe(plan: LuckyPlan, reduced: boolean): void {
  // The small margin lets a plan sit exactly on the limit, as toBeLessThan is strict.
  const degCap = (reduced ? 540 : 900) + 1e-6;
  if (plan.design === 'classic') expect(plan.wheel.peakDegPerSecond).toBeLessThan(degCap);
  if (plan.design === 'orbit')
    expect(plan.orbit.peakDegPerSecond).toBeLessThan(Math.min(degCap, (15 * 360) / plan.orbit.count + 1e-6));
  if (plan.design === 'reel') expect(plan.reel.peakTilesPerSecond).toBeLessThanOrEqual(15);
  if (plan.design === 'carousel') expect(plan.carousel.peakRowsPerSecond).toBeLessThanOrEqual(12);
  if (plan.design === 'spotlight') {
    const { hops, grid } = plan.spotlight;
    // A full round visits each card once, so the shortest hop times the number of cards is the
    // least time before a card lights up again. It must reach 600 ms, less a little rounding.
    for (const { durationMs } of hops) expect(durationMs * grid.count).toBeGreaterThan(599.99);
  }
  const ticks = plan.cues.filter(({ cue }) => cue === 'tick').map(({ atMs }) => atMs);
  // Thinning the ticks once more must drop none; 66 ms is just under the 66.7 ms that 15 ticks a
  // second leave between them.
  expect(thinTimes(ticks, 66)).toEqual(ticks);
}

test.each([...LUCKY_WHEEL_DESIGNS, ...LUCKY_CARD_DESIGNS])(
  '%s stops on the winner, within the speed limits, at the same time with reduced effects',
  (design) => {
    const most = isLuckyCardDesign(design) ? LUCKY_DECK_MAX_CARDS[design] : 12;
    // With at most 12 items, 144 seeds pair each count with each winner's place: seed 17 gives 6
    // items and winner 1.
    for (let seed = 0; seed < 144; seed++) {
      const count = 1 + (seed % most);
      const winnerId = `${Math.floor(seed / most) % count}`;
      const input = inputOf(design, count, { seed, winnerId, pace: [1, 0.6, 0.45, 1, 0.45][seed % 5] });
      for (const reducedEffects of [false, true]) {
        const plan = planTimeline({ ...input, reducedEffects });
        expect(plan && stopsAt(plan)).toBe(winnerId);
        // The plain plan must have the same times, so a stage with reduced effects stays in step
        // with the others.
        expect(timesOf(plan)).toEqual(timesOf(planTimeline(input)));
        if (plan) expectPhotosafe(plan, reducedEffects);
      }
    }
  },
);

test('a winner that the design does not show gives no plan, and a foreign design the default', () => {
  expect(planTimeline(inputOf('fan', 8, { winnerId: '7' }))).toBeNull();
  expect(planTimeline(inputOf('reel', 8, { winnerId: 'gone' }))).toBeNull();
  expect(planTimeline(inputOf('orbit', 3, { kind: 'cards' }))?.design).toBe('spotlight');
  // Every plain object inherits a property called constructor, so a careless lookup by name would
  // find something here.
  expect(planTimeline({ ...inputOf('reel', 3), design: 'constructor' })?.design).toBe('classic');
});

test('the selector goes round the grid, in as many laps as make its last hop slow', () => {
  expect([4, 5, 7, 9].map((count) => loopPath(gridFor(count)).join(''))).toEqual([
    '0132',
    '01243',
    '0125634',
    '012587634',
  ]);
  const lapsAt = (dist: number) =>
    chooseLaps({ n: 3, dist, hopMinMs: 200, selectMs: 3600, maxLaps: 4, targetMaxHopMs: 600 });
  // Four laps leave 1200 ms to spare, for a last hop of 487 ms, which is 113 off the target; three
  // laps would give 765 ms, 165 off.
  expect(lapsAt(0)).toEqual({ laps: 4, hops: 12, maxHopMs: expect.closeTo(487, 0) });
  // One more step turns the choice: three laps miss the target by only 55 ms, and four by about
  // 178.
  expect(lapsAt(1)).toEqual({ laps: 3, hops: 10, maxHopMs: expect.closeTo(655, 0) });
});

test('a dropped cue is not what the next one is measured from', () => {
  expect(thinTimes([0, 50, 70, 140])).toEqual([0, 70, 140]);
});

test('a deep queue quickens the pace, in fast mode only', () => {
  // The depths lie on both sides of the two thresholds, 3 and 6.
  expect([2, 3, 5, 6].map((depth) => luckyPace(depth, true))).toEqual([1, 0.6, 0.6, 0.45]);
  expect(luckyPace(50, false)).toBe(1);
});
