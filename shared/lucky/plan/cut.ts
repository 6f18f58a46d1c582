import { cueAt } from './cues.ts';
import { sequence } from './math.ts';
import { LUCKY_TIMING, paced } from './timing.ts';
import type { CutBlock } from './types.ts';

/** The cutting of the pile, with which the spotlight and the top card begin. */
export function planCut(design: 'spotlight' | 'topcard', pace: number) {
  const { cutPasses, ...timing } = LUCKY_TIMING[design];
  const cutPassMs = paced(timing.cutPassMs, pace, timing.minCutPassMs);
  const block: CutBlock = { cutStartMs: LUCKY_TIMING.enterMs, cutPassMs, cutPasses };
  const ms = cutPasses * cutPassMs;
  const cues = sequence(cutPasses, (pass) => cueAt('riffle', block.cutStartMs + pass * cutPassMs));
  return { block, ms, endMs: block.cutStartMs + ms, cues };
}
