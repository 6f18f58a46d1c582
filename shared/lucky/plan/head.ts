import { cueAt, sortCues, tickCues } from './cues.ts';
import { LUCKY_TIMING, MIN_HOLD_MS } from './timing.ts';
import type { LuckyCue, LuckyPlanHead, LuckyPlannerInput, LuckyPlanPhase } from './types.ts';

const { enterMs, exitMs, fireAfterMs, plateDelayMs, plateMs } = LUCKY_TIMING;

/** Phases that follow the entrance, and each other, without gaps: their lengths by name. */
type PhaseLengths = Record<string, number>;

function chainPhases(lengths: PhaseLengths, fromMs = 0): LuckyPlanPhase[] {
  let endMs = fromMs;
  return Object.entries(lengths).map(([name, durationMs]) => {
    const startMs = endMs;
    endMs += durationMs;
    return { name, startMs, durationMs };
  });
}

interface Reveal {
  revealEndMs: number;
  /** When the result can be read on stream. */
  fireFromMs: number;
}

export function finishPlan({
  revealEndMs,
  fireFromMs,
  holdMs,
  fireOn,
}: Reveal & Pick<LuckyPlannerInput, 'holdMs' | 'fireOn'>) {
  const hold = Math.max(MIN_HOLD_MS, Math.round(holdMs));
  return {
    fireMs: fireOn === 'start' ? 0 : fireFromMs + fireAfterMs,
    exitStartMs: revealEndMs + hold,
    durationMs: revealEndMs + hold + exitMs,
    tail: chainPhases({ hold, exit: exitMs }, revealEndMs),
  };
}

function planHead(
  input: LuckyPlannerInput,
  { landMs, phases, cues, ...reveal }: Reveal & Pick<LuckyPlanHead, 'landMs' | 'phases' | 'cues'>,
): LuckyPlanHead {
  const { tail, ...times } = finishPlan({ ...input, ...reveal });
  const { pace, seed, winnerId } = input;
  return {
    pace,
    seed,
    winnerId,
    landMs,
    revealEndMs: reveal.revealEndMs,
    ...times,
    phases: [...phases, ...tail],
    cues: sortCues(cues),
  };
}

const total = (lengths: PhaseLengths) => Object.values(lengths).reduce((sum, ms) => sum + ms, 0);

/** A card design lands at the end of `motion`, and reveals from there. */
export function cardPlanHead(
  input: LuckyPlannerInput,
  play: { motion: PhaseLengths; revealMs: number; readable: 'landed' | 'revealed'; cues: LuckyCue[] },
): LuckyPlanHead {
  const landMs = enterMs + total(play.motion);
  const revealEndMs = landMs + play.revealMs;
  return planHead(input, {
    landMs,
    revealEndMs,
    fireFromMs: play.readable === 'landed' ? landMs : revealEndMs,
    phases: chainPhases({ enter: enterMs, ...play.motion, reveal: play.revealMs }),
    cues: play.cues,
  });
}

/** A wheel design lands at the end of `motion`; its result plate comes while it still settles. */
export function wheelPlanHead(
  input: LuckyPlannerInput,
  { motion, settleMs, ticksMs }: { motion: PhaseLengths; settleMs: number; ticksMs: readonly number[] },
): LuckyPlanHead {
  const motionMs = total(motion);
  const landMs = enterMs + motionMs;
  return planHead(input, {
    landMs,
    revealEndMs: landMs + Math.max(settleMs, plateDelayMs + plateMs),
    fireFromMs: landMs,
    phases: [
      ...chainPhases({ enter: enterMs, ...motion, settle: settleMs }),
      ...chainPhases({ reveal: plateMs }, landMs + plateDelayMs),
    ],
    cues: [cueAt('whoosh', enterMs), ...tickCues(ticksMs, enterMs, motionMs), cueAt('land', landMs, 1)],
  });
}

/** The winner's place among the first `shown` items, or -1. */
export const winnerPlace = (
  { items, winnerId }: Pick<LuckyPlannerInput, 'items' | 'winnerId'>,
  shown = items.length,
): number => items.slice(0, shown).findIndex((item) => item.id === winnerId);
