import { sequence } from '#shared/lucky/plan/math.ts';
import { LUCKY_EASING } from '#shared/lucky/plan/timing.ts';
import type { CutBlock } from '#shared/lucky/plan/types.ts';
import { mulberry32 } from '#shared/random.ts';
import type { LuckyFrame } from '../motion/frames.ts';

/** How a card stands, from its place in the layout. */
export interface Pose {
  x: number;
  y: number;
  rotate: number;
  scale: number;
}

const AT_REST: Pose = { x: 0, y: 0, rotate: 0, scale: 1 };
const SEED_STREAM = 625_341_585;
const STACK_STEP_PX = 2.4;
const JITTER_PX = 3;
const JITTER_DEG = 2.5;

/** Where each packet swings to in a pass to the right. */
const CUT_SWING = { top: { x: 150, y: -18, rotate: 9 }, bottom: { x: -70, y: 8, rotate: -4 } };
const CUT_OUT_SHARE = 0.45;

export function luckyPose(pose: Partial<Pose> = {}): string {
  const { x, y, rotate, scale } = { ...AT_REST, ...pose };
  return `translate(${x}px, ${y}px) rotate(${rotate}deg) scale(${scale})`;
}

/** A slightly untidy pile, the same on every screen. The first card lies highest. */
export function luckyPilePoses(count: number, seed: number, base: Partial<Pose> = {}): Pose[] {
  const { x, y, scale } = { ...AT_REST, ...base };
  const random = mulberry32(seed ^ SEED_STREAM);
  const jitter = (most: number) => (2 * random() - 1) * most;
  return sequence(count, (index) => ({
    x: x + jitter(JITTER_PX),
    y: y - (count - 1 - index) * STACK_STEP_PX,
    rotate: jitter(JITTER_DEG),
    scale,
  }));
}

/** The pile's two halves swing apart and back, to the other side in each pass. */
export function luckyCutFrames(
  rest: Pose,
  index: number,
  count: number,
  { cutStartMs, cutPassMs, cutPasses }: CutBlock,
): LuckyFrame[] {
  const swing = CUT_SWING[index < count / 2 ? 'top' : 'bottom'];
  const easing = LUCKY_EASING.shuffle;
  return sequence(cutPasses, (pass) => {
    const side = (-1) ** pass;
    const at = cutStartMs + pass * cutPassMs;
    const out = {
      ...rest,
      x: rest.x + side * swing.x,
      y: rest.y + swing.y,
      rotate: rest.rotate + side * swing.rotate,
    };
    return [
      { at, transform: luckyPose(rest), easing },
      { at: at + CUT_OUT_SHARE * cutPassMs, transform: luckyPose(out), easing },
      { at: at + cutPassMs, transform: luckyPose(rest) },
    ];
  }).flat();
}
