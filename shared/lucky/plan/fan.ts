/*
 * Plans the fan: the cards open into a hand, a pip swings over them and comes to rest on the
 * winner, and the card is then revealed. Each phase starts where the one before it ends, so a
 * changed duration moves everything after it. The swing is sampled into a list of angles, and the
 * ticks are worked out from those same samples, which keeps sound and picture together.
 */
import { clamp } from '../../limits.ts';
import { mulberry32 } from '../../random.ts';
import { LUCKY_DECK_MAX_CARDS } from '../designs.ts';
import { LUCKY_FAN_GEOMETRY as FAN } from '../geometry.ts';
import { cueAt, thinnedCues, tickCues } from './cues.ts';
import { cardPlanHead, winnerPlace } from './head.ts';
import { sequence, toRadians, toThousandths } from './math.ts';
import { LUCKY_EASING, LUCKY_TIMING, paced } from './timing.ts';
import type { FanBlock, FanSlot, LuckyPlannerInput, LuckyPlanOf } from './types.ts';

/**
 * Mixed into the seed so that the choice of side does not repeat the first draw of a generator
 * started from the plain seed.
 */
const SEED_STREAM = 0x27d4eb2f;
const PENDULUM_SAMPLES = 72;
const DECAY = 1.7;
const TIMING = LUCKY_TIMING.fan;

/**
 * Seven cards lie 48 / 6 = 8 degrees apart, while four or fewer keep the maximum of 16. A single
 * card gets 0, which avoids dividing by zero.
 */
export const fanStepDeg = (count: number): number =>
  count > 1 ? Math.min(FAN.maxStepDeg, FAN.spanDeg / (count - 1)) : 0;

/**
 * Half the hand plus the overswing: for seven cards 3 × 8 + 5 = 29 degrees.
 */
export const fanSwingLimitDeg = (count: number): number =>
  ((count - 1) / 2) * fanStepDeg(count) + FAN.swingOverDeg;

/** A point on a circle about the hand's pivot, from the top of that circle. */
export const fanOffset = (angleDeg: number, radius: number = FAN.pivotRadius) => ({
  x: radius * Math.sin(toRadians(angleDeg)),
  y: radius - radius * Math.cos(toRadians(angleDeg)),
});

export const fanSlots = (count: number): FanSlot[] =>
  sequence(count, (slot) => {
    // Centred on the middle of the hand: seven cards run from -24 to 24 degrees in steps of 8.
    const angleDeg = (slot - (count - 1) / 2) * fanStepDeg(count);
    return { slot, angleDeg, ...fanOffset(angleDeg) };
  });

/** A damped swing, squeezed through tanh so that it never leaves the hand. */
function swing(count: number, winnerDeg: number, seed: number): FanBlock['pendulum'] {
  const limit = fanSwingLimitDeg(count);
  // The pip starts on the side away from the winner. A winner in the exact middle has sign 0, so
  // the seed chooses the side.
  const side = -Math.sign(winnerDeg) || (mulberry32(seed ^ SEED_STREAM)() < 0.5 ? -1 : 1);
  // `atanh` is infinite at -1 and 1, hence the clamp.
  const stretch = (deg: number) => Math.atanh(clamp(deg / limit, { min: -0.999, max: 0.999 }));
  const rest = stretch(winnerDeg);
  // Makes the first sample lie one degree inside the limit: with a winner at 16 degrees in a hand
  // of seven, the pip starts at -28.
  const amplitude = stretch(side * (limit - 1)) - rest;
  return sequence(PENDULUM_SAMPLES + 1, (sample) => {
    const offset = sample / PENDULUM_SAMPLES;
    const stretched = rest + amplitude * (1 - offset) ** DECAY * Math.cos(Math.PI * TIMING.swings * offset);
    // The last sample takes the winner's angle itself, so the pip doesn't rest slightly off
    // through the trip via `atanh` and `tanh`.
    return { offset, deg: toThousandths(offset === 1 ? winnerDeg : limit * Math.tanh(stretched)) };
  });
}

/** The offsets, ascending, at which the pip passes over a card. */
function crossings(pendulum: FanBlock['pendulum'], slots: readonly FanSlot[]): number[] {
  const offsets = pendulum.flatMap((from, sample) => {
    // The last sample is paired with itself. An empty range holds no card, so the division below
    // never meets a zero difference.
    const to = pendulum[sample + 1] ?? from;
    return slots
      .filter(
        ({ angleDeg }) => angleDeg > Math.min(from.deg, to.deg) && angleDeg <= Math.max(from.deg, to.deg),
      )
      .map(
        ({ angleDeg }) =>
          from.offset + ((to.offset - from.offset) * (angleDeg - from.deg)) / (to.deg - from.deg),
      );
  });
  // Within one step the cards come in slot order, which is backwards when the pip moves left;
  // `thinTimes` needs ascending times.
  return offsets.sort((a, b) => a - b);
}

export function planCardsFan(input: LuckyPlannerInput): LuckyPlanOf<'fan'> | null {
  const count = Math.min(input.items.length, LUCKY_DECK_MAX_CARDS.fan);
  const slots = fanSlots(count);
  // The place is looked up among the dealt cards only, and without a slot for it there is no plan.
  const winner = slots[winnerPlace(input, count)];
  if (!winner) return null;

  const several = count > 1;
  const { settleMs, revealMs } = TIMING;
  const openStartMs = LUCKY_TIMING.enterMs;
  const openStaggerMs = several ? TIMING.openStaggerMs : 0;
  const openMs = paced(TIMING.openMs, input.pace, TIMING.minOpenMs);
  // The sweep waits for the last card, which starts after all the staggers and then needs its own
  // `openMs`.
  const sweepStartMs = openStartMs + (count - 1) * openStaggerMs + openMs;
  const sweepMs = several ? paced(TIMING.sweepMs, input.pace, TIMING.minSweepMs) : 0;
  const settleStartMs = sweepStartMs + sweepMs;
  const landMs = settleStartMs + settleMs;
  // A lone card has nothing to sweep over: no samples, no ticks, and the settling begins as soon
  // as it is open.
  const pendulum = several ? swing(count, winner.angleDeg, input.seed) : [];
  const passTimes = crossings(pendulum, slots).map((offset) => sweepStartMs + offset * sweepMs);

  return {
    kind: 'cards',
    design: 'fan',
    ...cardPlanHead(input, {
      motion: { open: sweepStartMs - openStartMs, sweep: sweepMs, settle: settleMs },
      revealMs,
      readable: 'revealed',
      cues: [
        ...thinnedCues(
          'deal',
          sequence(count, (slot) => openStartMs + slot * openStaggerMs),
        ),
        ...tickCues(passTimes, sweepStartMs, sweepMs),
        cueAt('land', settleStartMs, 1),
        cueAt('flip', landMs + 0.3 * revealMs, 1),
      ],
    }),
    fan: {
      slots,
      winnerSlot: winner.slot,
      openStartMs,
      openStaggerMs,
      openMs,
      openEasing: LUCKY_EASING.standard,
      sweepStartMs,
      sweepMs,
      pendulum,
      settleStartMs,
      settleMs,
      revealStartMs: landMs,
      revealMs,
    },
  };
}
