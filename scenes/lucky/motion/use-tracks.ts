import type { RefObject } from 'react';
import { useLayoutEffect } from 'react';
import type { LuckyPlayClock } from './clock.ts';
import { luckyNow } from './clock.ts';
import type { LuckyTrack } from './frames.ts';
import { luckyKeyframes, ROOT } from './frames.ts';

/** Each track is one animation over the whole play, so a stage that comes late joins where the play stands. */
export function useLuckyTracks(
  rootRef: RefObject<HTMLElement | null>,
  tracks: readonly LuckyTrack[],
  clock: LuckyPlayClock,
  startedAtMs: number,
): void {
  useLayoutEffect(() => {
    const root = rootRef.current;
    if (!root) return;
    // A start time, unlike a current time, doesn't slip by the wait for the first frame.
    const startTime = Math.min(startedAtMs, luckyNow());
    const animations = tracks.flatMap(([target, frames]) => {
      const keyframes = luckyKeyframes(clock, frames);
      if (keyframes.length === 0) return [];
      const elements = target === ROOT ? [root] : [...root.querySelectorAll(target)];
      return elements.map((element) =>
        Object.assign(element.animate(keyframes, { duration: clock.durationMs, fill: 'both' }), {
          startTime,
        }),
      );
    });
    return () => {
      for (const animation of animations) animation.cancel();
    };
  }, [rootRef, tracks, clock, startedAtMs]);
}
