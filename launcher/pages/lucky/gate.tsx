import type { ReactNode } from 'react';
import { useEffect, useEffectEvent } from 'react';
import { useFeatureFlag, useFlagsPending } from '#launcher/data/feature-flags.ts';
import { SkeletonLines } from '#launcher/kit/skeleton.tsx';

interface Props {
  /** Called when this streamer doesn't have these pages. */
  onFallback: () => void;
  children: ReactNode;
}

/** Shows the prize pages to those who have them. */
export function LuckyGate({ onFallback, children }: Props) {
  const isPending = useFlagsPending();
  const isOn = useFeatureFlag('lucky.widgets');
  const isRefused = !isPending && !isOn;
  const leave = useEffectEvent(onFallback);
  useEffect(() => {
    if (isRefused) leave();
  }, [isRefused]);
  if (isPending) return <SkeletonLines lines={4} />;
  return isOn ? children : null;
}
