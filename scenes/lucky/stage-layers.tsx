/*
 * Holds the plays on stage as a list and draws a stage for each, the newest last and so on top.
 * Preempting only marks a layer, which stays in the list until it is removed or its play is shown
 * again.
 */
import { useMemo, useState } from 'react';
import { LUCKY_STAGE_SIZE } from '#shared/lucky/geometry.ts';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import { FitStage } from '../common/fit-stage.tsx';
import type { LuckyStageOptions } from './lucky-stage.tsx';
import { LuckyStage } from './lucky-stage.tsx';
import { luckyNow } from './motion/clock.ts';

interface Layer {
  play: LuckyPlayMessage;
  startedAtMs: number;
  preempted: boolean;
}

/** The plays on stage: the running one, over those that still fade out. The functions never change. */
export function useLuckyLayers() {
  const [layers, setLayers] = useState<readonly Layer[]>([]);
  // The updaters work from the list that React hands them, not from `layers`. So the empty
  // dependency list can't make them stale, and several calls in one batch build on each other.
  const actions = useMemo(() => {
    const preempt = (shown: readonly Layer[]) => shown.map((layer) => ({ ...layer, preempted: true }));
    const without = (shown: readonly Layer[], playId: string) =>
      shown.filter(({ play }) => play.playId !== playId);
    return {
      // A play shown again loses its old layer at once, without a fade, so an id is never listed
      // twice. With A and B on stage, showing B gives A preempted and a new B.
      show: (play: LuckyPlayMessage, startedAtMs = luckyNow()) =>
        setLayers((shown) => [
          ...preempt(without(shown, play.playId)),
          { play, startedAtMs, preempted: false },
        ]),
      fadeOut: (playId: string) =>
        setLayers((shown) =>
          shown.map((layer) => (layer.play.playId === playId ? { ...layer, preempted: true } : layer)),
        ),
      preemptAll: () => setLayers(preempt),
      remove: (playId: string) => setLayers((shown) => without(shown, playId)),
    };
  }, []);
  return { layers, ...actions };
}

interface LuckyLayersProps extends LuckyStageOptions {
  layers: readonly Layer[];
  onDone: (playId: string) => void;
}

/** Fills its positioned parent. */
export const LuckyLayers = ({ layers, ...options }: LuckyLayersProps) => (
  <FitStage width={LUCKY_STAGE_SIZE} height={LUCKY_STAGE_SIZE}>
    {layers.map((layer) => (
      <LuckyStage key={`${layer.play.playId} ${layer.startedAtMs}`} {...layer} {...options} />
    ))}
  </FitStage>
);
