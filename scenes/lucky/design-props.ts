/*
 * Types shared by the designs: a script holds what the motion depends on, and the props add the
 * theme, the sound and the lifecycle.
 */
import type { LuckyDesign } from '#shared/lucky/designs.ts';
import type { LuckyPlanOf } from '#shared/lucky/plan/types.ts';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import type { LuckyLife } from './motion/use-lifecycle.ts';
import type { LuckyTheme } from './themes.ts';

export interface LuckyStageSound {
  enabled: boolean;
  volume: number;
  /** The winner's own sound. */
  clipUrl: string | null;
}

/** What a design's tracks are made from. */
export interface LuckyScript<Design extends LuckyDesign = LuckyDesign> {
  play: LuckyPlayMessage;
  /**
   * Narrowed by the type parameter, so a design can read its own block without a check.
   */
  plan: LuckyPlanOf<Design>;
  reducedEffects: boolean;
}

export interface LuckyDesignProps<Design extends LuckyDesign = LuckyDesign>
  extends LuckyScript<Design>,
    LuckyLife {
  theme: LuckyTheme;
  sound: LuckyStageSound;
}
