/*
 * Chains the steps of a top-card play so that each starts as the one before ends: cut, slide,
 * aura, flip, nameplate. The starts are running sums, and the same figures go to the shared head,
 * the cues and the block, so these can't drift apart.
 */
import { cueAt } from './cues.ts';
import { planCut } from './cut.ts';
import { cardPlanHead, winnerPlace } from './head.ts';
import { LUCKY_EASING, LUCKY_TIMING, paced } from './timing.ts';
import type { LuckyPlannerInput, LuckyPlanOf } from './types.ts';

export function planCardsTopCard(input: LuckyPlannerInput): LuckyPlanOf<'topcard'> | null {
  if (winnerPlace(input) < 0) return null;
  const { plateMs, topcard: timing } = LUCKY_TIMING;
  // Not paced here, like `plateMs`, while slide and aura go through `paced` with a minimum of
  // their own.
  const { flipMs } = timing;
  const cut = planCut('topcard', input.pace);
  const slideMs = paced(timing.slideMs, input.pace, timing.minSlideMs);
  const auraMs = paced(timing.auraMs, input.pace, timing.minAuraMs);
  // With a cut that ends at 1000, a slide of 400 and an aura of 600, the aura starts at 1400 and
  // the flip at 2000.
  const auraStartMs = cut.endMs + slideMs;
  const flipStartMs = auraStartMs + auraMs;
  const landMs = flipStartMs + flipMs;
  return {
    kind: 'cards',
    design: 'topcard',
    ...cardPlanHead(input, {
      motion: { cut: cut.ms, slide: slideMs, aura: auraMs, flip: flipMs },
      revealMs: plateMs,
      readable: 'landed',
      cues: [...cut.cues, cueAt('deal', cut.endMs), cueAt('flip', flipStartMs, 1), cueAt('land', landMs, 1)],
    }),
    topcard: {
      ...cut.block,
      slideStartMs: cut.endMs,
      slideMs,
      slideEasing: LUCKY_EASING.standard,
      auraStartMs,
      auraMs,
      flipStartMs,
      flipMs,
      nameplateStartMs: landMs,
      nameplateMs: plateMs,
    },
  };
}
