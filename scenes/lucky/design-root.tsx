import type { ReactNode } from 'react';
import { useMemo, useRef } from 'react';
import type { LuckyDesign } from '#shared/lucky/designs.ts';
import type { LuckyDesignProps, LuckyScript } from './design-props.ts';
import { luckyPlayClock } from './motion/clock.ts';
import type { LuckyTrack } from './motion/frames.ts';
import { luckyRootFrames, ROOT } from './motion/frames.ts';
import { useLuckyLifecycle } from './motion/use-lifecycle.ts';
import { useLuckyTracks } from './motion/use-tracks.ts';
import { useLuckySound } from './sound/use-sound.ts';

interface DesignRootProps<Design extends LuckyDesign> extends LuckyDesignProps<Design> {
  /** Declared outside the component, or the motion is set up anew at each render. */
  tracksOf: (script: LuckyScript<Design>) => LuckyTrack[];
  children: ReactNode;
}

/** Brings a design's still drawing to life: its entrance and exit, its tracks, its sound and its end. */
export function DesignRoot<Design extends LuckyDesign>(props: DesignRootProps<Design>) {
  const { play, plan, reducedEffects, tracksOf, startedAtMs, children } = props;
  const root = useRef<HTMLDivElement>(null);
  const clock = useMemo(() => luckyPlayClock(plan, play.timeline), [plan, play.timeline]);
  const tracks = useMemo<LuckyTrack[]>(
    () => [[ROOT, luckyRootFrames(plan)], ...tracksOf({ play, plan, reducedEffects })],
    [tracksOf, play, plan, reducedEffects],
  );
  useLuckyTracks(root, tracks, clock, startedAtMs);
  useLuckyLifecycle(root, clock.durationMs, props);
  useLuckySound(props, clock);
  return (
    <div ref={root} className="lucky-design">
      {children}
    </div>
  );
}
