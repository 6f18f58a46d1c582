/*
 * Plans a card play in which a selector hops round the dealt grid, ever slower, and stops on the
 * winner. The order is cut, deal, select, settle, reveal, and each start time is built from the
 * end of the step before. The seed picks where the selector starts; laps and hop lengths are then
 * fitted so that the hops fill the selection time exactly.
 */
import { mulberry32 } from '../../random.ts';
import { LUCKY_DECK_MAX_CARDS } from '../designs.ts';
import { cueAt, thinnedCues, tickCues } from './cues.ts';
import { planCut } from './cut.ts';
import { gridFor } from './grid.ts';
import { cardPlanHead, winnerPlace } from './head.ts';
import { mod, sequence, TOLERANCE } from './math.ts';
import { LUCKY_EASING, LUCKY_TIMING, MIN_REVISIT_MS, paced } from './timing.ts';
import type { CardGrid, LuckyPlannerInput, LuckyPlanOf } from './types.ts';

const TIMING = LUCKY_TIMING.spotlight;

/** The selector's way: round the edge and through the middle of three rows, else a snake. */
export function loopPath({ rows, slots }: CardGrid): number[] {
  // Absent rows become empty lists, so one or two rows need no case of their own.
  const [top = [], middle = [], bottom = []] = sequence(rows, (row) =>
    slots.filter((slot) => slot.row === row).map(({ slot }) => slot),
  );
  if (rows < 3) return [...top, ...middle.reverse()];
  // For 9 cards this gives 0 1 2, 5, 8 7 6, 3 4: the middle row's last card on the way down, the
  // rest of that row on the way back.
  return [...top, ...middle.slice(-1), ...bottom.reverse(), ...middle.slice(0, -1)];
}

export const hopEase = (share: number): number => share * share;

/**
 * The first hop takes the shortest time and the last the longest, with most of the slowing near
 * the end. A lone hop gets the longest, which also avoids dividing by zero.
 */
export const hopDurations = (hops: number, shortestMs: number, longestMs: number): number[] =>
  sequence(hops, (hop) => shortestMs + (longestMs - shortestMs) * hopEase(hops > 1 ? hop / (hops - 1) : 1));

type LapChoice = Record<'n' | 'dist' | 'hopMinMs' | 'selectMs' | 'maxLaps' | 'targetMaxHopMs', number>;

/** The number of laps whose last, slowest hop comes nearest to the target. */
export function chooseLaps({ n, dist, hopMinMs, selectMs, maxLaps, targetMaxHopMs }: LapChoice) {
  let best = { laps: 1, hops: n + dist, maxHopMs: hopMinMs };
  let bestMiss = Number.POSITIVE_INFINITY;
  for (let laps = 1; laps <= maxLaps; laps++) {
    const hops = laps * n + dist;
    const spareMs = selectMs - hops * hopMinMs;
    // More laps only leave less time, so the search can stop here. The tolerance keeps a lap count
    // that fits exactly from being lost to rounding.
    if (spareMs < -TOLERANCE) break;
    // Solves for the longest hop that makes all hops add up to selectMs: the spare time is shared
    // out by the easing weights, and the last hop has weight 1.
    const maxHopMs = hopMinMs + spareMs / hopDurations(hops, 0, 1).reduce((sum, share) => sum + share);
    const miss = Math.abs(maxHopMs - targetMaxHopMs);
    // On a tie the later choice wins, which is the one with more laps.
    if (miss > bestMiss + 1e-9) continue;
    best = { laps, hops, maxHopMs };
    bestMiss = miss;
  }
  return best;
}

