import { useLayoutEffect, useRef } from 'react';
import { LuckyLayers, useLuckyLayers } from '#scenes/lucky/stage-layers.tsx';
import type { LuckyStreamState } from '#shared/lucky/stream-state.ts';
import type { StreamViewProps } from './view.ts';

/** The page of the wheel, and that of the cards. A page that opens in mid-play joins in. */
export function LuckyPage({ state: { play }, receivedAt }: StreamViewProps<LuckyStreamState>) {
  const { layers, show, preemptAll, remove } = useLuckyLayers();
  // Every event repeats the newest play.
  const shownId = useRef<string | null>(null);
  useLayoutEffect(() => {
    if (!play) return;
    if (play.cancelled) preemptAll();
    else if (play.message.playId !== shownId.current) show(play.message, receivedAt - play.ageMs);
    shownId.current = play.message.playId;
  }, [play, receivedAt, show, preemptAll]);
  return <LuckyLayers layers={layers} onDone={remove} />;
}
