import { useLayoutEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { MuteWheelLiveFrame } from '#shared/mute-wheel/frame.ts';
import type { StageView } from './timeline.ts';
import { anchorFrame, EMPTY_ANCHORS, EMPTY_VIEW, nextView } from './timeline.ts';

/** As `receivedAt`, it makes a still picture of the frame: no clock and no sound. */
export const FROZEN_AT = 1e15;

/** Often enough for a clock, and for bars that ease over 150 ms. A mute can last two hours. */
const IDLE_STEP_MS = 100;

export const isFrozen = (receivedAt: number): boolean => receivedAt >= FROZEN_AT;

/** Runs the stage's clock: at the display's rate during a spin, slowly after it, and not at all while hidden. */
export function useStageView(
  frame: MuteWheelLiveFrame | null,
  receivedAt: number,
  reducedMotion: boolean,
): StageView {
  const [view, setView] = useState(EMPTY_VIEW);
  const memory = useRef({ anchors: EMPTY_ANCHORS, view });

  useLayoutEffect(() => {
    const frozen = isFrozen(receivedAt);
    const anchors = anchorFrame(frozen ? EMPTY_ANCHORS : memory.current.anchors, frame, receivedAt);
    let request = 0;
    let timer: ReturnType<typeof setTimeout> | undefined;

    function step(now: number) {
      const next = nextView(memory.current.view, anchors, Math.max(now, receivedAt), reducedMotion);
      memory.current = { anchors, view: next };
      setView(next);
      if (frozen || next.phase === 'hidden') return;
      // Rendered within the animation frame, or the motion would stutter.
      if (next.phase === 'spin') request = requestAnimationFrame((at) => flushSync(() => step(at)));
      else timer = setTimeout(() => step(performance.now()), IDLE_STEP_MS);
    }

    step(performance.now());
    return () => {
      cancelAnimationFrame(request);
      clearTimeout(timer);
    };
  }, [frame, receivedAt, reducedMotion]);

  return view;
}