function planSelection(
  { seed, pace }: LuckyPlannerInput,
  loop: number[],
  winnerSlot: number,
  startMs: number,
) {
  const n = loop.length;
  // A round of n hops must last at least MIN_REVISIT_MS: 3 cards need 200 ms a hop, while 9 would
  // need only 67 and get the floor of 150.
  const hopMinMs = Math.max(TIMING.minHopFloorMs, Math.ceil(MIN_REVISIT_MS / n));
  // With one or two cards there is no selection; the selector stands on the winner from the start.
  if (n < 3) return { hopMinMs, startSlot: winnerSlot, laps: 0, selectMs: 0, hops: [] };

  const start = Math.floor(mulberry32(seed)() * n);
  const slotAfter = (steps: number) => loop[(start + steps) % n] ?? winnerSlot;
  // Steps forward along the loop from the start to the winner, so any number of whole laps plus
  // dist ends on the winner.
  const dist = mod(loop.indexOf(winnerSlot) - start, n);
  // One lap has to fit even at a fast pace. With 9 cards, dist 8 and pace 0.45, 1620 ms is
  // stretched to 17 * 150 = 2550 ms.
  const selectMs = Math.max(paced(TIMING.selectMs, pace, 0), (n + dist) * hopMinMs);
  const choice = chooseLaps({
    n,
    dist,
    hopMinMs,
    selectMs,
    maxLaps: TIMING.maxLaps,
    targetMaxHopMs: TIMING.maxHopMs,
  });
  let atMs = startMs;
  const hops = hopDurations(choice.hops, hopMinMs, choice.maxHopMs).map((durationMs, hop) => {
    atMs += durationMs;
    return { slot: slotAfter(hop + 1), atMs, durationMs };
  });
  return { hopMinMs, startSlot: slotAfter(0), laps: choice.laps, selectMs, hops };
}

export function planCardsSpotlight(input: LuckyPlannerInput): LuckyPlanOf<'spotlight'> | null {
  const count = Math.min(input.items.length, LUCKY_DECK_MAX_CARDS.spotlight);
  const winnerSlot = winnerPlace(input, count);
  if (winnerSlot < 0) return null;
  const grid = gridFor(count);
  const loop = loopPath(grid);

  const cut = planCut('spotlight', input.pace);
  const dealStaggerMs = paced(TIMING.dealStaggerMs, input.pace, TIMING.minDealStaggerMs);
  const dealFlightMs = paced(TIMING.dealFlightMs, input.pace, TIMING.minDealFlightMs);
  // The last card leaves after all the staggers and then needs its whole flight: 8 * 90 + 450 =
  // 1170 ms for 9 cards.
  const dealMs = (count - 1) * dealStaggerMs + dealFlightMs;
  const dealTimes = sequence(count, (slot) => cut.endMs + slot * dealStaggerMs);
  const selectStartMs = cut.endMs + dealMs;
  const selection = planSelection(input, loop, winnerSlot, selectStartMs);
  const { hops, selectMs } = selection;
  const settleStartMs = selectStartMs + selectMs;
  const { settleMs, revealOthersMs, revealWinnerMs } = TIMING;

  // The head derives landMs from these lengths and not from settleStartMs, so a change to a step
  // has to reach both.
  const head = cardPlanHead(input, {
    motion: { cut: cut.ms, deal: dealMs, select: selectMs, settle: settleMs },
    revealMs: Math.max(revealOthersMs, revealWinnerMs),
    readable: 'revealed',
    cues: [
      ...cut.cues,
      ...thinnedCues('deal', dealTimes),
      ...thinnedCues(
        'flip',
        dealTimes.map((time) => time + dealFlightMs / 2),
      ),
      ...tickCues(
        hops.map((hop) => hop.atMs),
        selectStartMs,
        selectMs,
      ),
      cueAt('land', settleStartMs, 1),
    ],
  });
  // The keyframe offsets are capped at 1, as the summed hop times can overshoot by rounding.
  // Without a selection there are no hops, so nothing is divided by a selectMs of 0.
  return {
    kind: 'cards',
    design: 'spotlight',
    ...head,
    spotlight: {
      grid,
      loop,
      winnerSlot,
      ...cut.block,
      dealStartMs: cut.endMs,
      dealStaggerMs,
      dealFlightMs,
      dealEasing: LUCKY_EASING.spring,
      selectStartMs,
      ...selection,
      selectorKeyframes: [
        { offset: 0, slot: selection.startSlot },
        ...hops.map(({ slot, atMs }) => ({ offset: Math.min(1, (atMs - selectStartMs) / selectMs), slot })),
      ],
      settleStartMs,
      settleMs,
      revealStartMs: head.landMs,
      revealOthersMs,
      revealWinnerMs,
    },
  };
}
