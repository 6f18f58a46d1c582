/*
 * Builds the timed cues of a plan and thins out those that would follow each other too closely.
 */
import { TOLERANCE } from './math.ts';
import { MAX_TICKS_PER_SECOND } from './timing.ts';
import type { LuckyCue, LuckyCueName } from './types.ts';

/** Keeps the ascending times that lie at least the gap after the last one kept. */
export function thinTimes(times: readonly number[], minGapMs = 1000 / MAX_TICKS_PER_SECOND): number[] {
  // Lets the first time through. The gap counts from the last time kept: with a gap of 100, the
  // times 0, 60 and 120 leave 0 and 120.
  let last = Number.NEGATIVE_INFINITY;
  return times.filter((time) => {
    if (time - last < minGapMs - TOLERANCE) return false;
    last = time;
    return true;
  });
}

/**
 * Sorts the given array in place and returns it; cues at the same time keep their order.
 */
export const sortCues = (cues: LuckyCue[]): LuckyCue[] => cues.sort((a, b) => a.atMs - b.atMs);

export const cueAt = (cue: LuckyCueName, atMs: number, progress = 0): LuckyCue => ({ cue, atMs, progress });

export const thinnedCues = (cue: LuckyCueName, times: readonly number[]): LuckyCue[] =>
  thinTimes(times).map((atMs) => cueAt(cue, atMs));

/**
 * Progress is the share of the motion that has passed, so a tick halfway through carries 0.5.
 */
export const tickCues = (times: readonly number[], startMs: number, motionMs: number): LuckyCue[] =>
  thinTimes(times).map((atMs) => cueAt('tick', atMs, (atMs - startMs) / motionMs));
