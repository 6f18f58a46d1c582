/*
 * Plays the sound of a stage: synthesized cues, and the winner's clip if there is one. Disabled
 * and preempted sound both count as volume 0, which silences the two. A change of volume schedules
 * the remaining cues again, but doesn't touch a clip that is already playing.
 */
import { useEffect, useRef } from 'react';
import type { LuckyDesignProps } from '../design-props.ts';
import type { LuckyPlayClock } from '../motion/clock.ts';
import { luckyElapsedMs } from '../motion/clock.ts';
import type { LuckyClipPlayback } from './play-clip.ts';
import { playLuckyClip } from './play-clip.ts';
import { playLuckyCues } from './play-cues.ts';
import { luckyClipAtMs, luckyCueSchedule } from './schedule.ts';

const MAX_CLIP_LATE_MS = 400;

/** The clip starts once at most. Silence fades it out; unmounting lets it play to its end. */
function useWinnerClip(url: string | null, atMs: number, startedAtMs: number, volume: number): void {
  // Outlives the single effect runs, so a later run can tell that the clip has started.
  const clip = useRef<LuckyClipPlayback | null>(null);
  useEffect(() => {
    if (clip.current?.started) {
      if (volume === 0) clip.current.stop();
      return;
    }
    const delayMs = atMs - luckyElapsedMs(startedAtMs);
    if (!url || volume === 0 || delayMs < -MAX_CLIP_LATE_MS) return;
    const playback = playLuckyClip(url, delayMs, volume);
    clip.current = playback;
    // Reads `started` at cleanup time: a waiting clip is cancelled before the next run loads its
    // own, and a playing one goes on.
    return () => {
      if (!playback.started) playback.stop();
    };
  }, [url, atMs, startedAtMs, volume]);
}

type SoundProps = Pick<LuckyDesignProps, 'plan' | 'theme' | 'sound' | 'startedAtMs' | 'preempted'>;

export function useLuckySound(
  { plan, theme, sound, startedAtMs, preempted }: SoundProps,
  clock: LuckyPlayClock,
): void {
  const volume = sound.enabled && !preempted ? sound.volume : 0;
  // With a clip the schedule leaves out the chime, so the two don't sound together.
  const hasClip = sound.clipUrl !== null;
  useEffect(() => {
    if (volume === 0) return;
    return playLuckyCues({
      cues: luckyCueSchedule(plan, clock, hasClip),
      startedAtMs,
      sound: theme.sound,
      volume,
    });
  }, [plan, clock, theme, hasClip, startedAtMs, volume]);
  useWinnerClip(sound.clipUrl, luckyClipAtMs(plan, clock), startedAtMs, volume);
}
